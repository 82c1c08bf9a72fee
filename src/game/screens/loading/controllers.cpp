/*
 * Takes the player from the loading screen to the start window. Initialize connects the events and
 * starts the initializer; when that is ready, CheckForceUpdate may put the update window first,
 * and the first window shown closes the loading screen. Errors go to the loading screen while it
 * exists and to the cover afterwards, and Retry repeats what has failed.
 */
#include "game/screens/loading/controllers.h"

#include "game/screens/api/start_game.h"
#include "library/ui_framework/navigation/navigation_manager.h"

namespace screens::loading {

void LoadingScreenWindowController::Init(LoadingScreenWindowView& view) {
    view_ = view;
    // Without a parent, the cover can't be destroyed along with one.
    view.GetObject().SetParent(nullptr);
    view.GetObject().KeepAcrossScenes();
}

void LoadingScreenWindowController::Set(bool& reason, bool holds) {
    reason = holds;
    if (!view_) return;
    has_error_ ? view_->ShowError() : view_->HideError();
    // The two reasons are independent: if has_error_ turns false while is_wanted_ is true, the
    // error disappears but the cover stays.
    view_->GetObject().SetActive(is_wanted_ || has_error_);
}

void AppLoadingScreenWindowController::Initialize(LoadingScreenWindowView& view,
                                                  LoadingScreenForceUpdateWindowView& force_update_view) {
    using Self = AppLoadingScreenWindowController;
    view_ = view;
    force_update_view_ = force_update_view;
    retries_ += view.RetryButtonClicked().Subscribe(this, &Self::Retry);
    retries_ += cover_.RetryButtonClicked().Subscribe(this, &Self::Retry);
    start_ += initializer_.ReadyToShowStartWindow.Subscribe(this, &Self::CheckForceUpdate);
    start_ += initializer_.InitializationFinished.Subscribe([this] {
        // Ends this subscription too, along with those for progress and errors; retries_ stays
        // connected, as the start window can still fail.
        start_.EndAll();
        initialization_completed_token_.SetValue(true);
    });
    start_ += initializer_.ProgressUpdated.Subscribe([this](float progress) {
        if (view_) view_->UpdateProgress(progress);
    });
    start_ += initializer_.Error.Subscribe(this, &Self::ShowError);
    // Comes after the subscriptions, so that no event raised during these two calls is missed.
    initializer_.Initialize();
    initializer_.Start();
}

void AppLoadingScreenWindowController::CheckForceUpdate() {
    // Subscribed before the start scenario is added, so that its window can't be missed.
    first_window_ = windows_.WindowShown.Subscribe([this](auto&) { CloseView(); });
    auto& navigation = ui_framework::navigation::NavigationManager::Current();
    stack_emptied_ = navigation.StackEmptied.Subscribe(this, &AppLoadingScreenWindowController::StartOver);
    // The change of screens waits for a modal that gets in between, so the player must be able to close it.
    modal_windows_ = windows_.WindowShown.Subscribe([this, &navigation](auto&) {
        if (navigation.HasModalScenario()) cover_.Hide();
    });
    if (updates_.ForceUpdateState() != app::force_update::ForceUpdateStates::NeedForceUpdate)
        return OpenStartGameWindow();
    update_closed_ = force_update_view_->CloseButtonClicked.Subscribe([this] {
        update_closed_.End();
        force_update_view_->Hide();
        OpenStartGameWindow();
    });
    force_update_view_->Initialize(updates_);
    force_update_view_->Show();
}

void AppLoadingScreenWindowController::OpenStartGameWindow() {
    ui_framework::navigation::NavigationManager::Current().AddScenario(
        "StartGame", StartGameWindowScenarioModel{initialization_completed_token_});
}

void AppLoadingScreenWindowController::StartOver(const std::string& failed_token) {
    // If another scenario failed, the start window is opened again at once. If the start window
    // itself failed, that could repeat without end, so the error waits for Retry.
    has_start_window_failed_ = failed_token == "StartGame";
    has_start_window_failed_ ? ShowError() : OpenStartGameWindow();
}

void AppLoadingScreenWindowController::CloseView() {
    first_window_.End();
    if (view_) view_->Close();
    // The error was on the screen just closed, so it is shown again, now on the cover.
    if (has_error_) ShowError();
}

void AppLoadingScreenWindowController::ShowError() {
    has_error_ = true;
    // A window that the key opened would be hidden by the error.
    back_button_.AddBlocker(this);
    view_ ? view_->ShowError() : cover_.ShowError();
}

void AppLoadingScreenWindowController::Retry() {
    has_error_ = false;
    back_button_.RemoveBlocker(this);
    view_ ? view_->HideError() : cover_.HideError();
    // The flag is cleared before the window opens, so that another failure can set it anew.
    if (std::exchange(has_start_window_failed_, false)) OpenStartGameWindow();
    if (!initializer_.IsFinished()) initializer_.Start();
}

} // namespace screens::loading
