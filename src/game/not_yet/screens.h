// Stand in for the windows and the sound until they are built.
#pragma once

#include "game/screens/api/game_window.h"
#include "game/sound/api/sound_manager.h"

namespace not_yet {

class GameWindow final : public screens::IGameWindow {
public:
    const sudoku::campaign::IGameFlowController* GameFlowController() const override { return nullptr; }
};

class Sound final : public sound::ISoundManager {
public:
    bool IsMusicEnabled() const override { return false; }
    bool IsSoundsEnabled() const override { return false; }
};

} // namespace not_yet
