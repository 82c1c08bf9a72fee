// Lags as they are found, written and told.
#pragma once

#include "library/diagnostics/frame/paths.h"

namespace diagnostics::lags {

// The folder inside a session's, and the file in it that holds the lags of all detectors.
inline constexpr const char* lags_directory = "Lags";
inline constexpr const char* all_lags = "AllLags";

struct FrameEventData {
    // Seconds since the start, and since the frame before.
    float Startup = 0, FrameTime = 0;
    int Frame = 0;

    std::string ToString() const;
    static void Describe(auto& type) {
        type.Field("Startup", &FrameEventData::Startup);
        type.Field("FrameTime", &FrameEventData::FrameTime);
        type.Field("Frame", &FrameEventData::Frame);
    }
};

struct LagReportData {
    std::string LagDetectorName, StartDateTime;
    float StartupTime = 0;
    std::vector<FrameEventData> Events;

    static void Describe(auto& type) {
        type.Field("LagDetectorName", &LagReportData::LagDetectorName);
        type.Field("StartDateTime", &LagReportData::StartDateTime);
        type.Field("StartupTime", &LagReportData::StartupTime);
        type.Field("Events", &LagReportData::Events);
    }
};

// The file of a detector has grown.
struct SaveLagInfo {
    std::string type;
    Path file_path;
};

} // namespace diagnostics::lags
