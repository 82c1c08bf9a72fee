#pragma once

#include "library/diagnostics/center.h"
#include "library/diagnostics/lags/detectors.h"
#include "library/diagnostics/lags/frame_updater.h"
#include "library/diagnostics/lags/lag_files.h"

namespace diagnostics::lags {

// Calls the detectors with every frame. Lags are written to their files five seconds later, because writing at once
// would make the lag longer.
class LagsDetector {
public:
    LagsDetector(ModuleParameters& services, FrameUpdater& updater);

    void Add(IFrameHandler& handler) { handlers_.push_back(&handler); }
    void OnUpdate(const FrameEventData& frame);

    engine::Event<const LagReportData&> OnLagDetected;
    engine::Event<const SaveLagInfo&>& OnSaveLagInfo() { return files_.SaveEvent; }

private:
    void Active(bool is_active);
    void OnEndTimerToSave();
    void Save() { files_.SaveOnDevice(std::exchange(unwritten_, {})); }

    ModuleParameters& services_;
    std::vector<IFrameHandler*> handlers_;
    std::vector<LagReportData> unwritten_;
    LagsSaveToFile files_;
    core::runtime::TimerOnFrameLogic save_timer_{engine::TimeSpan::Seconds(5), [this] { OnEndTimerToSave(); }};
    engine::Subscriptions subscriptions_;
};

} // namespace diagnostics::lags
