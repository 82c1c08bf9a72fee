/*
 * Raises a report for a saved lag file, with a pause per detector between reports. OnSaveLagInfo
 * stores the file in `pending_` and calls CheckForSendReport, which sends it or leaves it there;
 * the CoolDown calls the same check when its pause ends, so a waiting file can go out then.
 * SetLimitReports has to come first for a detector, since it makes the CoolDown that the others
 * look up.
 */
#include "library/diagnostics/reports/sources/lag_reports.h"

#include <fmt/format.h>

#include "engine/device/device.h"
#include "library/core/io/common_io.h"

namespace diagnostics::reports {

using core::runtime::TimeInfo;
using engine::TimeSpan;

// The pause after a report: at least 10 seconds, then 30, then 60 for good.
class LagsReportProvider::CoolDown {
public:
    // `on_end_` has to stay declared before `timer_`, which is built from it.
    CoolDown(lags::LagReportRestrictions restrictions, std::function<void()> on_end)
        : restrictions_(restrictions), on_end_(std::move(on_end)), timer_({}, on_end_) {}

    bool IsRunning() const { return timer_.IsProcess(); }
    void Start() {
        // The delay is taken before the step moves on. Over the first three starts `step_` goes 0,
        // 1, 2, 2 and `index_` goes 0, 1, 2, 0.
        RunFor(Delay());
        index_ = (index_ + 1) % steps;
        step_ = std::min(step_ + 1, steps - 1);
    }
    void SetRestrictions(lags::LagReportRestrictions restrictions) {
        if (std::exchange(restrictions_, restrictions) == restrictions) return;
        step_ = index_;
        if (!IsRunning()) return;
        timer_.Stop();
        const TimeSpan interval = (TimeInfo::RealtimeStartup() - started_) + (Delay() - timer_.Interval());
        if (interval < TimeSpan::Milliseconds(1))
            on_end_();
        else
            RunFor(interval);
    }

private:
    static constexpr int steps = 3;
    static constexpr int least_seconds[steps] = {10, 30, 60};

    TimeSpan Delay() const {
        // The configured wait can only lengthen a pause: 45 gives pauses of 45, 45 and 60 seconds.
        return TimeSpan::Seconds(std::max(least_seconds[step_], restrictions_.WaitTimeBeforeSendReportInSeconds));
    }
    void RunFor(TimeSpan interval) {
        timer_.SetInterval(interval);
        started_ = TimeInfo::RealtimeStartup();
        timer_.Start();
    }

    lags::LagReportRestrictions restrictions_;
    const std::function<void()> on_end_;
    core::runtime::TimerOnFrameLogic timer_;
    TimeSpan started_;
    // `step_` stays at the last delay once it gets there. `index_` starts over after it, and becomes the new `step_`
    // when the restrictions change.
    int step_ = 0, index_ = 0;
};

LagsReportProvider::LagsReportProvider(ModuleParameters& services, std::string app_number)
    : services_(services), app_number_(std::move(app_number)) {}
// Defined here because the header only declares CoolDown, and destroying the `unique_ptr`s needs
// the whole type.
LagsReportProvider::~LagsReportProvider() = default;

void LagsReportProvider::SetLimitReports(const std::string& detector, const lags::LagReportRestrictions& restrictions) {
    if (detector.empty()) return;
    // For a new detector `operator[]` adds a null entry, which the other branch fills through the
    // reference.
    if (auto& cool_down = cool_downs_[detector])
        cool_down->SetRestrictions(restrictions);
    else
        cool_down = std::make_unique<CoolDown>(restrictions, [this, detector] { CheckForSendReport(detector); });
}

void LagsReportProvider::OnSaveLagInfo(const std::string& detector, const Path& file) {
    const auto error = [this] { return core::logging::IsError(&services_.logger, this, "OnSaveLagInfo"); };
    if (detector.empty()) return error().Log("Type is empty or null");
    // Without this check, `at` in CheckForSendReport would throw for a detector with no limits.
    if (!cool_downs_.contains(detector)) return error().Log(detector + " not exist limits");
    pending_[detector] = file;
    CheckForSendReport(detector);
}

void LagsReportProvider::CheckForSendReport(const std::string& detector) {
    constexpr std::int64_t size_of_nothing = 10;
    CoolDown& cool_down = *cool_downs_.at(detector);
    const auto pending = pending_.find(detector);
    // A file of 10 bytes or less counts as empty. It stays in `pending_` and starts no pause, so
    // the next call looks at it again.
    if (pending == pending_.end() || cool_down.IsRunning() ||
        core::io::CommonIO::FileSize(pending->second) <= size_of_nothing)
        return;
    // The file is taken out and the pause started before the event is raised, so a handler that
    // saves another lag finds the pause running instead of sending a second report.
    const Path file = pending_.extract(pending).mapped();
    cool_down.Start();

    SessionManager& session = services_.session_manager;
    const ReasonInfo info{.session = session.ModuleSession(), .unique_hash = true, .type = Type()};
    // The server groups reports by their stack. This text makes one group for each detector and build.
    const ReasonData data{
        .type = detector,
        .message = "Framerate leaks: " + detector,
        .stacktrace = fmt::format("{}::{}::{}", detector, engine::device::application_version, app_number_)};
    GenerateEvent.Raise({Reason::Build(info, data, session.SessionDirectory()), {ReportInfo::Create(detector, file)}});
}

} // namespace diagnostics::reports
