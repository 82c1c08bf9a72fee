#pragma once

#include <memory>

#include "game/sudoku/api/campaign.h"

namespace screens {

// The model for opening the scenario "Game".
struct GameWindowScenarioModel {
    std::shared_ptr<sudoku::campaign::IGameFlowController> game_flow_controller;
    // Seconds that are added to the level's time limit. Ignored when a saved level is continued.
    int additional_time = 0;
};

// The screen on which a level is played.
class IGameWindow {
public:
    virtual ~IGameWindow() = default;

    // The level that is being played. Null while another screen is shown.
    virtual const sudoku::campaign::IGameFlowController* GameFlowController() const = 0;
};

} // namespace screens
