#pragma once

#include <memory>

#include "game/sudoku/api/campaign.h"

namespace screens {

// What the scenario "Game" is opened with.
struct GameWindowScenarioModel {
    std::shared_ptr<sudoku::campaign::IGameFlowController> game_flow_controller;
    // Seconds on top of the limit, when the level starts anew.
    int additional_time = 0;
};

// The screen on which a level is played.
class IGameWindow {
public:
    virtual ~IGameWindow() = default;

    // Null while another screen is shown.
    virtual const sudoku::campaign::IGameFlowController* GameFlowController() const = 0;
};

} // namespace screens
