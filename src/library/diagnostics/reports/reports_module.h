// The part of the center that reports errors, crashes, freezes and lags to the developers of the game.
//
// A source (`sources/`) raises a reason. The manager packs it with the session's logs and snapshots (`snapshots/`) into
// an archive (`archives/`), which stays on the disk until the reports server and the analytics client are done with it
// (`upload/`).
#pragma once

#include "library/diagnostics/builder.h"
#include "library/diagnostics/reports/reports_manager.h"
#include "library/diagnostics/reports/sources/log_reports.h"
#include "library/diagnostics/reports/sources/unique_reports.h"
#include "library/diagnostics/reports/upload/analytics_upload_manager.h"
#include "library/diagnostics/reports/upload/server_upload_manager.h"
#include "library/diagnostics/reports/upload/upload_control.h"

namespace diagnostics::reports {

class ReportsModule final : IParametersUpdate {
public:
    ReportsModule(ModuleParameters& services, ReportsParameters parameters);

    ReportsParameters& Parameters() { return parameters_; }
    ReportsManager& Manager() { return manager_; }
    ArchiveManager& Archives() { return archives_; }
    ServerUploader& Uploader() { return uploader_; }
    UniqueReportController& UniqueReport() { return *unique_reports_; }

    // From now on, reports what these parts find. They are built after the reports.
    void Follow(glitches::GlitchesModule& glitches);
    void Follow(lags::MonitorLagsModule& lags);

private:
    friend class ReportsBuilder;
    void OnUpdateParameters(const diagnostics::Parameters& parameters) override;
    void PackLogsAhead();

    ModuleParameters& services_;
    ReportsParameters parameters_;
    ServerUploader uploader_;
    ArchiveManager archives_;
    ReportsManager manager_;
    ServerReportUploadManager to_server_;
    UlVoUploadManager to_analytics_;
    UploadReportsControl uploads_;
    const std::shared_ptr<LogReportProvider> log_reports_;
    const std::shared_ptr<UniqueReportController> unique_reports_;
    engine::Subscriptions subscriptions_;
};

// Builds the reports, provided the id of a project was set.
class ReportsBuilder final : public BuilderNode {
public:
    ReportsBuilder() : BuilderNode(Order::Reports) {}

    // The address for debug mode, as a text or as a function that answers with one.
    ReportsBuilder& SetUploadUrl(auto url) {
        parameters_.SetUploadUrl(std::move(url));
        return *this;
    }
    // Replaces the address that is used outside of debug mode.
    ReportsBuilder& SetLiveUrl(std::string url);
    ReportsBuilder& SetProjectUid(std::string project);
    ReportsBuilder& SetAppNumber(std::string number);
    ReportsBuilder& WithArchiver(std::shared_ptr<IArchiver> archiver);
    ReportsBuilder& SetUlvoCallback(UlvoCallback callback);

private:
    std::string OnValidate() override;
    void OnBuild() override;
    void OnCrossBuild() override;
    void OnEndBuild() override;
    void OnClear() override { ReportsExtensions::controller.reset(); }

    ReportsParameters parameters_;
};

} // namespace diagnostics::reports
