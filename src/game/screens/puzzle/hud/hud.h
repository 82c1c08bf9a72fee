// The top of the puzzle screen: the level's title and time, the switch for coloured cells, coins and gems.
#pragma once

#include "engine/texts/localized_text.h"
#include "game/screens/puzzle/hud/timer.h"
#include "game/window_layer/hud/currency_panel.h"

namespace screens::puzzle {

class GameWindowHudColoredCellsButtonView final : public BaseSpecificUiElementView<LevelViewModel> {
public:
    void Bind(BindingsProvider& bindings) override;

    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("content_colored", &GameWindowHudColoredCellsButtonView::content_colored_);
        type.Field("content_monochrome", &GameWindowHudColoredCellsButtonView::content_monochrome_);
    }

private:
    Ref<SceneObject> content_colored_, content_monochrome_;
};

struct GameWindowHudViewModel final : IViewModelMarkup {
    std::shared_ptr<hud::HudPanelViewModel> currencies;
    std::shared_ptr<LevelViewModel> colored_cells_button;
    std::shared_ptr<GameWindowTimerViewModel> timer;
    // As the player sees it: the first level is 1. None for the daily puzzle.
    std::optional<int> level_number;
};

class GameWindowHudView final : public BaseSpecificUiElementView<GameWindowHudViewModel> {
public:
    void Bind(BindingsProvider& bindings) override;

    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("button_colored_cells", &GameWindowHudView::button_colored_cells_);
        type.Field("timer_view", &GameWindowHudView::timer_view_);
        type.Field("hud_view", &GameWindowHudView::hud_view_);
        type.Field("title", &GameWindowHudView::title_);
    }

private:
    void OnStartActive() override;

    Ref<GameWindowHudColoredCellsButtonView> button_colored_cells_;
    Ref<GameWindowTimerView> timer_view_;
    Ref<hud::HudPanelView> hud_view_;
    Ref<engine::texts::LocalizedText> title_;
};

} // namespace screens::puzzle
