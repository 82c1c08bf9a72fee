#include "game/screens/system/notices.h"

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

engine::Routine ComingSoonWindowScenario::OnExecute() {
    coming_soon_.MarkIsShown();
    co_await AddWindow(WindowType::ComingSoon);
}

} // namespace screens::system
