/*
 * Connects the models of the settings window to its views. What can change while the window is
 * open comes through observables: the open tab switches the titles and contents, and the login
 * state switches the logout button. The tab buttons subscribe to the open tab by hand, as each
 * change has to reach both a button and an animator.
 */
#include "game/screens/settings/main_menu_settings_views.h"

#include "game/window_layer/api/action_type.h"

namespace screens::settings {

void SettingsMainMenuWindowView::Bind(BindingsProvider& bindings) {
    const auto& model = ViewModel();
    // Ties one part to one tab and returns the binding, so that the contents can add their model
    // to the same chain. The stored lambda outlives this call, hence it takes the tab by value and
    // the observable by reference.
    const auto on_tab = [&](SettingWindowTabType tab, const auto& part) -> auto& {
        CurrentTab& current = model.current_tab_type_token;
        return bindings.BindInstance(part)
            .ToState([&current, tab] { return current.Value() == tab; })
            .UpdateWhen(current);
    };
    using enum SettingWindowTabType;
    on_tab(Settings, settings_tab_title_view_);
    on_tab(StaticCrossPromo, static_cross_promo_tab_title_view_);
    on_tab(Settings, settings_tab_content_view_).ToModel(model.settings_tab_content);
    on_tab(StaticCrossPromo, static_cross_promo_tab_content_view_).ToModel(model.static_cross_promo_tab_content);
    bindings.BindInstance(tabs_parent_scene_object_).ToState(model.is_tabs_available);
    bindings.BindInstance(settings_tab_button_view_).ToModel(model.settings_tab_button);
    bindings.BindInstance(cross_promo_tab_button_view_).ToModel(model.cross_promo_tab_button);
}

void SettingsWindowTabButtonView::Bind(BindingsProvider& bindings) {
    // A button without a badge view skips this, so its model may have no badge either.
    if (notification_view_) bindings.BindInstance(notification_view_).ToModel(ViewModel().notification_view_model);
}

void SettingsWindowTabButtonView::OnButtonsSubscribe(ButtonsPool&) {
    SendOnClick(tab_button_, UiElementActionType::MainMenuSettingTabClicked, ICustomObject(ViewModel().tab_type));
}

void SettingsWindowTabButtonView::OnStartActive() {
    // Sets the look for the tab that is open now; the subscription takes care of later changes.
    UpdateButtonView();
    subscriptions += ViewModel().current_tab_token.ModelChanged.Subscribe([this] { UpdateButtonView(); });
}

void SettingsWindowTabButtonView::UpdateButtonView() {
    const bool is_current = ViewModel().current_tab_token.Value() == ViewModel().tab_type;
    tab_button_->SetInteractable(!is_current);
    animator_->SetFlag("IsOn", is_current);
}

void SettingsTabContentView::Bind(BindingsProvider& bindings) {
    const auto& model = ViewModel();
    bindings.BindInstance(sound_toggle_).ToModel(model.sounds_view_model);
    bindings.BindInstance(music_toggle_).ToModel(model.music_view_model);
    bindings.BindInstance(facebook_logout_button_)
        .ToState([&model] {
            // Both must hold, but only a change of the login state leads to a new check. The flag
            // has to be set before the binding.
            return model.can_facebook_logout && model.facebook_state.Value() == social::facebook::LoginStatus::Logged;
        })
        .UpdateWhen(model.facebook_state);
    bindings.BindInstance(daily_sudoku_notification_toggle_)
        .ToModel(model.daily_sudoku_notification)
        .ToState(model.is_show_notification_toggle);
    bindings.BindInstance(free_spin_notification_toggle_)
        .ToModel(model.free_spin_notification)
        .ToState(model.is_show_notification_toggle);
}

} // namespace screens::settings
