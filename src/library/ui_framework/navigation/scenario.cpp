/*
 * Takes a scenario through its runs: it is executed, paused and resumed as others cover and
 * uncover it, and finally completed and finished. The navigation manager calls `RunPause`,
 * `RunResume` and `RunFinish`, which keep exceptions of the overridable steps away from it. The
 * first two also compare `turns_` to learn whether the base version was reached, and run it
 * themselves if not. Listeners and overrides may end the scenario in the middle of a call, so
 * `IsRunning` is asked again before important steps.
 */
#include "library/ui_framework/navigation/scenario.h"

#include "engine/base/guarded.h"
#include "library/ui_framework/navigation/navigation_manager.h"

namespace ui_framework::navigation {

static constexpr std::string_view log_sender = "navigation.BaseScenario";

// At the end of the program, scenarios may be destroyed before the navigation manager.
BaseScenario::~BaseScenario() {
    if (navigation_) std::erase_if(navigation_->stack_, [this](const auto& run) { return run.scenario == this; });
}

// --- starting ---

void BaseScenario::Execute(NavigationManager& navigation, const ScenarioModel& model, const std::string& parent_token) {
    navigation_ = &navigation;
    is_completed_ = false;
    model_ = model;
    parent_token_ = parent_token;
    // Listeners run inside this call, so the fields above must already belong to the new run.
    SetState(ScenarioState::ReadyToActivation);
    UpdateReadiness();
    StartRoutine(Open());
    // `Open` may have completed, paused or activated the scenario by now, and then this activation
    // would be wrong.
    if (IsRunning() && state_ == ScenarioState::ReadyToActivation)
        Activate(model ? model->page_name : std::nullopt, parent_token);
}

engine::Routine BaseScenario::Open() {
    try {
        // The flag is set before the calls, so they are made once per object, even if one of them
        // throws.
        if (!std::exchange(is_initialized_, true)) {
            InitCommonActionsStorage();
            InitActionsStorage();
        }
        co_await OnExecute();
    } catch (...) {
        engine::LogCurrentException(log_sender);
        GiveUp();
    }
}

void BaseScenario::StartRoutine(engine::Routine routine) {
    if (!IsRunning() || routine.IsDone()) return;
    // Without this the list would grow with every routine until the scenario completes.
    routines_.remove_if([](const engine::Routine& other) { return other.IsDone(); });
    routines_.emplace_back(Supervise(std::move(routine))).Start();
}

engine::Routine BaseScenario::Supervise(engine::Routine routine) {
    try {
        co_await std::move(routine);
    } catch (...) {
        HandleFailure();
    }
}

// Must be called from a `catch` block, because it logs the current exception.
void BaseScenario::HandleFailure() {
    engine::LogCurrentException(log_sender);
    // A scenario below another one is not given up. It will be resumed and may recover then.
    if (IsRunning() && navigation_->CurrentScenario() == this && !HasWindows()) GiveUp();
}

void BaseScenario::Activate(std::optional<std::string> page_name, const std::string& last_scenario) {
    const bool has_changed = std::exchange(state_, ScenarioState::Active) != ScenarioState::Active;
    // `ScenarioActivated` must be raised first. A listener of the state may open a popup, whose activation must be
    // reported after this one.
    if (navigation_) navigation_->ScenarioActivated.RaiseToEach({token_, std::move(page_name), last_scenario});
    if (has_changed) ScenarioStateChanged.RaiseToEach();
}

// --- pausing and resuming ---

void BaseScenario::AddModalScenario(const std::string& token, ScenarioModel model) {
    if (navigation_) navigation_->Add(token, std::move(model), this);
}

void BaseScenario::Pause() {
    if (!IsRunning()) return;
    ++turns_;
    SetState(ScenarioState::Pause);
    // A listener may have changed the state again, and then the scenario is no longer paused.
    if (state_ == ScenarioState::Pause) OnPaused();
}

void BaseScenario::Resume(const ResumeScenarioModel& model) {
    // The override that called this may have completed the scenario or added another one.
    if (!IsRunning() || navigation_->CurrentScenario() != this) return;
    ++turns_;
    Activate("", model.sender_token);
    if (state_ == ScenarioState::Active) OnResumed();
}

// If `turns_` is 4 before and after, the override threw or left out the base version, which is
// then run here. If it is 5, the pause is done. `NavigationManager::Add` repeats its loop until
// the state has changed, so the pause must not get lost.
void BaseScenario::RunPause() {
    const int turns = turns_;
    engine::Guarded(log_sender, [&] { Pause(); });
    if (turns == turns_) engine::Guarded(log_sender, [&] { BaseScenario::Pause(); });
}

void BaseScenario::RunResume(const ResumeScenarioModel& model) {
    const int turns = turns_;
    // A count rather than a flag, since a resume can nest when it opens a modal that ends at once.
    ++resumes_under_way_;
    UpdateReadiness();
    try {
        // A listener of the readiness may already have paused, resumed or completed the scenario.
        if (IsRunning() && turns == turns_) Resume(model);
    } catch (...) {
        HandleFailure();
    }
    if (turns == turns_) engine::Guarded(log_sender, [&] { BaseScenario::Resume(model); });
    --resumes_under_way_;
    UpdateReadiness();
}

// --- ending ---

void BaseScenario::CompleteScenario(ScenarioResult result, const std::string& next_token, ScenarioModel next_model) {
    if (IsRunning()) navigation_->Complete(*this, {std::move(result), next_token, std::move(next_model)});
}

bool BaseScenario::CompleteModalScenario(const std::string& modal_token, ScenarioResult result,
                                         const std::string& next_token, ScenarioModel next_model) {
    BaseScenario* const modal = navigation_ ? navigation_->FindModal(*this, modal_token) : nullptr;
    if (!modal || !modal->IsRunning()) return false;
    modal->CompleteScenario(std::move(result), next_token, std::move(next_model));
    // Says only that the modal was asked. It may still have to wait until it is on top, or be
    // refused.
    return true;
}

void BaseScenario::GiveUp() {
    ScenarioResult result;
    engine::Guarded(log_sender, [&] { result = ClosedResult(); });
    if (IsRunning()) navigation_->Dismiss(*this, std::move(result));
}

void BaseScenario::AcceptCompletion() {
    // Set first, so that code called from the lines below can't complete the scenario again.
    is_completed_ = true;
    subscriptions = {};
    // The list is emptied before its routines are destroyed, so code that runs meanwhile doesn't
    // meet a half-cleared list.
    std::exchange(routines_, {}).clear();
    UpdateReadiness();
}

engine::Task<> BaseScenario::Finish() {
    SetState(ScenarioState::Inactive);
    return {};
}

engine::Task<> BaseScenario::RunFinish() {
    try {
        co_await Finish();
    } catch (...) {
        engine::LogCurrentException(log_sender);
    }
    // Reached even if `Finish` threw, since the manager hands on only after this task has ended.
    engine::Guarded(log_sender, [&] { OnFinished(); });
    SetState(ScenarioState::Inactive);
    // Drops what was subscribed during the finish. Earlier subscriptions went in
    // `AcceptCompletion`.
    subscriptions = {};
}

// --- what it tells ---

void BaseScenario::SetState(ScenarioState state) {
    // The new state is stored before the event, so listeners read it and may change it again
    // without being overwritten.
    if (std::exchange(state_, state) != state) ScenarioStateChanged.RaiseToEach();
}

void BaseScenario::SetReadyForModalScenarios(bool is_ready) {
    wants_modal_scenarios_ = is_ready;
    UpdateReadiness();
}

void BaseScenario::UpdateReadiness() {
    // During a resume the count is 1 and the scenario isn't ready. Back at 0 it is ready again if
    // it still wants modals, and the event tells of both changes.
    const bool is_ready = wants_modal_scenarios_ && !is_completed_ && resumes_under_way_ == 0;
    if (std::exchange(is_ready_for_modal_scenarios_, is_ready) != is_ready)
        IsReadyForModalScenariosStateChanged.RaiseToEach();
}

} // namespace ui_framework::navigation
