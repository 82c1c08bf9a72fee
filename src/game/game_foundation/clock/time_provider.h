/*
 * Adds one offset in seconds to both the UTC and the local engine clock, so the two readings shift
 * together. The offset starts at zero and is kept only in this object.
 */
#pragma once

#include "engine/base/numbers.h"
#include "game/game_foundation/clock/clock.h"

namespace game_foundation::clock {

class TimeProvider final : public ITimeProvider {
public:
    engine::DateTime GetUtcNowDateTime() const override { return engine::Clock::UtcNow() + Offset(); }
    engine::DateTime GetNowDateTime() const override { return engine::Clock::LocalNow() + Offset(); }

    std::int64_t DebugSecondsValue() const override { return fake_seconds_; }
    // Calls add up: 3600 and then -600 leave the clock 3000 seconds ahead.
    void AddFakeSeconds(std::int64_t seconds) override { fake_seconds_ = engine::SaturatedSum(fake_seconds_, seconds); }
    void ResetFakeSeconds() override { fake_seconds_ = 0; }

private:
    engine::TimeSpan Offset() const { return engine::TimeSpan::Seconds(double(fake_seconds_)); }

    std::int64_t fake_seconds_ = 0;
};

} // namespace game_foundation::clock
