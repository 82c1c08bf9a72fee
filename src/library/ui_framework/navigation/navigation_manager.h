// The scenarios of the game, one over another. Only the one on top is active.
#pragma once

#include "library/ui_framework/logger/logger.h"
#include "library/ui_framework/navigation/scenario.h"

namespace ui_framework::navigation {

struct ScenarioActivationModel {
    std::string scenario;
    // None when its model names no page; empty when it was resumed.
    std::optional<std::string> page_name;
    // The one that was active before.
    std::string last_scenario;
};

// Made by its builder.
class NavigationManager {
public:
    ~NavigationManager();
    NavigationManager(const NavigationManager&) = delete;
    // The one of the running program; throws when there is none.
    static NavigationManager& Current();

    // Null when there is none.
    BaseScenario* CurrentScenario() const { return stack_.empty() ? nullptr : stack_.back().scenario; }
    // Running, paused or finishing.
    bool IsOnStack(std::string_view token) const;
    // Whether any lies over another.
    bool HasModalScenario() const { return stack_.size() > 1; }

    // Pauses the present scenario and starts the other one over it. Throws `StateError`, and changes nothing, when that
    // runs already or is unknown. One that is finishing goes on with that, and leaves when it is on top again.
    void AddScenario(const std::string& token, ScenarioModel model = nullptr);
    // The present scenario finishes. Then the next one starts in its place; without a next one, or when that is
    // refused, the scenario below resumes with the result. Only the first completion of a run counts.
    void CompleteCurrentScenario(ScenarioResult result, std::string next_token = std::string(unknown_scenario),
                                 ScenarioModel next_model = nullptr);

    // The only scenario wants to give way to the next one. That happens when a listener calls the function, which it
    // does once the player can't see the change.
    engine::Event<const std::function<void()>&> LastScenarioCompleted;
    // The one with this token has gone, and none is left to go on: a listener starts another.
    engine::Event<const std::string&> StackEmptied;
    // The one with this token could not open or go on. Told before the scenario below resumes.
    engine::Event<const std::string&> ScenarioGaveUp;
    // Started or resumed.
    engine::Event<const ScenarioActivationModel&> ScenarioActivated;

private:
    friend class BaseScenario;
    friend class NavigationManagerBuilder;

    struct Ending {
        ScenarioResult result;
        std::string next_token = std::string(unknown_scenario);
        ScenarioModel next_model;
    };
    struct Run {
        BaseScenario* scenario;
        // Who added it as a modal, or added the one whose place it has taken.
        const BaseScenario* opener = nullptr;
        // Those of its modals that have ended while it was not next below them.
        std::vector<ResumeScenarioModel> answers;
        // From when it has completed until it is on top and begins to finish.
        std::optional<Ending> due_ending;
        // From when it has finished.
        std::optional<Ending> ending;
    };

    NavigationManager(const std::vector<BaseScenario*>& scenarios, std::shared_ptr<logger::ILogger> logger);
    void CheckCanStart(const std::string& token) const;
    void Add(const std::string& token, ScenarioModel model, const BaseScenario* opener);
    void Start(const std::string& token, const ScenarioModel& model, const std::string& parent_token,
               const BaseScenario* opener);
    BaseScenario* FindModal(const BaseScenario& opener, std::string_view token) const;
    void Complete(BaseScenario& scenario, Ending ending);
    void FinishTopIfDue();
    void Dismiss(BaseScenario& scenario, ScenarioResult result);
    engine::Task<> Finish(BaseScenario& scenario, Ending ending);
    // Takes the finished scenarios off the top, and lets the next one go on.
    void HandOn();
    void ResumeTop();

    std::map<std::string, BaseScenario*> scenarios_;
    std::shared_ptr<logger::ILogger> logger_;
    std::vector<Run> stack_;
};

class NavigationManagerBuilder {
public:
    static NavigationManagerBuilder New() { return {}; }

    // All of the game.
    NavigationManagerBuilder& WithScenarios(std::vector<BaseScenario*> scenarios);
    // Says which completions could not be followed, and why.
    NavigationManagerBuilder& WithEngineLogger();
    // The `Current` one from now on, in place of an earlier one. Throws `ArgumentError` when there are no scenarios,
    // `KeyError` when two have the same token.
    std::unique_ptr<NavigationManager> Build() const;

private:
    std::vector<BaseScenario*> scenarios_;
    std::shared_ptr<logger::ILogger> logger_ = std::make_shared<logger::FakeLogger>();
};

} // namespace ui_framework::navigation
