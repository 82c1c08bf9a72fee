/*
 * Turns the reports that sources raise into archives and passes them on through `GenerateEvent`.
 * `OnReportGenerate` drops repeats and reports with unsuitable attachments. `CreateReport` then
 * writes the two reason files and packs them with what `Attachments` collects, after which the
 * loose reason files are deleted. Archives of earlier runs take a shorter path: `LoadPrevReports`
 * reads their reason back and raises them on the same event, or removes them. The flag
 * `is_reporting_` spans both the packing and the raising of the event, so errors logged by
 * subscribers start no report either.
 */
#include "library/diagnostics/reports/reports_manager.h"

#include <fmt/format.h>

#include "library/core/io/common_io.h"

namespace diagnostics::reports {

using core::io::CommonIO;
using core::logging::IsDebug;
using core::logging::IsError;

std::shared_ptr<SessionManager> FindEarlierSession(const SessionManager& running, int session) {
    // With session 7 running, 5 is looked up and 7 gives null. A running session of 1 or less has
    // no earlier one.
    if (session == running.ModuleSession() || running.ModuleSession() <= 1) return nullptr;
    return SessionManager::GetSessionData(session);
}

ReportsManager::ReportsManager(ModuleParameters& services, ArchiveManager& archives)
    : services_(services), archives_(archives) {
    // Stored reports are loaded when the timer fires, not here, where nobody can have subscribed
    // to `GenerateEvent` yet.
    services.runner.Register(this, [this] { reloading_.Start(); });
}

// --- registering sources and providers ---

bool ReportsManager::HasType(const std::string& type, const char* operation) const {
    if (type.empty()) IsError(&services_.logger, this, operation).Log("ReportProvider is null or empty type");
    return !type.empty();
}

void ReportsManager::RegisterReportProvider(std::shared_ptr<IReportProvider> source) {
    const auto error = [this] { return IsError(&services_.logger, this, "RegisterReportProvider"); };
    const std::string type = source ? source->Type() : "";
    if (type.empty()) return error().LogFormat("ReportProvider ({0}) is null or empty type", source);
    if (sources_.contains(type)) return error().LogFormat("ReportProvider ({0}) is exist", type);
    // The subscription is kept beside its provider, so that erasing the entry gives up both.
    sources_[type] = {source, source->GenerateEvent.Subscribe(this, &ReportsManager::OnReportGenerate)};
}

// Goes by type, not by object: passing another provider of the same type removes the registered
// one.
void ReportsManager::UnRegisterReportProvider(const IReportProvider& source) {
    if (HasType(source.Type(), "UnRegisterReportProvider")) sources_.erase(source.Type());
}

void ReportsManager::RegisterReportInfoProvider(std::shared_ptr<IReportInfoProvider> provider) {
    const std::string type = provider ? provider->Type() : "";
    if (!HasType(type, "RegisterReportInfoProvider")) return;
    if (std::ranges::count(info_providers_, type, &IReportInfoProvider::Type))
        return IsError(&services_.logger, this, "RegisterReportInfoProvider")
            .LogFormat("Provider ({0}) is exist", type);
    info_providers_.push_back(std::move(provider));
}

void ReportsManager::UnRegisterReportInfoProvider(const IReportInfoProvider& provider) {
    const std::string type = provider.Type();
    if (HasType(type, "UnRegisterReportInfoProvider"))
        std::erase_if(info_providers_, [&](const auto& known) { return known->Type() == type; });
}

// --- reports of earlier runs ---

void ReportsManager::LoadPrevReports() {
    // Collected first and removed after the loop, so that no archive is removed while the list is
    // walked.
    std::vector<ArchiveInfo> bad;
    for (const ArchiveInfo& archive : archives_.GetArchives()) {
        const DataContainer data = DataContainer::ByArchive(archive);
        const auto reason = data.GetData<ReasonInfo>();
        if (reason && !reason->type.empty() && reason->hash != 0 && reason->data_length > 0)
            GenerateEvent.Raise({.type = reason->type, .hash = reason->Hash(), .data = data});
        else
            bad.push_back(archive);
    }
    for (const ArchiveInfo& archive : bad) {
        IsDebug(&services_.logger, this, "LoadPrevReports").LogFormat("Report({0}) is bad. Delete.", archive.Name());
        archives_.RemoveArchive(archive.FilePath());
    }
}

// --- a new report ---

static bool CanBeAttached(const std::shared_ptr<const ReportInfo>& item) {
    // One file above 5 << 20 = 5242880 bytes, or a path that is neither a file nor a folder, rules
    // out the whole report. The size of a folder is not looked at, nor are items whose content is
    // of another type.
    if (!item->content || item->content->type != TypeContent::File) return true;
    return std::ranges::all_of(item->content->entries, [](const ContentData::Entry& entry) {
        return CommonIO::IsFileExists(entry.value)
                   ? CommonIO::FileSize(entry.value) <= ReportsManager::largest_attached_file
                   : CommonIO::IsDirectoryExists(entry.value);
    });
}

void ReportsManager::OnReportGenerate(const ReportData& data) {
    // An error that is logged while a report is made gets no report: making that would fail in the same way, without
    // end. Reports for other reasons are allowed, such as one that a person has asked for.
    if (is_reporting_ && data.reason.info.type == engine::ToText(ReportType::Log)) return;
    // `IsRepeat` runs first and remembers the reason, so a report that is refused for its
    // attachments still counts as seen.
    if (IsRepeat(data) || !std::ranges::all_of(data.info, CanBeAttached)) return;
    std::optional<Report> report;
    // The old value is put back at the end, because a report of another type can be made inside
    // this one and must not clear the flag early.
    const bool was_reporting = std::exchange(is_reporting_, true);
    try {
        report = CreateReport(data);
    } catch (...) {
        core::logging::IsException(&services_.logger, this, "CreateReportData")
            .LogFormat("Fail create report from ({0}): {1}", data.reason.info.type, std::current_exception());
    }
    // The archive, if it was made, contains both files by now, so the loose ones go in either
    // case.
    CommonIO::DeleteFile(data.reason.info.file_path);
    CommonIO::DeleteFile(data.reason.data.file_path);
    if (report) GenerateEvent.RaiseSafely(*report);
    is_reporting_ = was_reporting;
}

bool ReportsManager::IsRepeat(const ReportData& data) {
    if (data.is_unique_report || data.reason.info.unique_hash) return false;
    // A repeat does not move its hash to the back. Once 20 other new reasons have followed, the
    // hash has dropped out and the same reason is reported again.
    if (std::ranges::count(recent_, data.reason.info.Hash())) return true;
    recent_.push_back(data.reason.info.Hash());
    if (recent_.size() > remembered_reasons) recent_.pop_front();
    return false;
}

std::optional<Report> ReportsManager::CreateReport(const ReportData& data) {
    const ReasonInfo& reason = data.reason.info;
    SessionManager& running = services_.session_manager;
    const auto earlier = FindEarlierSession(running, reason.session);
    // When the earlier session has left no files, the running one supplies the file control and
    // the crypt state instead.
    SessionManager& session = earlier ? *earlier : running;
    if (reason.session == running.ModuleSession()) services_.save_control.Save();

    // An archive has a single flag that tells whether its files are scrambled. As the files of the session decide that,
    // the reason is written in the same way.
    const JsonFileControlWithCrypt* const files = session.FileControl();
    // Both files must be written before `CreateArchive` runs, as `Attachments` only refers to
    // their paths.
    if (!files || !files->Write(reason.file_path, reason) ||
        !files->Write(data.reason.data.file_path, data.reason.data))
        return std::nullopt;

    ReportInfos items = Attachments(data, session);
    // The name carries the running session, not the one that the report is about: a lag of session
    // 6 that is reported in session 7 gives [Lags][Report][7][date].
    const std::string name = fmt::format("[{}][Report][{}][{}]", reason.type, running.ModuleSession(), reason.date);
    const auto archive = archives_.CreateArchive(name, items);
    const auto log = IsDebug(&services_.logger, this, "CreateReport");
    if (!archive) {
        log.LogFormat("Fail create archive({0}) for {1}.report", name, reason.type);
        return std::nullopt;
    }
    log.LogFormat("Create {0}.report {1}", reason.type, name);
    return Report{.type = reason.type,
                  .is_current_session = true,
                  .hash = reason.Hash(),
                  .data = DataContainer::ByInfo(*archive, std::move(items))};
}

ReportInfos ReportsManager::Attachments(const ReportData& data, SessionManager& session) const {
    // `FindItem` takes the first match, so these come before the items of sources and providers,
    // whose names could contain the same text.
    ReportInfos items{ReportInfo::Create(ReasonInfo::item_name, data.reason.info.file_path),
                      ReportInfo::Create(ReasonData::item_name, data.reason.data.file_path),
                      ReportInfo::Create(ArchiveInfo::crypt_item_name,
                                         Paths::Join(session.InfoDirectory(), Paths::CryptStateFile()))};
    items.insert(items.end(), data.info.begin(), data.info.end());
    // When the session of the report has left no files, those of another one would only mislead.
    if (session.ModuleSession() != data.reason.info.session) return items;
    // Compared by address, since an earlier session is a separate object that `FindEarlierSession`
    // has returned.
    const bool is_running = &session == &services_.session_manager;
    // A copy, because a provider may register or unregister another one.
    const auto providers = info_providers_;
    for (const auto& provider : providers)
        items.push_back(is_running ? provider->GetReportInfo() : provider->GetReportInfoOf(session));
    return items;
}

} // namespace diagnostics::reports
