// What conditions may ask about the campaign and the way of playing.
#pragma once

#include "game/screens/api/game_window.h"
#include "game/sudoku/api/module.h"

namespace sudoku {

// Counted from 1, as players see them.
inline int CampaignCurrentLevelNumberDynamicProperty(campaign::ICampaignGameModeFacade& campaign) {
    return campaign.MaxLevelIndex() + 1;
}
// -1 while no level of the campaign is on the screen.
inline int CampaignOpenedLevelNumberDynamicProperty(screens::IGameWindow& window) {
    const campaign::IGameFlowController* const flow = window.GameFlowController();
    return flow && flow->GameModeType() == campaign::GameModeType::Campaign ? flow->LevelIndex() + 1 : -1;
}

inline bool IsNumberFirstDynamicProperty(ISudokuModuleFacade& module) { return module.EnterNumbersFirst().Value(); }

} // namespace sudoku
