/*
 * Loads the loading window, then shows and hides it while the device's back button is blocked.
 * Initialize must have finished first, or View throws.
 */
#include "game/app/resources/game_loading_screen.h"

#include "library/bundles/references/loading.h"

namespace app::game_loading_screen {

engine::Task<> GameLoadingScreenModuleFacade::Initialize() {
    const auto original = co_await bundles::references::LoadRequired(settings_.window_template);
    if (!original) throw engine::NullError("the loading window can't be loaded");
    // A repeated Initialize keeps the window that is already there.
    if (!window_) window_ = *world_.Copy(*original);
}

engine::Task<> GameLoadingScreenModuleFacade::ShowLoadingScreen() {
    if (std::exchange(is_visible_, true)) co_return;
    screens::IGameLoadingWindowView& view = View();
    back_button_.AddBlocker(this);
    co_await view.Show();
}

engine::Task<> GameLoadingScreenModuleFacade::HideLoadingScreen() {
    if (!std::exchange(is_visible_, false)) co_return;
    co_await View().Hide();
    // The screen may be shown again while Hide is awaited. The blocker then has to stay for the
    // new showing.
    if (!is_visible_) back_button_.RemoveBlocker(this);
}

screens::IGameLoadingWindowView& GameLoadingScreenModuleFacade::View() const {
    auto* const view = window_ ? window_->Get<screens::IGameLoadingWindowView>() : nullptr;
    if (!view) throw engine::NullError("the loading window is not there");
    return *view;
}

} // namespace app::game_loading_screen
