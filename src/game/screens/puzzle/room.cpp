#include "game/screens/puzzle/room.h"

#include "engine/base/container.h"
#include "game/screens/puzzle/game_scenario.h"
#include "game/screens/puzzle/tutorial/overlap_view.h"
#include "game/screens/puzzle/view_models.h"

namespace screens::puzzle {

void RegisterTypes(engine::TypeList& types) {
    types.Add<GameWindowView, GameWindowHudView, GameWindowHudColoredCellsButtonView, GameWindowTimerView>();
    types.Add<SudokuTrayView, SudokuTraySpecificView, SudokuTrayNumberButtonView, SudokuTrayDraftButtonView>();
    types.Add<GameWindowBoostersPanelView, GameWindowBoosterView, CellCheckBoosterView, MagicEyeBoosterView,
              BoosterStuckBubbleView, BoosterLockedBubbleView>();
    types.Add<GameWindowTopPanelColliderView, SudokuScreenAdaptationComponentView>();
    types.Add<GameWindowTutorialPanelView, GameWindowTutorialCellView, TutorialOverlapWindowView, LevelMomentsView>();
}

void RegisterServices(engine::Container& services) {
    services.Add<GameWindowTutorialPanel>().As<IGameWindowTutorialPanel>();
    services.Add<GameWindowViewModels>();
    services.Add<BoosterTill>();
    services.Add<LevelAds>();
    services.Add<LevelExits>();
    services.Add<GameWindowScenario>().As<ui_framework::navigation::BaseScenario>().As<IGameWindow>();
}

} // namespace screens::puzzle
