#include "game/screens/system/notices.h"

#include "engine/waiting/time_limit.h"
#include "game/window_layer/api/action_type.h"

namespace screens::system {

void ServerConnectionProblemsWindowScenario::InitActionsStorage() {
    CompleteOnClose(WindowType::ServerConnectionProblems);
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

// The last change may be on its way to the disk, but a full one does not take it.
engine::Routine QuitGameWindowScenario::LookWhetherSaved(std::shared_ptr<QuitGameWindowViewModel> model) {
    constexpr float patience_in_seconds = 0.3f;
    if (co_await engine::EndsWithin(patience_in_seconds, saves_.WhenOnDisk(campaign_))) co_return;
    model->is_progress_saved.SetValue(false);
    co_await saves_.WhenOnDisk(campaign_);
    model->is_progress_saved.SetValue(true);
}

void QuitGameWindowView::Bind(BindingsProvider& bindings) {
    auto& is_saved = ViewModel().is_progress_saved;
    bindings.BindInstance(saved_).ToState(is_saved);
    bindings.BindInstance(not_saved_).ToState([&is_saved] { return !is_saved.Value(); }).UpdateWhen(is_saved);
}

engine::Routine ComingSoonWindowScenario::OnExecute() {
    coming_soon_.MarkIsShown();
    co_await AddWindow(WindowType::ComingSoon);
}

} // namespace screens::system
