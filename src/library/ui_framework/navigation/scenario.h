// One step of the player's way through the game: as a rule a window and all that it does.
#pragma once

#include <list>

#include "engine/base/event.h"
#include "engine/waiting/task.h"
#include "library/ui_framework/navigation/actions_storage.h"
#include "library/ui_framework/navigation/scenario_data.h"

namespace ui_framework::navigation {

class NavigationManager;

// In the place of a token: no scenario.
constexpr std::string_view unknown_scenario = "unknown";

// ReadyToActivation while it starts.
NAMED_ENUM(ScenarioState, std::int32_t, Inactive, ReadyToActivation, Active, Pause)

// Lives as long as the program and runs whenever its token is started.
class BaseScenario {
public:
    explicit BaseScenario(std::string token) : token_(std::move(token)) {}
    virtual ~BaseScenario();
    BaseScenario(const BaseScenario&) = delete;

    const std::string& ScenarioToken() const { return token_; }
    // The one that started it, or "unknown".
    const std::string& ParentScenarioToken() const { return parent_token_; }
    // From its first start on.
    bool IsInitialized() const { return is_initialized_; }

    ScenarioState State() const { return state_; }
    engine::Event<> ScenarioStateChanged;
    // From its start until it completes; it may take a while longer to finish.
    bool IsRunning() const { return navigation_ && !is_completed_; }
    // Whether this is a moment at which others may add a scenario. Never while it resumes: it decides first what it
    // makes of the result.
    bool IsReadyForModalScenarios() const { return is_ready_for_modal_scenarios_; }
    engine::Event<> IsReadyForModalScenariosStateChanged;

    // Starts another one over this one, which pauses until that completes. When others lie between the two, the result
    // waits until this one is on top again. Nothing happens while it is not on the stack.
    void AddModalScenario(const std::string& token, ScenarioModel model = nullptr);

    // --- called by the navigation, which logs what they throw; who overrides one calls this as well ---
    virtual void Pause();
    // The one above has completed.
    virtual void Resume(const ResumeScenarioModel& model);
    // The next scenario waits for the task. It also comes after a start that failed half way.
    virtual engine::Task<> Finish();

protected:
    // --- what a scenario is made of ---
    // Fill the two storages, before the first start.
    virtual void InitCommonActionsStorage() {}
    virtual void InitActionsStorage() {}
    CommonActionsStorage common_actions;
    ActionsStorage actions;
    // Opens its windows. It may complete here, or add another scenario. What it throws, at once or after a wait, is
    // logged, and the scenario below goes on with the `ClosedResult`.
    virtual engine::Routine OnExecute() { co_return; }
    // What it leaves when the player has chosen nothing.
    virtual ScenarioResult ClosedResult() const { return nullptr; }

    // What it was started with, until it has finished. Throws `CastError` for a model of another type, or none.
    template <class T>
    T& Model() const {
        if (T* const model = TryGetModel<T>()) return *model;
        throw engine::CastError(token_ + " needs a " + engine::NameOf(typeid(T)));
    }
    template <class T>
    T* TryGetModel() const {
        return model_.As<T>();
    }

    // --- what ends when it completes, so that nothing of one run reaches into the next ---
    // As `OnExecute` does, too: no routine goes on after a wait in a scenario that has completed. When a routine or
    // `Resume` throws in a scenario that has no window, that gives up: the player could not leave it.
    void StartRoutine(engine::Routine routine);
    engine::Subscriptions subscriptions;

    // --- its ends; only the first counts ---
    // The scenario below goes on, or a next one takes this one's place. Under another scenario it stops running at
    // once, and finishes when it is on top again, without being resumed.
    void CompleteScenario(ScenarioResult result = nullptr,
                          const std::string& next_token = std::string(unknown_scenario),
                          ScenarioModel next_model = nullptr);
    void CompleteScenario(const std::string& next_token, ScenarioModel next_model = nullptr) {
        CompleteScenario(nullptr, next_token, std::move(next_model));
    }
    // With the `ClosedResult`, wherever it is on the stack. The lowest one stays unless somebody would start another.
    void GiveUp();

    // --- the end of a modal that it has added itself ---
    // As if that had completed itself, so a next one takes its place and this one stays paused. False, and nothing
    // happens, when that modal is not running or is somebody else's.
    bool CompleteModalScenario(const std::string& modal_token, ScenarioResult result = nullptr,
                               const std::string& next_token = std::string(unknown_scenario),
                               ScenarioModel next_model = nullptr);

    void SetReadyForModalScenarios(bool is_ready);

    // --- for a base that keeps windows; these come whatever the overrides above do or throw ---
    virtual void OnPaused() {}
    virtual void OnResumed() {}
    virtual void OnFinished() {}
    // Also those that still load.
    virtual bool HasWindows() const { return false; }

private:
    friend class NavigationManager;

    // The navigation's side of the operations above.
    void Execute(NavigationManager& navigation, const ScenarioModel& model, const std::string& parent_token);
    void RunPause();
    void RunResume(const ResumeScenarioModel& model);
    void AcceptCompletion();
    engine::Task<> RunFinish();

    engine::Routine Open();
    engine::Routine Supervise(engine::Routine routine);
    // Inside a catch block.
    void HandleFailure();
    void Activate(std::optional<std::string> page_name, const std::string& last_scenario);
    void SetState(ScenarioState state);
    void UpdateReadiness();

    const std::string token_;
    std::string parent_token_;
    ScenarioModel model_;
    ScenarioState state_ = ScenarioState::Inactive;
    bool is_initialized_ = false, is_completed_ = false;
    bool wants_modal_scenarios_ = false, is_ready_for_modal_scenarios_ = false;
    // It may be resumed again inside its own `Resume`, by a scenario that ends at once.
    int resumes_under_way_ = 0;
    // Grows with every pause and resume that reaches this class.
    int turns_ = 0;
    std::list<engine::Routine> routines_;
    // Only while it is on the stack.
    NavigationManager* navigation_ = nullptr;
};

} // namespace ui_framework::navigation
