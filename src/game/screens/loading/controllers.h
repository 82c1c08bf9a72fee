#pragma once

#include "game/app/api/startup.h"
#include "game/screens/api/loading.h"
#include "game/screens/loading/views.h"
#include "game/window_layer/api/back_button.h"
#include "game/window_layer/api/window_system.h"
#include "library/ui_framework/values/dynamic_value_model.h"

namespace screens::loading {

// Shows and hides the cover between two screens, which can also show an error with a Retry button.
class LoadingScreenWindowController final : public ILoadingScreenWindowController {
public:
    void Init(LoadingScreenWindowView& view);
    void Show() override { Set(is_wanted_, true); }
    void Hide() override { Set(is_wanted_, false); }

    // While there is an error the cover stays visible, whatever `Hide` says.
    void ShowError() { Set(has_error_, true); }
    void HideError() { Set(has_error_, false); }
    engine::Event<>& RetryButtonClicked() { return view_->RetryButtonClicked(); }

private:
    void Set(bool& reason, bool holds);

    engine::Ref<LoadingScreenWindowView> view_;
    bool is_wanted_ = false, has_error_ = false;
};

// Starts the game behind a loading screen, which is closed when the first window has opened.
class AppLoadingScreenWindowController {
public:
    AppLoadingScreenWindowController(app::startup::IGameInitializer& initializer, LoadingScreenWindowController& cover,
                                     app::force_update::IForceUpdateManager& updates,
                                     window_layer::IBindingsWindowsLinker& windows,
                                     window_layer::IDeviceBackButtonController& back_button)
        : initializer_(initializer), cover_(cover), updates_(updates), windows_(windows), back_button_(back_button) {}

    void Initialize(LoadingScreenWindowView& view, LoadingScreenForceUpdateWindowView& force_update_view);

private:
    void CheckForceUpdate();
    void OpenStartGameWindow();
    // Called when a scenario has failed and no other is left below it.
    void StartOver(const std::string& failed_token);
    void CloseView();
    // Shows the error on the loading screen of the start or, when that is closed, on the cover.
    void ShowError();
    void Retry();

    app::startup::IGameInitializer& initializer_;
    LoadingScreenWindowController& cover_;
    app::force_update::IForceUpdateManager& updates_;
    window_layer::IBindingsWindowsLinker& windows_;
    window_layer::IDeviceBackButtonController& back_button_;
    engine::Ref<LoadingScreenWindowView> view_;
    engine::Ref<LoadingScreenForceUpdateWindowView> force_update_view_;
    ui_framework::values::DynamicValueModel<bool> initialization_completed_token_;
    bool has_error_ = false, has_start_window_failed_ = false;
    engine::Subscriptions start_, retries_;
    engine::Subscription first_window_, update_closed_, stack_emptied_, modal_windows_;
};

// Goes on an object of the first scene.
class GameLauncher final : public engine::scene::Component {
public:
    void Launch(AppLoadingScreenWindowController& start, LoadingScreenWindowController& cover) {
        // The cover first: `Initialize` may already use it.
        cover.Init(*loading_window_view_);
        start.Initialize(*app_loading_screen_window_view_, *force_update_view_);
    }

    static void Describe(auto& type) {
        type.Field("app_loading_screen_window_view", &GameLauncher::app_loading_screen_window_view_);
        type.Field("loading_window_view", &GameLauncher::loading_window_view_);
        type.Field("loading_screen_force_update_window_view", &GameLauncher::force_update_view_);
    }

private:
    engine::Ref<LoadingScreenWindowView> app_loading_screen_window_view_, loading_window_view_;
    engine::Ref<LoadingScreenForceUpdateWindowView> force_update_view_;
};

} // namespace screens::loading
