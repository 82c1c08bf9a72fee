/*
 * Connects the parts of reporting and hands settings to them. The constructor sets up the sources
 * for log reports and unique reports, while the two `Follow` overloads add those for glitches and
 * lags. Each source is registered with `manager_`, whose event is given to `uploads_` together
 * with the server and analytics receivers. `ReportsBuilder` gathers the parameters and creates the
 * module in `OnBuild`. `OnCrossBuild` and `OnEndBuild` use that module, so they must run later.
 */
#include "library/diagnostics/reports/reports_module.h"

#include "library/diagnostics/lags/lags_module.h"
#include "library/diagnostics/logs/log_module.h"
#include "library/diagnostics/reports/sources/glitch_reports.h"
#include "library/diagnostics/reports/sources/lag_reports.h"
#include "library/diagnostics/reports/sources/session_item.h"

namespace diagnostics::reports {

// The argument has been moved from once `parameters_` exists, so the other initializers read the
// member instead.
ReportsModule::ReportsModule(ModuleParameters& services, ReportsParameters parameters)
    : services_(services),
      parameters_(std::move(parameters)),
      uploader_(parameters_, &services.logger),
      archives_(Paths::ReportsPath(), parameters_.archiver, &services.logger),
      manager_(services, archives_),
      to_server_(parameters_, uploader_, &services.logger),
      to_analytics_(&services.logger, parameters_.ulvo_callback),
      uploads_(services, archives_, manager_.GenerateEvent, {&to_server_, &to_analytics_}),
      log_reports_(std::make_shared<LogReportProvider>(services)),
      unique_reports_(std::make_shared<UniqueReportController>(services)) {
    // Asks the center at each call instead of storing the mode, so a later change of it counts as
    // well.
    parameters_.is_debug = [&center = services.module] { return center.Parameters().is_debug_mode; };
    manager_.RegisterReportProvider(log_reports_);
    manager_.RegisterReportProvider(unique_reports_);
    subscriptions_ += to_server_.UploadComplete.Subscribe(
        [this](const UploadArgs& upload) { unique_reports_->ReportUploaded.RaiseToEach(upload.response); });
    subscriptions_ += archives_.OnRemove.Subscribe(&to_server_, &ServerReportUploadManager::Forget);
    services.module.Configuration().Updater().Registry(*this);
    services.module.Configuration().Updater().Registry(to_analytics_);
    services.app_helper.Updater().Register(this, [this] { PackLogsAhead(); });
}

void ReportsModule::PackLogsAhead() {
    const Path session = services_.session_manager.SessionDirectory();
    // Without a session folder the joined paths would become relative ones, such as plain "Logs".
    if (session.empty()) return;
    archives_.PackAhead(session / "Logs");
    archives_.PackAhead(session / lags::lags_directory);
}

void ReportsModule::Follow(glitches::GlitchesModule& glitches) {
    const auto source = std::make_shared<PlatformReportsProvider>(services_, parameters_.app_number);
    // The bound callbacks share ownership of the source. It therefore lives as long as these
    // subscriptions, even if it is unregistered from the manager.
    subscriptions_ += glitches.AnrCaught.Subscribe(std::bind_front(&PlatformReportsProvider::OnAnrCaught, source));
    subscriptions_ += glitches.CrashCaught.Subscribe(std::bind_front(&PlatformReportsProvider::OnCrashCaught, source));
    services_.module.Configuration().Updater().Registry(*source);
    manager_.RegisterReportProvider(source);
}

void ReportsModule::Follow(lags::MonitorLagsModule& lags) {
    const auto source = std::make_shared<LagsReportProvider>(services_, parameters_.app_number);
    subscriptions_ += lags.LimitsChanged.Subscribe(std::bind_front(&LagsReportProvider::SetLimitReports, source));
    subscriptions_ += lags.OnSaveLagInfo().Subscribe(
        [source](const lags::SaveLagInfo& saved) { source->OnSaveLagInfo(saved.type, saved.file_path); });
    manager_.RegisterReportProvider(source);
    const std::string file = Paths::InfoFile(lags::all_lags);
    // Separate from the source above: this provider adds the file of all lags to reports from
    // other sources too.
    manager_.RegisterReportInfoProvider(std::make_shared<ReportInfoProvider>(lags::all_lags, services_.session_manager,
                                                                             Path(lags::lags_directory) / file, file));
}

void ReportsModule::OnUpdateParameters(const diagnostics::Parameters& parameters) {
    // Each current value serves as the default, so a key that is absent from the parameters
    // changes nothing.
    archives_.SetMaxCount(parameters.Get<int>("maxCountReports", archives_.MaxCount()));
    // These are references, so the assignments below write straight into `parameters_`.
    int &count = parameters_.max_count_custom_keys, &length = parameters_.max_length_for_custom_key;
    count = parameters.Get<int>("maxCountCustomKeys", count);
    length = parameters.Get<int>("maxLengthCustomKey", length);
}

ReportsBuilder& ReportsBuilder::SetLiveUrl(std::string url) {
    parameters_.live_url = std::move(url);
    return *this;
}

ReportsBuilder& ReportsBuilder::SetProjectUid(std::string project) {
    parameters_.project_uid = std::move(project);
    return *this;
}

ReportsBuilder& ReportsBuilder::SetAppNumber(std::string number) {
    // An empty number keeps the value set before, which is "#0" at first.
    if (!number.empty()) parameters_.app_number = std::move(number);
    return *this;
}

ReportsBuilder& ReportsBuilder::WithArchiver(std::shared_ptr<IArchiver> archiver) {
    // The archive manager is built with this archiver, so null must not replace the default
    // `ZipArchiver`.
    if (archiver) parameters_.archiver = std::move(archiver);
    return *this;
}

ReportsBuilder& ReportsBuilder::SetUlvoCallback(UlvoCallback callback) {
    parameters_.ulvo_callback = std::move(callback);
    return *this;
}

// Does not check the address. Whether one is needed depends on the debug mode, and there it may be set later.
std::string ReportsBuilder::OnValidate() {
    return parameters_.project_uid.empty() ? "ProjectUid don't is null or empty in release mode" : "";
}

// The module takes its parameters by value, so setters that are called after this have no effect
// on it.
void ReportsBuilder::OnBuild() { Center().Reports = std::make_shared<ReportsModule>(Center().Services(), parameters_); }

void ReportsBuilder::OnCrossBuild() {
    // `Logs` may be absent, and then no log output is added. `Reports` is used without a check,
    // because `OnBuild` has to have created it.
    if (Center().Logs)
        Center().Logs->RegisterLogOutput(std::make_shared<UploadLogToServerOutput>(Center().Reports->log_reports_));
}

void ReportsBuilder::OnEndBuild() { ReportsExtensions::controller = Center().Reports->unique_reports_; }

} // namespace diagnostics::reports
