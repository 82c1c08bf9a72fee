/*
 * Ties the menu's widgets to the values of its view model, and keeps the registered elements of
 * two buttons in step with their visibility. `Bind` gives each widget a model or a state; the
 * Facebook button's state is computed from the login status, and the two plain flags at the end
 * are fixed for the life of the model. `OnStartActive` then registers the daily buttons, whose
 * features can come and go while the menu is shown.
 */
#include "game/screens/main_menu/main_menu_view.h"

namespace screens::main_menu {

void MainMenuWindowView::Bind(BindingsProvider& bindings) {
    const MainMenuWindowViewModel& model = ViewModel();
    bindings.BindInstance(hud_panel_view_).ToModel(model.hud_panel);
    bindings.BindInstance(level_number_params_view_).ToModel(model.level_number);
    bindings.BindInstance(button_daily_spin_).ToState(*model.is_daily_spin_available);
    bindings.BindInstance(button_daily_sudoku_).ToState(*model.is_daily_sudoku_available);
    bindings.BindInstance(button_settings_notification_).ToModel(model.settings_notification);
    bindings.BindInstance(button_laddered_offer_).ToState(*model.is_laddered_offer_available);
    bindings.BindInstance(button_facebook_notification_).ToModel(model.facebook_notification);
    // The login status is not a bool, so a function turns it into one, and `UpdateWhen` names the
    // value whose change calls for a new answer. The function keeps a reference to the view model,
    // which therefore has to outlive the binding.
    bindings.BindInstance(button_facebook_)
        .ToState([&model] { return model.login_state->Value() != social::facebook::LoginStatus::NotAvailable; })
        .UpdateWhen(*model.login_state);
    bindings.BindInstance(button_game_center_).ToState(model.is_button_game_center_available);
    bindings.BindInstance(button_leaderboards_).ToState(model.is_button_leaderboards_available);
    bindings.BindInstance(offers_holder_view_).ToModel(model.offers_holder);
}

void MainMenuWindowView::OnStartActive() {
    RegisterWhileShown(*button_daily_sudoku_, *ViewModel().is_daily_sudoku_available);
    RegisterWhileShown(*button_daily_spin_, *ViewModel().is_daily_spin_available);
}

void MainMenuWindowView::RegisterWhileShown(const SceneObject& button,
                                            ui_framework::values::IDynamicValueModelReadonly<bool>& is_shown) {
    // Kept by the subscription after this call has returned, so it holds the element by value and
    // not by reference.
    const auto follow = [this, element = Ref(button.Get<RegisteredUiElement>())](bool is_there) {
        is_there ? RegisterCustomElement(WindowType::MainMenu, element)
                 : UnregisterCustomElement(WindowType::MainMenu, element);
    };
    // The present value is applied by hand, as the subscription below only hears of changes.
    // Without this a button that is visible from the start would stay unregistered.
    follow(is_shown.Value());
    subscriptions += is_shown.Changed.Subscribe(follow);
}

} // namespace screens::main_menu
