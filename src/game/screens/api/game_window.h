#pragma once

#include "game/sudoku/api/campaign.h"

namespace screens {

// The screen on which a level is played.
class IGameWindow {
public:
    virtual ~IGameWindow() = default;

    // Null while another screen is shown.
    virtual const sudoku::campaign::IGameFlowController* GameFlowController() const = 0;
};

} // namespace screens
