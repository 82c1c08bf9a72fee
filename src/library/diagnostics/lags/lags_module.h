// Measures lags while three things hold: the game has asked for it, the configuration allows it, and the game has the
// focus.
#pragma once

#include "library/diagnostics/builder.h"
#include "library/diagnostics/lags/lags_detector.h"

namespace diagnostics::lags {

class MonitorLagsModule final : public IParametersUpdate {
public:
    MonitorLagsModule(ModuleParameters& services, std::function<int()> target_frame_rate);
    ~MonitorLagsModule() override;

    void SetActiveDetect(bool is_wanted);
    bool ModuleEnabled() const { return is_enabled_; }
    bool IsMeasuring() const;
    // Makes the folder when it is missing. Empty when that fails.
    Path LagsDirectory() const { return services_.session_manager.Directory(lags_directory); }

    engine::Event<const LagReportData&> OnLagDetected;
    // --- for the reports ---
    engine::Event<const SaveLagInfo&>& OnSaveLagInfo() { return detector_.OnSaveLagInfo(); }
    // How often lags of a detector may be reported. Raised when that is first known, and when it changes.
    engine::Event<const std::string&, const LagReportRestrictions&> LimitsChanged;

    void Init();
    void OnUpdateParameters(const Parameters& parameters) override;

private:
    void UpdateMeasuring();
    template <class Config>
    void Take(const Parameters& parameters, std::string_view key, Config& config);
    void TellLimits(const std::string& detector, const LagReportRestrictions& limits);

    ModuleParameters& services_;
    BigSpikeDetector big_spikes_;
    SpikeDetector small_spikes_;
    LowFpsDetector low_rate_;
    engine::Ref<FrameUpdater> updater_;
    LagsDetector detector_;
    std::map<std::string, LagReportRestrictions> told_limits_;
    bool is_enabled_ = true, is_wanted_ = false;
    engine::Subscriptions subscriptions_;
};

class MonitorLagsBuilder final : public BuilderNode {
public:
    MonitorLagsBuilder() : BuilderNode(Order::MonitorLags) {}
    void SetTargetFrameRate(std::function<int()> rate) { target_frame_rate_ = std::move(rate); }

private:
    void OnBuild() override;
    void OnCrossBuild() override;

    std::function<int()> target_frame_rate_;
};

} // namespace diagnostics::lags
