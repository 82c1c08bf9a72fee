// The settings that say what counts as a lag. Servers send them too, so the names of the fields must not change.
#pragma once

#include <string>

namespace diagnostics::lags {

struct LagReportRestrictions {
    int WaitTimeBeforeSendReportInSeconds = 10;

    // Lets MonitorLagsModule::TellLimits see whether newly read limits differ from those it told
    // last.
    bool operator==(const LagReportRestrictions&) const = default;
    static void Describe(auto& type) {
        type.Field("WaitTimeBeforeSendReportInSeconds", &LagReportRestrictions::WaitTimeBeforeSendReportInSeconds);
    }
};

struct BigSpikeLagParameters {
    static constexpr const char* detector_name = "BigSpikeDetector";
    // A frame of exactly this length already counts.
    float LagThresholdTime = 1; // seconds

    static void Describe(auto& type) { type.Field("LagThresholdTime", &BigSpikeLagParameters::LagThresholdTime); }
};

struct SpikeLagsParameters {
    static constexpr const char* detector_name = "SmallSpikesDetector";
    // Relative to the frame before: with 50, a frame that follows one of 20 ms is a spike from 30
    // ms on.
    int PercentIncreaseTimeBetweenTwoFrames = 50;
    int CheckPeriodCountFrames = 120;
    int PercentCountFramesForReport = 16;

    // The product is taken in 64 bits so that large settings do not overflow an int. The division
    // rounds down: 120 * 16 / 100 gives 19.
    std::int64_t CountFramesForReport() const {
        return std::int64_t(CheckPeriodCountFrames) * PercentCountFramesForReport / 100;
    }
    static void Describe(auto& type) {
        type.Field("PercentIncreaseTimeBetweenTwoFrames", &SpikeLagsParameters::PercentIncreaseTimeBetweenTwoFrames);
        type.Field("CheckPeriodCountFrames", &SpikeLagsParameters::CheckPeriodCountFrames);
        type.Field("PercentCountFramesForReport", &SpikeLagsParameters::PercentCountFramesForReport);
    }
};

struct LowFpsLagsParameters {
    static constexpr const char* detector_name = "LowFpsDetector";
    // With 20, a frame is slow from 1 / 20 = 0.05 s on. LowFpsDetector treats values below 1 as 1.
    int LagFrameRate = 20;
    int MinPeriodInSeconds = 5;
    int MaxPeriodInSeconds = 10;
    // With 3 and the last slow frame being number 10, quick frames 11 and 12 are bridged and frame
    // 13 ends the lag.
    int CountFrameCanSkip = 3;

    static void Describe(auto& type) {
        type.Field("LagFrameRate", &LowFpsLagsParameters::LagFrameRate);
        type.Field("MinPeriodInSeconds", &LowFpsLagsParameters::MinPeriodInSeconds);
        type.Field("MaxPeriodInSeconds", &LowFpsLagsParameters::MaxPeriodInSeconds);
        type.Field("CountFrameCanSkip", &LowFpsLagsParameters::CountFrameCanSkip);
    }
};

// The settings of one detector. A new object holds the default values.
template <class TParameters>
struct LagsConfig {
    // MonitorLagsModule::Take puts the default back after reading, so a name that a server sends
    // has no effect.
    std::string Name = TParameters::detector_name;
    bool Enable = true;
    TParameters Parameters;
    // Replaces the 10 that LagReportRestrictions has by itself.
    LagReportRestrictions Limits{60};

    static void Describe(auto& type) {
        type.Field("Name", &LagsConfig::Name);
        type.Field("Enable", &LagsConfig::Enable);
        type.Field("Parameters", &LagsConfig::Parameters);
        type.Field("Limits", &LagsConfig::Limits);
    }
};
using BigSpikeConfig = LagsConfig<BigSpikeLagParameters>;
using SpikeConfig = LagsConfig<SpikeLagsParameters>;
using LowFpsConfig = LagsConfig<LowFpsLagsParameters>;

} // namespace diagnostics::lags
