#include "game/screens/puzzle/level_exits.h"

#include "game/screens/api/game_window.h"
#include "game/screens/api/main_menu.h"
#include "game/screens/api/start_game.h"

namespace screens::puzzle {

using sudoku::campaign::GameModeType;
using window_layer::ScenarioType;

Exit LevelExits::AfterGivingUp() const {
    if (start_flow_.IsMainMenuUnlocked()) return {ScenarioType::MainMenu, MainMenuWindowScenarioModel{}};
    return {ScenarioType::StartGame, StartGameWindowScenarioModel{}};
}

Exit LevelExits::After(const sudoku::campaign::IGameFlowController& flow, NextLevel next) const {
    const int index = flow.LevelIndex() + (next == NextLevel::Yes);
    if (index >= int(campaign_.Levels().size())) return AfterGivingUp();
    if (start_flow_.IsMainMenuUnlocked() || flow.GameModeType() != GameModeType::Campaign)
        return {ScenarioType::MainMenu, MainMenuWindowScenarioModel{.play_next_level = next == NextLevel::Yes}};
    return {ScenarioType::Game, GameWindowScenarioModel{flows_.CreateGameFlowController(
                                    GameModeType::Campaign, campaign_.Levels()[index].id, index)}};
}

} // namespace screens::puzzle
