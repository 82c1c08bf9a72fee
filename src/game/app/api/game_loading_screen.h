#pragma once

#include "engine/waiting/task.h"

namespace app::game_loading_screen {

// An animated cover for long waits in the middle of the game. The back button does nothing while it is there.
class IGameLoadingScreenModuleFacade {
public:
    virtual ~IGameLoadingScreenModuleFacade() = default;

    // Loads the window of the cover. Showing and hiding fail without it.
    virtual engine::Task<> Initialize() = 0;
    // Both end with the animation, or at once when the cover is shown (or hidden) already or on its way there.
    virtual engine::Task<> ShowLoadingScreen() = 0;
    virtual engine::Task<> HideLoadingScreen() = 0;
    virtual bool IsVisible() const = 0;
};

} // namespace app::game_loading_screen
