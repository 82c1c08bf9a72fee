/*
 * Joins the life of a scenario to its stack of windows. A window's action arrives through
 * ActionDone at OnWindowActionDone, which looks up the handler that AddAction stored under the
 * same window and action tokens. Each change of the stack leads to UpdateReadiness, which reports
 * whether modal scenarios may come. Before a modal scenario the top window can play its pause, and
 * ComeBack undoes this when the adding fails. AddWindow keeps a copy of run_, by which it learns
 * after a wait whether its run has ended.
 */
#include "game/window_layer/scenarios/window_scenario.h"

#include "game/window_layer/api/action_type.h"
#include "game/window_layer/views/bound_view.h"

namespace window_layer {

using engine::Routine;
using engine::Task;
using ui_framework::windows::WindowController;
using ui_framework::windows::WindowPointer;

static constexpr std::string_view log_sender = "window_layer.BaseWindowScenario";

// Members are initialised in the order of their declaration, so windows_ must be declared before
// the two subscriptions that use it.
BaseWindowScenario::BaseWindowScenario(ScenarioType type)
    : BaseScenario(engine::ToText(type)),
      window_actions_(windows_.ActionDone.Subscribe(this, &BaseWindowScenario::OnWindowActionDone)),
      window_changes_(windows_.Changed.Subscribe(this, &BaseWindowScenario::UpdateReadiness)) {}

// --- windows ---

std::string BaseWindowScenario::CurrentWindowType() const {
    // Gives an empty string while the first window still plays its opening animation, since
    // Current passes over it.
    const WindowPointer window = windows_.Current();
    return window ? window->WindowToken() : "";
}
bool BaseWindowScenario::IsWindowOpened(WindowType type) const { return windows_.Has(engine::ToText(type)); }
bool BaseWindowScenario::IsCurrentWindowBlocked() const {
    const WindowPointer window = windows_.Current();
    return window && window->IsBlocked();
}

Task<> BaseWindowScenario::AddWindow(WindowType type) { return AddWindow(type, EmptyUiElementViewModel::Empty()); }

Task<> BaseWindowScenario::AddWindow(std::string window_token, ICustomObject model,
                                     Ref<engine::graphics::Camera> ui_camera) {
    // IsRunning alone could be true again in a later run of the same scenario. The copy of run_
    // tells the two runs apart.
    const auto is_wanted = [this, run = run_] { return run == run_ && IsRunning(); };
    // While the scenario is paused, its window would cover that of the scenario above, and ignore every tap.
    co_await engine::Until([&] { return !is_wanted() || State() != ScenarioState::Pause; });
    try {
        if (is_wanted()) co_await windows_.Open(std::move(window_token), std::move(model), ui_camera);
    } catch (...) {
        // A scenario gives up only when it is left without a window. With another one still there
        // it goes on, and the caller gets the exception.
        if (is_wanted() && !HasWindows()) {
            engine::LogCurrentException(log_sender);
            GiveUp();
        }
        if (is_wanted() && State() != ScenarioState::Pause) windows_.Unblock();
        // Asked anew, because GiveUp may have ended the run. The exception then goes no further
        // than the log.
        if (is_wanted()) throw;
    }
    if (!is_wanted())
        co_await engine::NextFrame(); // a routine that has outlived its run ends at its next real wait
    else if (State() == ScenarioState::Pause)
        windows_.Block(); // it was paused while the window loaded
}

Task<> BaseWindowScenario::Finish() {
    // Waits for windows that are loading as well, so the stack is empty before the base class
    // finishes.
    co_await windows_.CloseAll();
    co_await BaseScenario::Finish();
}

void BaseWindowScenario::OnFinished() {
    // Counted up before Abandon, so that whatever its events set off already finds the run ended.
    ++run_;
    windows_.Abandon();
}

// --- actions ---

void BaseWindowScenario::AddAction(WindowType window, UiElementActionType action, ActionHandler handler) {
    AddAction(window, engine::ToText(action), std::move(handler));
}
void BaseWindowScenario::AddAction(WindowType window, std::string_view action_token, ActionHandler handler) {
    actions.AddAction(engine::ToText(window), std::string(action_token), std::move(handler));
}
void BaseWindowScenario::CompleteOnClose(WindowType window) {
    // ClosedResult is called when the action arrives, not when the handler is added, so it can
    // depend on what happened in the window.
    AddAction(window, close_window, [this] { CompleteScenario(ClosedResult()); });
}

void BaseWindowScenario::InitCommonActionsStorage() {
    // A handler returns nothing that could be awaited, so the closing runs on by itself.
    common_actions.AddAction("close_window", [this](const auto&) { CloseWindow().Detach(); });
}

void BaseWindowScenario::OnWindowActionDone(WindowController& window, const CustomObjectTokenArgs& action) {
    // Drops actions while the scenario is paused or no longer running, so the handlers need not
    // test for this themselves.
    if (State() != ScenarioState::Active || !IsRunning()) return;
    // An exception would also stop the click, or the frame's update, in which the action is raised.
    try {
        // An action for which no handler was added is passed over without a message.
        if (const auto* const handler = actions.GetAction(window.WindowToken(), action.action_type_token))
            (*handler)(action);
    } catch (...) {
        engine::LogCurrentException(log_sender);
    }
}

// --- modal scenarios ---

void BaseWindowScenario::AddModalScenario(ScenarioType type, ScenarioModel model) {
    AddModalScenario(engine::ToText(type), std::move(model));
}

// Adds the modal scenario at once, so a failure reaches the caller. The overload with pause
// parameters adds it from a routine after its delay, when the caller has long gone on.
void BaseWindowScenario::AddModalScenario(const std::string& token, PauseAnimation pause) {
    if (pause == PauseAnimation::Play) windows_.PlayPause();
    AddModalOrComeBack(token, nullptr);
}

void BaseWindowScenario::AddModalScenario(const std::string& token, ScenarioModel model, PauseAnimation pause) {
    AddModalScenario(token, std::move(model), {.is_pause = pause == PauseAnimation::Play});
}

void BaseWindowScenario::AddModalScenario(const std::string& token, ScenarioModel model,
                                          BaseWindowScenarioPauseParametersModel pause) {
    if (pause.is_pause) windows_.PlayPause();
    StartRoutine(AddModalLater(token, std::move(model), pause.delay_after_pause));
}

// The token and the model are taken by value because they must outlast the wait, while the
// caller's string may be gone by then.
Routine BaseWindowScenario::AddModalLater(std::string token, ScenarioModel model, float seconds) {
    co_await engine::Seconds(seconds);
    AddModalOrComeBack(token, std::move(model));
}

// The window has already been hidden for the modal scenario. When that one fails, the window must come back.
void BaseWindowScenario::AddModalOrComeBack(const std::string& token, ScenarioModel model) {
    try {
        AddModalScenario(token, std::move(model));
    } catch (...) {
        // In the Pause state another scenario lies above, so the window must not come back yet.
        if (State() != ScenarioState::Pause) StartRoutine(ComeBack());
        throw;
    }
}

Routine BaseWindowScenario::ComeBack() {
    co_await windows_.PlayResume();
    // The next modal scenario may be there already.
    if (State() != ScenarioState::Pause) windows_.Unblock();
}

void BaseWindowScenario::AddModalScenariosLock(const Holder& holder) {
    modal_scenarios_locks_.push_back(holder);
    UpdateReadiness();
}
void BaseWindowScenario::RemoveModalScenariosLock(const Holder& holder) {
    // Takes out one entry only: a holder that was added twice must be removed twice.
    const auto lock = std::ranges::find(modal_scenarios_locks_, holder);
    if (lock != modal_scenarios_locks_.end()) modal_scenarios_locks_.erase(lock);
    UpdateReadiness();
}

void BaseWindowScenario::UpdateReadiness() {
    // A holder that died without removing its lock would otherwise keep modal scenarios away for
    // good. Its death is noticed at the next change of windows or locks, when this runs.
    std::erase_if(modal_scenarios_locks_, [](const Holder& holder) { return !holder.IsAlive(); });
    // A lone window that is still showing gives false. When its animation ends, Settle raises
    // Changed, and this line then gives true if no lock is left.
    SetReadyForModalScenarios(windows_.Current() && modal_scenarios_locks_.empty());
}

// --- ends ---

void BaseWindowScenario::CompleteScenario(ScenarioType next, ScenarioModel next_model) {
    CompleteScenario(nullptr, next, std::move(next_model));
}
void BaseWindowScenario::CompleteScenario(ScenarioResult result, ScenarioType next, ScenarioModel next_model) {
    CompleteScenario(std::move(result), engine::ToText(next), std::move(next_model));
}

bool BaseWindowScenario::CompleteModalScenario(ScenarioType modal, ScenarioResult result) {
    return CompleteModalScenario(engine::ToText(modal), std::move(result));
}
bool BaseWindowScenario::CompleteModalScenario(ScenarioType modal, ScenarioType next, ScenarioModel next_model) {
    return CompleteModalScenario(engine::ToText(modal), nullptr, engine::ToText(next), std::move(next_model));
}

void ExternalControlWindowScenario::Resume(const ResumeScenarioModel& model) {
    // The base class resumes first, so the listeners of Resumed run after its work is done.
    BaseWindowScenario::Resume(model);
    Resumed.Raise(model);
}

} // namespace window_layer
