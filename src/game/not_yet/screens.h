// Stands in for the sound until it is built.
#pragma once

#include "game/sound/api/sound_manager.h"

namespace not_yet {

class Sound final : public sound::ISoundManager {
public:
    bool IsMusicEnabled() const override { return false; }
    bool IsSoundsEnabled() const override { return false; }
};

} // namespace not_yet
