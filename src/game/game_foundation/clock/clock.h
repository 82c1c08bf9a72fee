// The game's time, which every timed feature asks instead of the device.
#pragma once

#include "engine/base/time.h"

namespace game_foundation::clock {

class ITimeProvider {
public:
    virtual ~ITimeProvider() = default;

    virtual engine::DateTime GetUtcNowDateTime() const = 0;
    // The local time, as the player's clock on the wall shows it.
    virtual engine::DateTime GetNowDateTime() const = 0;

    // By how many seconds the debug menu has moved the game's clock. It lasts until the program ends.
    virtual std::int64_t DebugSecondsValue() const = 0;
    virtual void AddFakeSeconds(std::int64_t seconds) = 0;
    virtual void ResetFakeSeconds() = 0;
};

} // namespace game_foundation::clock
