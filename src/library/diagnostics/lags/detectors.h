// Detectors for three kinds of lag. Each is called with every frame, and allocates memory only when it finds a lag.
#pragma once

#include "engine/base/time.h"
#include "library/diagnostics/lags/configs.h"
#include "library/diagnostics/lags/lag.h"

namespace diagnostics::lags {

class IFrameHandler {
public:
    virtual ~IFrameHandler() = default;
    virtual std::optional<LagReportData> Handle(const FrameEventData& frame) = 0;
    virtual void Reset() {}
};

// Finds single frames that are very long.
class BigSpikeDetector final : public IFrameHandler {
public:
    BigSpikeConfig config;
    std::optional<LagReportData> Handle(const FrameEventData& frame) override;
};

// Finds short periods in which many frames take much longer than the frame before them.
class SpikeDetector final : public IFrameHandler {
public:
    SpikeDetector() { spikes_.reserve(std::size_t(config.Parameters.CheckPeriodCountFrames) + 1); }

    SpikeConfig config;
    // The frame rate that the game intends. A frame in which it is lowered is no spike. May be empty or answer 0 when
    // the game intends none.
    std::function<int()> target_frame_rate;
    std::optional<LagReportData> Handle(const FrameEventData& frame) override;
    void Reset() override;

private:
    struct Start {
        float seconds;
        engine::DateTime time;
    };
    bool HasChosenToSlowDown();

    int last_target_ = 0;
    std::vector<FrameEventData> spikes_;
    std::optional<FrameEventData> previous_;
    std::optional<Start> start_;
};

// Finds periods of several seconds in which the frame rate is low.
class LowFpsDetector final : public IFrameHandler {
public:
    LowFpsConfig config;
    // The frame rate that the game intends. While that is low itself, there is no lag. May be empty or answer 0 when
    // the game intends none.
    std::function<int()> target_frame_rate;

    std::optional<LagReportData> Handle(const FrameEventData& frame) override;
    void Reset() override { lag_.reset(); }

private:
    struct Lag {
        FrameEventData first, last;
        engine::DateTime time;
    };
    bool IsMeantToReach(int rate) const;
    LagReportData Finish();

    std::optional<Lag> lag_;
};

} // namespace diagnostics::lags
