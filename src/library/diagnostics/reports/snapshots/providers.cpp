/*
 * Fills the snapshots of the game, the device and the custom keys, and rewrites their files as the
 * run goes on. Each provider registers with the app helper's updater, whose interval
 * AppStateBuilder sets, and writes through the base class, which also points the snapshot at its
 * file. The game and the custom keys wait for the runner before their first scheduled write, while
 * the device is written at an update or when a report asks for it.
 */
#include "library/diagnostics/reports/snapshots/providers.h"

#include "library/diagnostics/reports/reports_module.h"
#include "library/diagnostics/reports/snapshots/app_state_module.h"

namespace diagnostics::reports {

using core::runtime::TypeAppState;

// --- the game ---

AppInfoProvider::AppInfoProvider(ModuleParameters& services)
    : SnapshotProvider(services), info_(std::make_shared<AppInfo>(services.module.Reports->Parameters().app_number)) {
    services.runner.Register(this, [this] { Run(); });
}

// Reads the sessions, the address and the ids once; later writes repeat them. From here on, Save
// runs at updates and at state changes.
void AppInfoProvider::Run() {
    DiagnosticCenterModule& center = services_.module;
    auto& helper = services_.app_helper.Helper();
    info_->is_empty_info = false;
    info_->game_session = center.Sessions().AppSession();
    info_->module_session = center.Sessions().ModuleSession();
    info_->start_app_session = center.Sessions().StartAppSession();
    info_->module_debug_mode = center.Parameters().is_debug_mode;
    info_->server = center.Reports->Parameters().UploadUrl();
    info_->user_device_id = center.AppStates->parameters.DeviceId();
    info_->fb_id = center.AppStates->parameters.FacebookId();
    info_->module_init = StateText(true);
    info_->focus_app = StateText(helper.FocusState());
    state_changes_ = helper.ChangeState.Subscribe(this, &AppInfoProvider::OnChangeState);
    services_.app_helper.Updater().Register(this, [this] { Save(); });
    Save();
}

// Replaces only the text of the state that changed, so the others keep the time and frame of their
// own last change.
void AppInfoProvider::OnChangeState(TypeAppState kind) {
    const auto& helper = services_.app_helper.Helper();
    switch (kind) {
        case TypeAppState::Focus:
            info_->focus_app = StateText(helper.FocusState());
            break;
        case TypeAppState::Pause:
            info_->pause_app = StateText(helper.PauseState());
            break;
        case TypeAppState::Quit:
            info_->quit_app = StateText(helper.QuitState());
            break;
    }
    // Saved at once, since a paused or quitting app may be ended before the next update.
    Save();
}

std::string AppInfoProvider::StateText(bool state) const {
    StateInfo<bool> record;
    record.Set(state, services_.app_helper.TimeStartupApp(), services_.app_helper.Frame());
    return record.ToString();
}

void AppInfoProvider::Save() {
    info_->cur_frame = services_.app_helper.Frame();
    info_->timescale = services_.app_helper.TimeScale();
    info_->time_startup = SecondsText(services_.app_helper.TimeStartupApp());
    Write(*info_);
}

// --- the device ---

DeviceInfoProvider::DeviceInfoProvider(ModuleParameters& services) : SnapshotProvider(services) {
    services.app_helper.Updater().Register(this, [this] { GetReportInfo(); });
}

std::shared_ptr<const ReportInfo> DeviceInfoProvider::GetReportInfo() {
    // Battery and network change during a run, so the values are read anew each time. The updater
    // uses this call only for its write.
    const auto info = std::make_shared<DeviceInfo>(DeviceInfo::OfThisDevice(services_.app_helper.Frame()));
    Write(*info);
    return info;
}

// --- custom keys ---

CustomKeysProvider::CustomKeysProvider(ModuleParameters& services) : SnapshotProvider(services) {
    services.runner.Register(this, [this] {
        services_.app_helper.Updater().Register(this, [this] { GetLastInfo(); });
        GetLastInfo();
    });
}

void CustomKeysProvider::Set(const std::string& key, const engine::Value& value) {
    if (!is_active_ || key.empty()) return;
    std::string text;
    try {
        text = core::runtime::ToText(value);
    } catch (...) {
        // The key is still stored after a failure, with an empty text.
        core::logging::StaticLogger::LogException(this, "Set", std::current_exception());
    }
    keys_[key] = std::move(text);
    // A null `written_` makes the next GetLastInfo build and write anew. Ten changes between two
    // updates cost one write if nothing reads the keys in between.
    written_ = nullptr;
}

void CustomKeysProvider::Set(const engine::Dictionary& values) {
    for (const auto& [key, value] : values) Set(key, value);
}

void CustomKeysProvider::Delete(const std::string& key) {
    keys_.Remove(key);
    written_ = nullptr;
}

void CustomKeysProvider::Clear() {
    keys_.Clear();
    written_ = nullptr;
}

std::shared_ptr<const CustomStates> CustomKeysProvider::GetLastInfo() {
    if (is_active_ && written_) return written_;
    const auto info = std::make_shared<CustomStates>();
    // While switched off, the answer is an empty snapshot that is neither cached nor written.
    if (!is_active_) return info;
    for (const auto& [key, value] : keys_) info->states.push_back({key, value.As<std::string>()});
    written_ = info;
    Write(*info);
    return info;
}

void CustomKeysProvider::OnUpdateParameters(const Parameters& parameters) {
    is_active_ = parameters.Get<bool>("customKeysProviderEnable", is_active_);
    // Keys set before the switch do not come back when it is turned on again.
    if (!is_active_) Clear();
}

} // namespace diagnostics::reports
