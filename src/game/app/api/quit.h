#pragma once

#include "engine/base/event.h"

namespace app::quit {

// The player's own wish to leave the game.
class IApplicationQuitManager {
public:
    virtual ~IApplicationQuitManager() = default;

    // What listeners change is still saved.
    engine::Event<> ApplicationQuit;
    // The program ends with this frame.
    virtual void Quit() = 0;
};

} // namespace app::quit
