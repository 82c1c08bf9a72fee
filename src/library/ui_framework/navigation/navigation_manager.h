// The scenarios of the game, one over another. Only the one on top is active.
#pragma once

#include "library/ui_framework/navigation/scenario.h"

namespace ui_framework::navigation {

// In the place of a token: no scenario.
constexpr std::string_view unknown_scenario = "unknown";

struct ScenarioActivationModel {
    std::string scenario;
    std::string page_name;
    // The one that was active before.
    std::string last_scenario;
};

class NavigationManager {
public:
    // Throws `ArgumentError` when there are none, `KeyError` when two have the same token.
    explicit NavigationManager(const std::vector<BaseScenario*>& scenarios);
    ~NavigationManager();
    NavigationManager(const NavigationManager&) = delete;
    // The one of the running program; throws when there is none.
    static NavigationManager& Current();

    // Null when there is none.
    BaseScenario* CurrentScenario() const { return active_.empty() ? nullptr : active_.back(); }

    // Pauses the present scenario and starts the other one over it. Throws `StateError` when that runs already or is
    // unknown; the present one stays paused then, until somebody resumes it.
    void AddScenario(const std::string& token, ScenarioModel model = nullptr);
    // The present scenario finishes. Then the next one starts in its place; without a next one the scenario below
    // resumes with the result.
    void CompleteCurrentScenario(ScenarioResult result, std::string next_token = std::string(unknown_scenario),
                                 ScenarioModel next_model = nullptr);

    // The only scenario wants to give way to the next one. That happens when a listener calls the function, which it
    // does once the player can't see the change.
    engine::Event<const std::function<void()>&> LastScenarioCompleted;
    // Started or resumed.
    engine::Event<const ScenarioActivationModel&> ScenarioActivated;

private:
    engine::Task<> Complete(ScenarioResult result, std::string next_token, ScenarioModel next_model);
    bool IsActive(std::string_view token) const;
    void Start(const std::string& token, const ScenarioModel& model, const std::string& parent_token);
    [[noreturn]] void Refuse(const std::string& reason) const;

    std::map<std::string, BaseScenario*> scenarios_;
    std::vector<BaseScenario*> active_;
    // Is on its way out.
    const BaseScenario* finishing_ = nullptr;
};

} // namespace ui_framework::navigation
