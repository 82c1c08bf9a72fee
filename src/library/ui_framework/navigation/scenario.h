// A step of the player's way through the game, usually a window with everything that it does.
#pragma once

#include <list>

#include "engine/base/event.h"
#include "engine/waiting/task.h"
#include "library/ui_framework/navigation/actions_storage.h"
#include "library/ui_framework/navigation/scenario_data.h"

namespace ui_framework::navigation {

class NavigationManager;

// Stands for "no scenario" where a token is expected.
constexpr std::string_view unknown_scenario = "unknown";

// A scenario is in `ReadyToActivation` while it starts.
NAMED_ENUM(ScenarioState, std::int32_t, Inactive, ReadyToActivation, Active, Pause)

// Scenarios live as long as the program. The same object runs each time its token is started.
class BaseScenario {
public:
    explicit BaseScenario(std::string token) : token_(std::move(token)) {}
    virtual ~BaseScenario();
    BaseScenario(const BaseScenario&) = delete;

    const std::string& ScenarioToken() const { return token_; }
    // The token of the scenario that started this one, or "unknown".
    const std::string& ParentScenarioToken() const { return parent_token_; }
    // Whether the scenario has been started at least once.
    bool IsInitialized() const { return is_initialized_; }

    ScenarioState State() const { return state_; }
    engine::Event<> ScenarioStateChanged;
    // Whether the scenario has started and not yet completed. After that it may still need some time to finish.
    bool IsRunning() const { return navigation_ && !is_completed_; }
    // Whether others may add a scenario now. This is never the case during `Resume`, because the scenario must first
    // decide what to do with the result.
    bool IsReadyForModalScenarios() const { return is_ready_for_modal_scenarios_; }
    engine::Event<> IsReadyForModalScenariosStateChanged;

    // Starts another scenario over this one, which pauses until the other completes. If more scenarios lie between the
    // two, the result waits until this one is on top again. Does nothing when this scenario is not on the stack.
    void AddModalScenario(const std::string& token, ScenarioModel model = nullptr);

    // --- called by the navigation manager, which logs what they throw; overrides must call the base ---
    virtual void Pause();
    // Called when the scenario above has completed.
    virtual void Resume(const ResumeScenarioModel& model);
    // The next scenario starts when the task ends. Also called if the start of this scenario failed half way.
    virtual engine::Task<> Finish();

protected:
    // --- what a scenario is made of ---
    // Called before the first start. Override `InitActionsStorage` to say how the scenario answers the actions of its
    // windows. What stands in `common_actions` has no effect.
    virtual void InitActionsStorage() {}
    virtual void InitCommonActionsStorage() {}
    ActionsStorage actions;
    CommonActionsStorage common_actions;
    // Opens the windows of the scenario. It may complete the scenario or add another one. If it throws, the error is
    // logged, and the scenario below resumes with the `ClosedResult`.
    virtual engine::Routine OnExecute() { co_return; }
    // The result if the player closes the scenario without choosing anything.
    virtual ScenarioResult ClosedResult() const { return nullptr; }

    // The model with which the scenario was started. Throws `CastError` when it has another type or there is none.
    template <class T>
    T& Model() const {
        if (T* const model = TryGetModel<T>()) return *model;
        throw engine::CastError(token_ + " needs a " + engine::NameOf(typeid(T)));
    }
    template <class T>
    T* TryGetModel() const {
        return model_.As<T>();
    }

    // --- these end with the scenario, so that one run can't disturb the next ---
    // Routines end when the scenario completes, as does `OnExecute`. If a routine or `Resume` throws while the scenario
    // has no window, the scenario gives up, because the player could not leave it.
    void StartRoutine(engine::Routine routine);
    engine::Subscriptions subscriptions;

    // --- ending the scenario; only the first call counts ---
    // Ends the scenario. The next scenario takes its place, or the one below resumes with the result. If another
    // scenario lies above, this one stops running at once, and finishes without being resumed when it is on top again.
    void CompleteScenario(ScenarioResult result = nullptr,
                          const std::string& next_token = std::string(unknown_scenario),
                          ScenarioModel next_model = nullptr);
    void CompleteScenario(const std::string& next_token, ScenarioModel next_model = nullptr) {
        CompleteScenario(nullptr, next_token, std::move(next_model));
    }
    // Ends the scenario with the `ClosedResult`, wherever it is on the stack. The lowest scenario stays unless a
    // listener of `StackEmptied` would start another.
    void GiveUp();

    // --- ending a modal scenario that this one has opened ---
    // Completes a modal scenario that this one has opened, as if it had completed itself. If a next one takes its
    // place, this scenario stays paused. Returns false and does nothing when that modal is not running or was opened by
    // another scenario.
    bool CompleteModalScenario(const std::string& modal_token, ScenarioResult result = nullptr,
                               const std::string& next_token = std::string(unknown_scenario),
                               ScenarioModel next_model = nullptr);

    void SetReadyForModalScenarios(bool is_ready);

    // --- for a base class that keeps windows; called whatever the overrides above do or throw ---
    virtual void OnPaused() {}
    virtual void OnResumed() {}
    virtual void OnFinished() {}
    // Whether the scenario has windows, including those that are still loading.
    virtual bool HasWindows() const { return false; }

private:
    friend class NavigationManager;

    // Called by the navigation manager, around the virtual operations above.
    void Execute(NavigationManager& navigation, const ScenarioModel& model, const std::string& parent_token);
    void RunPause();
    void RunResume(const ResumeScenarioModel& model);
    void AcceptCompletion();
    engine::Task<> RunFinish();

    engine::Routine Open();
    engine::Routine Supervise(engine::Routine routine);
    // Call this only inside a catch block.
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
    // How many calls of `Resume` are running. They can nest when a scenario that one of them opens ends at once.
    int resumes_under_way_ = 0;
    // Counts the calls of `Pause` and `Resume` in this class, to notice overrides that don't call their base.
    int turns_ = 0;
    std::list<engine::Routine> routines_;
    // Null while the scenario is not on the stack.
    NavigationManager* navigation_ = nullptr;
};

} // namespace ui_framework::navigation
