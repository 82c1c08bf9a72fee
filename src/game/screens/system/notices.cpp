/*
 * Runs the small notices and their buttons. Most of the work is in the quit window: a routine
 * keeps looking whether the disk refuses the saves, writes the answer to the shared model, and the
 * view switches between its two texts.
 */
#include "game/screens/system/notices.h"

#include "game/window_layer/api/action_type.h"

namespace screens::system {

void ServerConnectionProblemsWindowScenario::InitActionsStorage() {
    CompleteOnClose(WindowType::ServerConnectionProblems);
    // Opens the conversation and leaves this window in place.
    AddAction(WindowType::ServerConnectionProblems,
              UiElementActionType::ServerConnectionProblemsWindowSupportButtonClicked,
              [this] { support_.ShowConversation(); });
}

void QuitGameWindowScenario::InitActionsStorage() {
    CompleteOnClose(WindowType::QuitGame);
    AddAction(WindowType::QuitGame, UiElementActionType::QuitWindowQuitButtonClicked, [this] { quit_.Quit(); });
}

engine::Routine QuitGameWindowScenario::OnExecute() {
    const auto model = std::make_shared<QuitGameWindowViewModel>();
    StartRoutine(LookWhetherSaved(model));
    co_await AddWindow(WindowType::QuitGame, model);
}

engine::Routine QuitGameWindowScenario::LookWhetherSaved(std::shared_ptr<QuitGameWindowViewModel> model) {
    while (true) {
        // Looked up again in each frame, so the text changes if saving fails or recovers while the
        // player hesitates. The loop has no end of its own.
        model->is_progress_saved.SetValue(!saves_.IsRefusedByDisk());
        co_await engine::NextFrame();
    }
}

void QuitGameWindowView::Bind(BindingsProvider& bindings) {
    auto& is_saved = ViewModel().is_progress_saved;
    bindings.BindInstance(saved_).ToState(is_saved);
    bindings.BindInstance(not_saved_).ToState([&is_saved] { return !is_saved.Value(); }).UpdateWhen(is_saved);
}

engine::Routine ComingSoonWindowScenario::OnExecute() {
    // Marked before the await, so the mark does not wait for the window.
    coming_soon_.MarkIsShown();
    co_await AddWindow(WindowType::ComingSoon);
}

} // namespace screens::system
