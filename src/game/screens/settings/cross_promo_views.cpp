/*
 * Fills the tab with a card for each view model in the list and keeps the cards in step with their
 * banners. While the icon is null the loading objects are shown, and once it is set the loaded
 * ones replace them.
 */
#include "game/screens/settings/cross_promo_views.h"

#include "game/window_layer/api/action_type.h"

namespace screens::settings {

void StaticCrossPromoTabContentView::Bind(BindingsProvider& bindings) {
    bindings.BindBlueprint<StaticCrossPromoCardView>(card_view_template_)
        .ToListModel(ViewModel().cards)
        .ToHierarchy(root_)
        .DestroyOnClear();
}

void StaticCrossPromoCardView::Bind(BindingsProvider& bindings) {
    auto& icon = ViewModel().icon;
    bindings.BindInstance(notification_view_).ToModel(ViewModel().notification_view_model);
    for (const auto& object : loading_scene_objects_)
        bindings.BindInstance(object).ToState([&icon] { return icon.Value() == nullptr; }).UpdateWhen(icon);
    for (const auto& object : loaded_scene_objects_)
        bindings.BindInstance(object).ToState([&icon] { return icon.Value() != nullptr; }).UpdateWhen(icon);
    // A plain value, not a watched one: a later change of is_installed does not swap the buttons.
    bindings.BindInstance(button_install_).ToState(!ViewModel().is_installed);
    bindings.BindInstance(button_open_).ToState(ViewModel().is_installed);
}

void StaticCrossPromoCardView::OnButtonsSubscribe(ButtonsPool&) {
    // Both buttons send the same action with the card's id, so the receiver learns the card but
    // not the button.
    for (const auto& button : {button_install_, button_open_})
        SendOnClick(button, UiElementActionType::StaticCrossPromoCardButtonClicked, ICustomObject(ViewModel().id));
}

void StaticCrossPromoCardView::OnStartActive() {
    // Needed on each start, as OnStopActive has removed the sprite.
    ShowIcon();
    subscriptions += ViewModel().icon.ModelChanged.Subscribe(this, &StaticCrossPromoCardView::ShowIcon);
}

} // namespace screens::settings
