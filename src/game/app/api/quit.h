#pragma once

#include "engine/base/event.h"

namespace app::quit {

// The player's own wish to leave the game.
class IApplicationQuitManager {
public:
    virtual ~IApplicationQuitManager() = default;

    // Raised before the program ends. What its listeners change is still saved.
    engine::Event<> ApplicationQuit;
    // Ends the program with this frame.
    virtual void Quit() = 0;
};

} // namespace app::quit
