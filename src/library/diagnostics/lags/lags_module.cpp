/*
 * Connects the object that measures frames to the three detectors, and switches it on and off as
 * the state of the game and the settings change. New settings replace those of the detectors while
 * they run, and changed limits are passed on by an event. The builder first makes the module, then
 * connects it to the configuration and the reports and registers Init with the runner.
 */
#include "library/diagnostics/lags/lags_module.h"

#include "engine/scene/world.h"
#include "library/diagnostics/reports/reports_module.h"

namespace diagnostics::lags {

static FrameUpdater& NewUpdater(engine::scene::World& world) {
    auto& object = world.New("DiagnosticCenter_FrameUpdater");
    object.KeepAcrossScenes();
    return object.Add<FrameUpdater>();
}

MonitorLagsModule::MonitorLagsModule(ModuleParameters& services, std::function<int()> target_frame_rate)
    : services_(services),
      updater_(NewUpdater(services.app_helper.Helper().GetWorld())),
      detector_(services, *updater_) {
    small_spikes_.target_frame_rate = target_frame_rate;
    low_rate_.target_frame_rate = std::move(target_frame_rate);
}

MonitorLagsModule::~MonitorLagsModule() {
    // The object belongs to the world and was made to outlast scenes, so it would stay behind
    // without this.
    if (updater_) updater_->GetObject().Destroy();
}

void MonitorLagsModule::Init() {
    detector_.Add(big_spikes_);
    detector_.Add(small_spikes_);
    detector_.Add(low_rate_);
    subscriptions_ += detector_.OnLagDetected.Subscribe([this](const auto& lag) { OnLagDetected.RaiseSafely(lag); });
    subscriptions_ += services_.app_helper.Helper().ChangeState.Subscribe([this](auto) { UpdateMeasuring(); });
    UpdateMeasuring();
    TellLimits(big_spikes_.config.Name, big_spikes_.config.Limits);
    TellLimits(small_spikes_.config.Name, small_spikes_.config.Limits);
    TellLimits(low_rate_.config.Name, low_rate_.config.Limits);
}

void MonitorLagsModule::SetActiveDetect(bool is_wanted) {
    is_wanted_ = is_wanted;
    UpdateMeasuring();
}

bool MonitorLagsModule::IsMeasuring() const { return updater_ && updater_->GetObject().IsActive(); }

// Nothing polls the conditions, so this must be called after a change to any of them.
void MonitorLagsModule::UpdateMeasuring() {
    if (!updater_) return;
    const auto& helper = services_.app_helper.Helper();
    updater_->SetActive(is_enabled_ && is_wanted_ && helper.FocusState() && !helper.PauseState());
}

// Leaves config as it is when the key is missing, holds no dictionary or cannot be read.
template <class Config>
void MonitorLagsModule::Take(const Parameters& parameters, std::string_view key, Config& config) {
    const engine::Value value = parameters.Get(key);
    const auto read = value.IsDictionary() ? Converter::FromJson<Config>(engine::WriteJson(value)) : std::nullopt;
    if (!read) return;
    config = *read;
    // The name is also the key of told_limits_ and of the detector's lag file, so it must stay the
    // same whatever was sent.
    config.Name = Config().Name;
    TellLimits(config.Name, config.Limits);
}

void MonitorLagsModule::OnUpdateParameters(const Parameters& parameters) {
    is_enabled_ = parameters.Get<bool>("isMonitorLagsEnable", is_enabled_);
    UpdateMeasuring();
    Take(parameters, "bigSpikeConfig", big_spikes_.config);
    Take(parameters, "smallSpikeConfig", small_spikes_.config);
    Take(parameters, "lowFpsConfig", low_rate_.config);
}

void MonitorLagsModule::TellLimits(const std::string& detector, const LagReportRestrictions& limits) {
    const auto [told, is_first] = told_limits_.try_emplace(detector, limits);
    // The exchange stores the new limits and yields the old ones. If Init has told 60 seconds,
    // reading 60 again raises nothing, while 30 raises the event once.
    if (is_first || std::exchange(told->second, limits) != limits) LimitsChanged.Raise(detector, limits);
}

void MonitorLagsBuilder::OnBuild() {
    Center().MonitorLags = std::make_shared<MonitorLagsModule>(Center().Services(), std::move(target_frame_rate_));
}

void MonitorLagsBuilder::OnCrossBuild() {
    MonitorLagsModule& module = *Center().MonitorLags;
    Center().Configuration().Updater().Registry(module);
    // Done before Init is registered, because Init raises the first limits and a later listener
    // would miss them.
    if (Center().Reports) Center().Reports->Follow(module);
    Center().Services().runner.Register(&module, [&module] { module.Init(); });
}

} // namespace diagnostics::lags
