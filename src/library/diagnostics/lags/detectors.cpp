/*
 * Decides frame by frame whether a lag has occurred. A big spike is judged from one frame alone,
 * small spikes from a window counted in frames, and a low rate from a period that grows until
 * enough quick frames or the longest duration end it. The latter two collect frames between calls
 * and drop them after a report or a Reset, so frames must arrive in order.
 */
#include "library/diagnostics/lags/detectors.h"

#include "library/diagnostics/frame/config.h"

namespace diagnostics::lags {

using core::runtime::GetFormattedTime;
using engine::Clock;

std::optional<LagReportData> BigSpikeDetector::Handle(const FrameEventData& frame) {
    if (!config.Enable || frame.FrameTime < config.Parameters.LagThresholdTime) return std::nullopt;
    return LagReportData{config.Name, GetFormattedTime(Clock::UtcNow()), frame.Startup, {frame}};
}

bool SpikeDetector::HasChosenToSlowDown() {
    const int target = target_frame_rate ? target_frame_rate() : 0;
    return target < std::exchange(last_target_, target) && target >= 1;
}

std::optional<LagReportData> SpikeDetector::Handle(const FrameEventData& frame) {
    if (!config.Enable) return std::nullopt;
    // Asked before the return below, so that the target is remembered even in a frame without a
    // predecessor.
    const bool is_meant = HasChosenToSlowDown();
    const std::optional<FrameEventData> previous = std::exchange(previous_, frame);
    if (!previous) return std::nullopt;

    const SpikeLagsParameters& rule = config.Parameters;
    // A report waits until an old spike leaves the window. With a period of 120, a spike in frame
    // 100 goes in frame 221.
    const bool has_window_moved = std::erase_if(
        spikes_, [&](const FrameEventData& spike) { return frame.Frame - spike.Frame > rule.CheckPeriodCountFrames; });
    if (!is_meant &&
        frame.FrameTime >= previous->FrameTime * (1 + float(rule.PercentIncreaseTimeBetweenTwoFrames) / 100)) {
        if (!start_) start_ = {frame.Startup, Clock::UtcNow()};
        spikes_.push_back(frame);
    }
    // The check for empty is needed when the required count rounds down to 0. It also ensures that
    // start_ is set below, since the first spike sets it.
    if (!has_window_moved || spikes_.empty() || std::ssize(spikes_) < rule.CountFramesForReport()) return std::nullopt;

    const LagReportData lag{config.Name, GetFormattedTime(start_->time), start_->seconds, spikes_};
    Reset();
    return lag;
}

void SpikeDetector::Reset() {
    spikes_.clear();
    previous_.reset();
    start_.reset();
}

bool LowFpsDetector::IsMeantToReach(int rate) const {
    const int target = target_frame_rate ? target_frame_rate() : 0;
    return target < 1 || target >= rate || ExternalTestParameters::ignore_check_target_frame;
}

std::optional<LagReportData> LowFpsDetector::Handle(const FrameEventData& frame) {
    if (!config.Enable) return std::nullopt;
    const LowFpsLagsParameters& rule = config.Parameters;
    const int rate = std::max(1, rule.LagFrameRate);
    const bool is_slow = frame.FrameTime >= 1 / float(rate);
    if (!IsMeantToReach(rate)) {
        Reset();
    } else if (is_slow) {
        if (!lag_) lag_ = {frame, frame, Clock::UtcNow()};
        lag_->last = frame;
    }
    if (!lag_) return std::nullopt;

    const float seconds = frame.Startup - lag_->first.Startup;
    if (!is_slow && frame.Frame - lag_->last.Frame >= rule.CountFrameCanSkip) {
        if (seconds >= float(rule.MinPeriodInSeconds)) return Finish();
        Reset();
    } else if (lag_->first.Frame >= 2 && seconds >= float(rule.MaxPeriodInSeconds)) {
        // Reported while the lag may still go on; the next slow frame then begins a new one.
        return Finish();
    }
    return std::nullopt;
}

// Needs lag_ to be set, and empties it. The report holds just the first and the last slow frame,
// not those between.
LagReportData LowFpsDetector::Finish() {
    const Lag lag = *std::exchange(lag_, std::nullopt);
    return {config.Name, GetFormattedTime(lag.time), lag.first.Startup, {lag.first, lag.last}};
}

} // namespace diagnostics::lags
