// The stack of running scenarios. Only the one on top is active.
#pragma once

#include "library/ui_framework/logger/logger.h"
#include "library/ui_framework/navigation/scenario.h"

namespace ui_framework::navigation {

struct ScenarioActivationModel {
    std::string scenario;
    // Not set when the scenario's model names no page; empty when the scenario was resumed.
    std::optional<std::string> page_name;
    // The scenario that was active before.
    std::string last_scenario;
};

// Created by `NavigationManagerBuilder`.
class NavigationManager {
public:
    ~NavigationManager();
    NavigationManager(const NavigationManager&) = delete;
    // The current manager. Throws `StateError` when none was built.
    static NavigationManager& Current();

    // The scenario on top of the stack; null when the stack is empty.
    BaseScenario* CurrentScenario() const { return stack_.empty() ? nullptr : stack_.back().scenario; }
    // Whether the scenario is running, paused or finishing.
    bool IsOnStack(std::string_view token) const;
    // Whether any scenario lies over another one.
    bool HasModalScenario() const { return stack_.size() > 1; }

    // Pauses the current scenario and starts another one over it. Throws `StateError` and changes nothing when the new
    // scenario is unknown or already on the stack. If the current scenario is just finishing, it leaves the stack when
    // it is on top again.
    void AddScenario(const std::string& token, ScenarioModel model = nullptr);
    // Finishes the current scenario. Then the next one takes its place. If there is no next one, or it is refused, the
    // scenario below resumes with the result. Only the first completion of a run counts.
    void CompleteCurrentScenario(ScenarioResult result, std::string next_token = std::string(unknown_scenario),
                                 ScenarioModel next_model = nullptr);

    // Raised when the last scenario on the stack wants to make room for the next one. The listener must call the
    // function, which it does as soon as the player can't see the change.
    engine::Event<const std::function<void()>&> LastScenarioCompleted;
    // Raised with the token of a scenario that ended and left the stack empty. The listener should start another one.
    engine::Event<const std::string&> StackEmptied;
    // Raised with the token of a scenario that failed to open or to go on, before the scenario below resumes.
    engine::Event<const std::string&> ScenarioGaveUp;
    // Raised when a scenario is started or resumed.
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
        // The scenario that opened this one as a modal, or that opened the one whose place this one took.
        const BaseScenario* opener = nullptr;
        // Results of modals that ended while another scenario lay between them and this one.
        std::vector<ResumeScenarioModel> answers;
        // Set from the scenario's completion until it is on top and begins to finish.
        std::optional<Ending> due_ending;
        // Set when the scenario has finished.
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
    // Removes finished scenarios from the top of the stack, and starts or resumes the next one.
    void HandOn();
    Run TakeTop();
    // False when the scenario named none, or one that can't start.
    bool StartNextOf(const Run& ended);
    void PassResultDown(const Run& ended);
    void ResumeTop();

    std::map<std::string, BaseScenario*> scenarios_;
    std::shared_ptr<logger::ILogger> logger_;
    std::vector<Run> stack_;
};

class NavigationManagerBuilder {
public:
    static NavigationManagerBuilder New() { return {}; }

    // All scenarios of the game.
    NavigationManagerBuilder& WithScenarios(std::vector<BaseScenario*> scenarios);
    // Logs completions that could not be followed, and why.
    NavigationManagerBuilder& WithEngineLogger();
    // The new manager replaces `NavigationManager::Current`. Throws `ArgumentError` when there are no scenarios, and
    // `KeyError` when two have the same token.
    std::unique_ptr<NavigationManager> Build() const;

private:
    std::vector<BaseScenario*> scenarios_;
    std::shared_ptr<logger::ILogger> logger_ = std::make_shared<logger::FakeLogger>();
};

} // namespace ui_framework::navigation
