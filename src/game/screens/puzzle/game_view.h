// The window "Game": everything around the board. The board itself is no part of the window, but lies in the world
// below it.
#pragma once

#include "game/screens/puzzle/boosters/panel.h"
#include "game/screens/puzzle/hud/hud.h"
#include "game/screens/puzzle/moments/moments.h"
#include "game/screens/puzzle/placement/placement.h"
#include "game/screens/puzzle/tray/tray.h"
#include "game/screens/puzzle/tutorial/tutorial_panel.h"

namespace screens::puzzle {

struct GameWindowViewModel {
    std::shared_ptr<LevelViewModel> tray;
    std::shared_ptr<GameWindowHudViewModel> hud;
    std::shared_ptr<GameWindowBoostersPanelViewModel> boosters_panel;
    std::shared_ptr<GameWindowTutorialPanelViewModel> tutorial_panel;
    std::shared_ptr<PlacementViewModel> placement;
    std::shared_ptr<LevelMomentsViewModel> moments;
    bool has_store = false;
};

class GameWindowView final : public BaseSpecificUiElementView<GameWindowViewModel> {
    using Self = GameWindowView;

public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("boosters_panel_view", &Self::boosters_panel_view_);
        type.Field("hud_view", &Self::hud_view_);
        type.Field("sudoku_grid_view", &Self::sudoku_grid_view_);
        type.Field("banner_container", &Self::banner_container_);
        type.Field("bottom_panel", &Self::bottom_panel_);
        type.Field("tutorial_panel_view", &Self::tutorial_panel_view_);
        type.Field("moments", &Self::moments_);
        type.Field("store_button", &Self::store_button_);
        type.Field("top_panel_collider", &Self::top_panel_collider_);
        type.Field("bottom_panel_collider", &Self::bottom_panel_collider_);
        type.Field("sudoku_screen_adaptation_component_view", &Self::sudoku_screen_adaptation_component_view_);
    }

private:
    void Bind(BindingsProvider& bindings) override;
    void OnButtonsSubscribe(ButtonsPool&) override;
    void OnStartActive() override;
    void MakeRoomForBanner();

    Ref<GameWindowBoostersPanelView> boosters_panel_view_;
    Ref<GameWindowHudView> hud_view_;
    Ref<SudokuTrayView> sudoku_grid_view_;
    Ref<engine::ui::RectTransform> banner_container_, bottom_panel_;
    Ref<GameWindowTutorialPanelView> tutorial_panel_view_;
    Ref<LevelMomentsView> moments_;
    Ref<Button> store_button_;
    Ref<GameWindowTopPanelColliderView> top_panel_collider_, bottom_panel_collider_;
    Ref<SudokuScreenAdaptationComponentView> sudoku_screen_adaptation_component_view_;
};

} // namespace screens::puzzle
