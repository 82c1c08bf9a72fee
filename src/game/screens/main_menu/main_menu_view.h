/*
 * Declares what the main menu shows and the view that shows it. The view model is a plain bundle
 * of shared models and held values, which the factory fills once for a window; what changes later
 * changes inside those values, not in the bundle. The view gets its widgets through `Describe`,
 * connects them to the bundle in `Bind`, and registers the daily buttons for the tutorial in
 * `OnStartActive`.
 */
#pragma once

#include "game/screens/main_menu/offer_row.h"
#include "game/social/api/facebook.h"
#include "game/window_layer/badges/notification_views.h"
#include "game/window_layer/hud/currency_panel.h"
#include "game/window_layer/labels/parameter_views.h"

namespace screens::main_menu {

// The factory fills this with designated initialisers, which C++ accepts only in the order of
// declaration. Whoever moves a member here has to move its line in
// `MainMenuViewModelFactory::Create` too.
struct MainMenuWindowViewModel {
    std::shared_ptr<hud::HudPanelViewModel> hud_panel;
    HeldValue<bool> is_daily_spin_available, is_daily_sudoku_available, is_laddered_offer_available;
    std::shared_ptr<labels::CommonLocalizationParamsViewModel> level_number;
    std::shared_ptr<badges::NotificationViewModel> settings_notification, facebook_notification;
    HeldValue<social::facebook::LoginStatus> login_state;
    std::shared_ptr<OffersHolderViewModel> offers_holder;
    // Plain flags, unlike the held values above: nobody is told of a change, so they have to be
    // right before the view is bound.
    bool is_button_game_center_available = false, is_button_leaderboards_available = false;
};

// The actions that the buttons send are set in the template.
class MainMenuWindowView final : public BaseSpecificUiElementView<MainMenuWindowViewModel> {
public:
    // Ties each widget to a text name. The texts are independent of the C++ names, so renaming a
    // member does not rename its field.
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("hud_panel_view", &MainMenuWindowView::hud_panel_view_);
        type.Field("level_number_params_view", &MainMenuWindowView::level_number_params_view_);
        type.Field("button_daily_spin", &MainMenuWindowView::button_daily_spin_);
        type.Field("button_daily_sudoku", &MainMenuWindowView::button_daily_sudoku_);
        type.Field("button_laddered_offer", &MainMenuWindowView::button_laddered_offer_);
        type.Field("button_leaderboards", &MainMenuWindowView::button_leaderboards_);
        type.Field("button_game_center", &MainMenuWindowView::button_game_center_);
        type.Field("button_facebook", &MainMenuWindowView::button_facebook_);
        type.Field("button_facebook_notification", &MainMenuWindowView::button_facebook_notification_);
        type.Field("button_settings_notification", &MainMenuWindowView::button_settings_notification_);
        type.Field("offers_holder_view", &MainMenuWindowView::offers_holder_view_);
    }

private:
    void Bind(BindingsProvider& bindings) override;
    void OnStartActive() override;
    // Registers the button's element only while the button is visible, so that the tutorial does not point at a hidden
    // one.
    void RegisterWhileShown(const SceneObject& button,
                            ui_framework::values::IDynamicValueModelReadonly<bool>& is_shown);

    Ref<hud::HudPanelView> hud_panel_view_;
    Ref<labels::CommonLocalizationParamsView> level_number_params_view_;
    // `OnStartActive` dereferences the two daily buttons without a test, so they have to be set by
    // then.
    Ref<SceneObject> button_daily_spin_, button_daily_sudoku_, button_laddered_offer_;
    Ref<SceneObject> button_leaderboards_, button_game_center_, button_facebook_;
    Ref<badges::NotificationView> button_facebook_notification_, button_settings_notification_;
    Ref<OffersHolderView> offers_holder_view_;
};

} // namespace screens::main_menu
