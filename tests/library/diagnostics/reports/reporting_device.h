// A device on invented time, with a complete diagnostic center, the reports server, and an analytics client that
// records its events.
#pragma once

#include "engine/data/json.h"
#include "engine/device/device.h"
#include "engine/files/files.h"
#include "engine/scene/world.h"
#include "library/diagnostics/glitches/glitches_module.h"
#include "library/diagnostics/lags/lags_module.h"
#include "library/diagnostics/logs/log_module.h"
#include "library/diagnostics/reports/reports_module.h"
#include "library/diagnostics/reports/snapshots/app_state_module.h"
#include "stand_ins/reports/reports_server.h"
#include "tests/engine/files/temporary_folder.h"

namespace diagnostics::reports {

using stand_ins::reports::Behaviour;

class ReportingDevice {
public:
    ReportingDevice() {
        engine::files::SetDataFolder(folder.path);
        engine::device::SetReachability(engine::device::Reachability::LocalNetwork);
        // Like a real clock it never says the same twice.
        engine::Clock::Set([this] { return engine::DateTime(ticks += 10, engine::TimeZone::Utc); });
    }
    ~ReportingDevice() {
        Kill();
        engine::Clock::Set({});
        engine::device::SetReachability({});
        engine::files::SetDataFolder({});
    }

    // Starts the center anew. The previous run ends as if it was killed.
    void Start() {
        Kill();
        world = std::make_unique<engine::scene::World>();
        const auto logger = std::make_shared<core::logging::LoggerProxy>();
        DiagnosticCenterBuilder builder;
        builder.SetConfig(config).SetDebugMode(is_debug).SetLogger(logger);
        builder.Node<logs::LogsBuilder>();
        builder.Node<ReportsBuilder>().SetProjectUid(project).SetAppNumber("77").SetUlvoCallback(
            [this](const std::string& event, const engine::Dictionary& parameters) {
                events.push_back(event + " " + engine::WriteJson(parameters));
            });
        builder.Node<AppStateBuilder>().SetDeviceId("phone-1");
        builder.Node<glitches::GlitchesBuilder>();
        builder.Node<lags::MonitorLagsBuilder>();
        center = builder.Build();
        logger->Set(center->Logs->Logger());
    }
    void Kill() {
        world = nullptr;
        center = nullptr;
    }
    void Run(float seconds) {
        for (float passed = 0; passed < seconds; passed += 1 / 16.f) {
            ticks += engine::TimeSpan::ticks_per_second / 16;
            world->Step(1 / 16.f);
        }
    }

    void Log(logs::TypeLog level, const std::string& message) {
        center->Logs->Logger()->Log(level, "Shop", "Buy", message);
    }
    void LogError(const std::string& message) { Log(logs::TypeLog::Error, message); }
    IUserKeys& Keys() { return *center->AppStates->parameters.user_keys; }
    std::vector<ArchiveInfo> Archives() { return center->Reports->Archives().GetArchives(); }
    // The messages of all reports that the server has accepted.
    std::vector<std::string> Messages() const {
        std::vector<std::string> messages;
        for (const auto& report : server.Received())
            messages.push_back(report.request.Find("message")->As<std::string>());
        return messages;
    }
    // The ids of the reports in the file of uploads.
    std::size_t StateCount() const {
        ReportStatesController states(nullptr);
        states.LoadStates();
        return states.GetStates().size();
    }

    // The settings for the next start.
    Config config;
    std::string project = "grove";
    bool is_debug = false;

    TemporaryFolder folder;
    engine::LogCapture console;
    std::atomic<std::int64_t> ticks = engine::DateTime::From(2026, 6, 1)->Ticks();
    stand_ins::reports::ReportsServer server;
    const engine::net::InProcessHost host = server.Listen();
    // Each event with its name and its JSON.
    std::vector<std::string> events;
    std::unique_ptr<engine::scene::World> world;
    std::shared_ptr<DiagnosticCenterModule> center;
};

} // namespace diagnostics::reports
