#pragma once

#include "engine/waiting/task.h"

namespace app::game_loading_screen {

// An animated cover for long waits in the middle of the game. The back button does nothing while it is there.
class IGameLoadingScreenModuleFacade {
public:
    virtual ~IGameLoadingScreenModuleFacade() = default;

    // Loads its window. The other two fail without.
    virtual engine::Task<> Initialize() = 0;
    // Each ends with its animation, or at once when it is going that way already.
    virtual engine::Task<> ShowLoadingScreen() = 0;
    virtual engine::Task<> HideLoadingScreen() = 0;
    virtual bool IsVisible() const = 0;
};

} // namespace app::game_loading_screen
