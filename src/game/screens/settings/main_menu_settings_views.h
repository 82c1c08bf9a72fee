// The settings of the main menu: the window, the buttons of its two tabs, and the tab with the switches.
#pragma once

#include "game/screens/api/settings.h"
#include "game/screens/settings/base_settings_scenario.h"
#include "game/screens/settings/cross_promo_views.h"
#include "game/social/api/facebook.h"

namespace screens::settings {

using CurrentTab = IDynamicValueModelReadonly<SettingWindowTabType>;

// A tab is open when the shared token equals tab_type. Both buttons get the same token, so one
// change turns one button on and the other off.
struct SettingsWindowTabButtonViewModel final : IViewModelMarkup {
    SettingsWindowTabButtonViewModel(SettingWindowTabType tab_type, CurrentTab& current_tab,
                                     std::shared_ptr<badges::NotificationViewModel> badge = nullptr)
        : tab_type(tab_type), current_tab_token(current_tab), notification_view_model(std::move(badge)) {}

    const SettingWindowTabType tab_type;
    CurrentTab& current_tab_token;
    // Null for a tab without a badge, as the settings tab is.
    const std::shared_ptr<badges::NotificationViewModel> notification_view_model;
};

// The constructor takes only the login state. The four toggles start out empty and must be filled
// in before the model is bound, which NewSettingsTab does.
struct SettingsTabContentViewModel final : IViewModelMarkup {
    using LoginState = IDynamicValueModelReadonly<social::facebook::LoginStatus>;
    explicit SettingsTabContentViewModel(LoginState& facebook_state) : facebook_state(facebook_state) {}

    TogglePointer sounds_view_model, music_view_model, daily_sudoku_notification, free_spin_notification;
    // A reference to the social service's own value, which must outlive this model.
    LoginState& facebook_state;
    // NewSettingsTab leaves this true, so in the main menu the login state alone decides whether
    // the logout button is shown.
    bool can_facebook_logout = true;
    // One flag for both notification toggles: they are shown or hidden together.
    bool is_show_notification_toggle = true;
};

// The scenario fills this with designated initializers. It must therefore stay an aggregate,
// without constructors of its own, and the initializers must follow the order of the fields. The
// reference has no default and must be given.
struct SettingsMainMenuWindowViewModel {
    std::shared_ptr<SettingsTabContentViewModel> settings_tab_content;
    std::shared_ptr<StaticCrossPromoTabContentViewModel> static_cross_promo_tab_content;
    std::shared_ptr<SettingsWindowTabButtonViewModel> settings_tab_button, cross_promo_tab_button;
    CurrentTab& current_tab_type_token;
    // Read once when the window opens. A campaign that starts or ends later doesn't show or hide
    // the tabs until the next opening.
    bool is_tabs_available = false;
};

// The button of a tab. While its tab is open it can't be pressed, and its animator has the flag "IsOn".
class SettingsWindowTabButtonView final : public BaseSpecificUiElementView<SettingsWindowTabButtonViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("tab_button", &SettingsWindowTabButtonView::tab_button_);
        type.Field("notification_view", &SettingsWindowTabButtonView::notification_view_);
        type.Field("animator", &SettingsWindowTabButtonView::animator_);
    }

private:
    void Bind(BindingsProvider& bindings) override;
    void OnButtonsSubscribe(ButtonsPool&) override;
    void OnStartActive() override;
    // Called on activation and after each change of the open tab. It reads everything from the
    // model, so an extra call does no harm.
    void UpdateButtonView();

    Ref<Button> tab_button_;
    // May be empty, in which case Bind leaves the badge out.
    Ref<badges::NotificationView> notification_view_;
    Ref<engine::animation::Animator> animator_;
};

// The logout button is a plain scene object here: this view decides only whether it is shown, and
// sends no action for it.
class SettingsTabContentView final : public BaseSpecificUiElementView<SettingsTabContentViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("sound_toggle", &SettingsTabContentView::sound_toggle_);
        type.Field("music_toggle", &SettingsTabContentView::music_toggle_);
        type.Field("daily_sudoku_notification_toggle", &SettingsTabContentView::daily_sudoku_notification_toggle_);
        type.Field("free_spin_notification_toggle", &SettingsTabContentView::free_spin_notification_toggle_);
        type.Field("facebook_logout_button", &SettingsTabContentView::facebook_logout_button_);
    }

private:
    void Bind(BindingsProvider& bindings) override;

    Ref<SettingsToggleView> sound_toggle_, music_toggle_;
    // Each has its own model, but the state of both comes from is_show_notification_toggle.
    Ref<SettingsToggleView> daily_sudoku_notification_toggle_, free_spin_notification_toggle_;
    Ref<SceneObject> facebook_logout_button_;
};

// The title and the content of a tab are separate parts, each bound to the open tab. With
// StaticCrossPromo open, both parts of the settings are off and both parts of the other tab are
// on.
class SettingsMainMenuWindowView final : public BaseSpecificUiElementView<SettingsMainMenuWindowViewModel> {
    using Self = SettingsMainMenuWindowView;

public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("settings_tab_title_view", &Self::settings_tab_title_view_);
        type.Field("static_cross_promo_tab_title_view", &Self::static_cross_promo_tab_title_view_);
        type.Field("settings_tab_content_view", &Self::settings_tab_content_view_);
        type.Field("static_cross_promo_tab_content_view", &Self::static_cross_promo_tab_content_view_);
        type.Field("tabs_parent_scene_object", &Self::tabs_parent_scene_object_);
        type.Field("settings_tab_button_view", &Self::settings_tab_button_view_);
        type.Field("cross_promo_tab_button_view", &Self::cross_promo_tab_button_view_);
    }

private:
    void Bind(BindingsProvider& bindings) override;

    // These get only a state and no model: the titles follow the open tab, and the parent of the
    // tabs follows is_tabs_available.
    Ref<SceneObject> settings_tab_title_view_, static_cross_promo_tab_title_view_, tabs_parent_scene_object_;
    Ref<SettingsTabContentView> settings_tab_content_view_;
    Ref<StaticCrossPromoTabContentView> static_cross_promo_tab_content_view_;
    Ref<SettingsWindowTabButtonView> settings_tab_button_view_, cross_promo_tab_button_view_;
};

} // namespace screens::settings
