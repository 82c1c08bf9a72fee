// One step of the player's way through the game: as a rule a window and all that it does.
#pragma once

#include "engine/base/event.h"
#include "engine/waiting/task.h"
#include "library/ui_framework/navigation/actions_storage.h"

namespace ui_framework::navigation {

class NavigationManager;

// In the place of a token: no scenario.
constexpr std::string_view unknown_scenario = "unknown";

// What a scenario starts with, and what it leaves to the one below. Null when there is nothing to say.
struct IScenarioModelMarkup {
    virtual ~IScenarioModelMarkup() = default;
    std::optional<std::string> page_name;
};
struct IScenarioResultMarkup {
    virtual ~IScenarioResultMarkup() = default;
};
using ScenarioModel = std::shared_ptr<IScenarioModelMarkup>;
using ScenarioResult = std::shared_ptr<IScenarioResultMarkup>;

struct ResumeScenarioModel {
    std::string sender_token;
    ScenarioResult scenario_result;
};

// ReadyToActivation while it starts.
NAMED_ENUM(ScenarioState, std::int32_t, Inactive, ReadyToActivation, Active, Pause)

// Lives as long as the program and runs whenever its token is started.
class BaseScenario {
public:
    explicit BaseScenario(std::string token) : token_(std::move(token)) {}
    virtual ~BaseScenario() = default;
    BaseScenario(const BaseScenario&) = delete;

    const std::string& ScenarioToken() const { return token_; }
    // The one that started it, or "unknown".
    const std::string& ParentScenarioToken() const { return parent_token_; }

    ScenarioState State() const { return state_; }
    engine::Event<> ScenarioStateChanged;
    // Whether this is a moment at which others may add a scenario.
    bool IsReadyForModalScenarios() const { return is_ready_for_modal_scenarios_; }
    engine::Event<> IsReadyForModalScenariosStateChanged;

    // Starts another one over this one, which pauses until that completes. Nothing happens while it does not run.
    void AddModalScenario(const std::string& token, ScenarioModel model = nullptr);

    // --- called by the navigation; who overrides one calls this as well ---
    virtual void Pause() { SetState(ScenarioState::Pause); }
    // The one above has completed.
    virtual void Resume(const ResumeScenarioModel& model) { Activate("", model.sender_token); }
    // The next scenario waits for the task.
    virtual engine::Task<> Finish();

protected:
    // --- what a scenario is made of ---
    // Fill the two storages, before the first start.
    virtual void InitCommonActionsStorage() {}
    virtual void InitActionsStorage() {}
    CommonActionsStorage common_actions;
    ActionsStorage actions;
    // Opens its windows. It may complete here, or add another scenario.
    virtual void OnExecute(const ScenarioModel& model) {}

    // --- its ends; nothing happens while it does not run ---
    // The scenario below goes on, or a next one takes this one's place.
    void CompleteScenario(ScenarioResult result = nullptr,
                          const std::string& next_token = std::string(unknown_scenario),
                          ScenarioModel next_model = nullptr);
    void CompleteScenario(const std::string& next_token, ScenarioModel next_model = nullptr) {
        CompleteScenario(nullptr, next_token, std::move(next_model));
    }

    void SetReadyForModalScenarios(bool is_ready);

private:
    friend class NavigationManager;

    void Execute(NavigationManager& navigation, const ScenarioModel& model, const std::string& parent_token);
    void Activate(std::optional<std::string> page_name, const std::string& last_scenario);
    void SetState(ScenarioState state);

    const std::string token_;
    std::string parent_token_;
    ScenarioState state_ = ScenarioState::Inactive;
    bool is_ready_for_modal_scenarios_ = false, is_initialized_ = false;
    // Only while it runs.
    NavigationManager* navigation_ = nullptr;
};

} // namespace ui_framework::navigation
