#include "game/screens/puzzle/game_view.h"

#include "game/window_layer/api/action_type.h"

namespace screens::puzzle {

void GameWindowView::Bind(BindingsProvider& bindings) {
    const GameWindowViewModel& model = ViewModel();
    // Subscribed before the colliders are bound: they follow the panel that the banner moves.
    subscriptions += model.placement->banner_is_visible->ModelChanged.Subscribe(this, &Self::MakeRoomForBanner);
    bindings.BindInstance(boosters_panel_view_).ToModel(model.boosters_panel);
    bindings.BindInstance(hud_view_).ToModel(model.hud);
    bindings.BindInstance(sudoku_grid_view_).ToModel(model.tray);
    bindings.BindInstance(tutorial_panel_view_).ToModel(model.tutorial_panel);
    // Bound before the colliders, too: they follow the camera, which this view sizes.
    bindings.BindInstance(sudoku_screen_adaptation_component_view_).ToModel(model.placement);
    bindings.BindInstance(top_panel_collider_).ToModel(model.placement);
    bindings.BindInstance(bottom_panel_collider_).ToModel(model.placement);
    bindings.BindInstance(moments_).ToModel(model.moments);
    bindings.BindInstance(store_button_).ToState(model.has_store);
}

void GameWindowView::OnButtonsSubscribe(ButtonsPool&) {
    SendOnClick(store_button_, UiElementActionType::HudAddCurrencyClicked,
                ICustomObject(game_foundation::user_data::UserProfileItemType::Coins));
}

void GameWindowView::OnStartActive() { MakeRoomForBanner(); }

void GameWindowView::MakeRoomForBanner() {
    const bool is_visible = ViewModel().placement->banner_is_visible->Value();
    banner_container_->GetObject().SetActive(is_visible);
    bottom_panel_->SetAnchoredPosition({0, is_visible ? banner_container_->Size().y : 0});
}

} // namespace screens::puzzle
