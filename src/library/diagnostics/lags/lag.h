// The records of a lag: how a detector finds it, how it is written to a file, and what the reports are told.
#pragma once

#include "library/diagnostics/frame/paths.h"

namespace diagnostics::lags {

// The folder below that of a session, and the file in it that holds the lags of all detectors.
inline constexpr const char* lags_directory = "Lags";
inline constexpr const char* all_lags = "AllLags";

struct FrameEventData {
    // The seconds from the start of the program to this frame, and from the frame before it.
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

// Tells that lags were added to the file of a detector.
struct SaveLagInfo {
    std::string type;
    Path file_path;
};

} // namespace diagnostics::lags
