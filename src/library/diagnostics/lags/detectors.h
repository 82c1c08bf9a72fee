// Three ways in which a game stutters. Each detector sees every frame, and allocates only when it has found something.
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

// One very long frame.
class BigSpikeDetector final : public IFrameHandler {
public:
    BigSpikeConfig config;
    std::optional<LagReportData> Handle(const FrameEventData& frame) override;
};

// Many frames in a short while, each much longer than the one before it.
class SpikeDetector final : public IFrameHandler {
public:
    SpikeDetector() { spikes_.reserve(std::size_t(config.Parameters.CheckPeriodCountFrames) + 1); }

    SpikeConfig config;
    // The frame in which the game chooses to go slower is no spike. Below 1, or without a function: it never does.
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

// Seconds of slow frames.
class LowFpsDetector final : public IFrameHandler {
public:
    LowFpsConfig config;
    // A game that is meant to run slowly does not lag. Below 1, or without a function: as fast as the device likes.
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
