/*
 * Passes frames to the detectors, raises the lags they find at once and keeps them for a later
 * write. That write comes from the timer or from a request to save, whichever is first, and takes
 * the list away so that no lag is written twice.
 */
#include "library/diagnostics/lags/lags_detector.h"

namespace diagnostics::lags {

LagsDetector::LagsDetector(ModuleParameters& services, FrameUpdater& updater)
    : services_(services), files_(services.session_manager) {
    subscriptions_ += services.save_control.NeedSaveEvent.Subscribe(this, &LagsDetector::Save);
    subscriptions_ += updater.OnUpdate.Subscribe(this, &LagsDetector::OnUpdate);
    subscriptions_ += updater.OnActive.Subscribe(this, &LagsDetector::Active);
}

void LagsDetector::Active(bool is_active) {
    if (!is_active) return;
    // Frames from before a pause must not be compared with those after it.
    for (IFrameHandler* const handler : handlers_) handler->Reset();
}

void LagsDetector::OnUpdate(const FrameEventData& frame) {
    for (IFrameHandler* const handler : handlers_) {
        const std::optional<LagReportData> lag = handler->Handle(frame);
        if (!lag || lag->Events.empty()) continue;
        if (lag->LagDetectorName.empty()) {
            core::logging::IsError(&services_.logger, this, "OnUpdate").Log("Some lag is not have name");
            continue;
        }
        unwritten_.push_back(*lag);
        save_timer_.Start();
        OnLagDetected.Raise(*lag);
    }
}

// While saving is not allowed, the lags stay in memory and the timer runs again.
void LagsDetector::OnEndTimerToSave() { services_.save_control.CanSave() ? Save() : save_timer_.Start(); }

} // namespace diagnostics::lags
