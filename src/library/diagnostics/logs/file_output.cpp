/*
 * Collects log lines in memory for each group and appends them to files in the session's folder
 * for logs. OutputLog checks the common limit, adds the record to the files it belongs to and,
 * when saving is allowed, writes each file at most once a second. A request to save writes without
 * that wait. Saving holds the log lock, and is_saving_ ends a save that is entered while another
 * runs.
 */
#include "library/diagnostics/logs/file_output.h"

namespace diagnostics::logs {

// --- one file ---

// The server chooses the names of groups, so they must not be able to lead out of the folder.
static std::string FileNameOf(std::string_view group) {
    std::string name;
    bool is_gap = false;
    for (const char letter : group) {
        // The cast keeps UTF-8 bytes above 127 from passing for control characters where char is
        // signed. Dots are dropped too, so "../a/b" becomes "a_b.txt".
        if (std::uint8_t(letter) < ' ' || std::string_view(R"(.\/*":<>|?)").find(letter) != group.npos) {
            is_gap = !name.empty();
            continue;
        }
        // A run of dropped characters becomes one underscore, and only between kept letters: "a/"
        // gives "a.txt".
        if (std::exchange(is_gap, false)) name += '_';
        name += letter;
    }
    return name + ".txt";
}

LogFileItem::LogFileItem(std::string_view group, SessionManager& session)
    : session_(session), name_(FileNameOf(group)) {}

void LogFileItem::Add(std::string_view lines) {
    // Tested before the lines are added, so those that cross the limit are still kept.
    if (Size() > largest) SetLimit();
    if (!is_limit_) waiting_ += lines;
}

void LogFileItem::SaveFile(When when) {
    if (waiting_.empty()) return;
    const float now = core::runtime::TimeInfo::RealtimeStartupInSeconds();
    if (when == When::OnceASecond && now - last_write_ < 1) return;
    // Set before the write, so that after a failure OnceASecond also waits a full second.
    last_write_ = now;
    if (!file_) file_.emplace(session_.IsCrypt(), FileControlWithCrypt::Mode::Append, Encoding::Utf8);
    // Taken out first, because a write that fails logs an error, which adds lines here.
    const std::string lines = std::exchange(waiting_, {});
    // Only bytes of a successful write are counted.
    if (file_->Write(Paths::Join(session_.Directory("Logs"), name_), lines)) saved_bytes_ += std::ssize(lines);
}

// --- all files ---

SaveFileLogOutput::SaveFileLogOutput(ModuleParameters& services, std::shared_ptr<const GroupsManager> groups)
    : services_(services), groups_(std::move(groups)) {
    services.runner.Register(this, [this] {
        need_save_ = services_.save_control.NeedSaveEvent.Subscribe([this] { SaveLogs(LogFileItem::When::Now); });
    });
}

void SaveFileLogOutput::OnUpdateParameters(const Parameters& parameters) {
    is_active_ = parameters.Get<bool>("isSaveToFileEnable", is_active_);
    has_single_file_ = parameters.Get<bool>("saveAllInSingleFileEnable", has_single_file_);
    has_group_files_ = parameters.Get<bool>("saveToFileSeparateByTag", has_group_files_);
}

void SaveFileLogOutput::OutputLog(const ILogProvider&, const LogData& record) {
    if (!is_active_) return;
    CheckTotalLimit();
    AddLog(record);
    if (services_.save_control.CanSave()) SaveLogs(LogFileItem::When::OnceASecond);
}

void SaveFileLogOutput::CheckTotalLimit() {
    // Once the limit is reached, the sum is not taken again.
    if (is_total_limit_) return;
    std::int64_t sum = 0;
    for (const auto& [group, file] : files_) sum += file.Size();
    is_total_limit_ = sum > largest_sum;
    if (is_total_limit_)
        for (auto& [group, file] : files_) file.SetLimit();
}

void SaveFileLogOutput::AddLog(const LogData& record) {
    // AddTo takes the text from lines_, so it must be filled before the calls below.
    lines_.clear();
    record.AppendTo(lines_);
    if (has_single_file_) AddTo("__AllTags", record.type);
    if (!has_group_files_) return;
    // A record with neither tag nor sender has nothing to find a group by and gets a fixed one.
    const std::string_view group = record.tag.empty() && !record.sender ? "__Undef" : groups_->GetGroup(record);
    // Without a group, or with the tag of the diagnostics, a record goes at most into the single
    // file.
    if (!group.empty() && !ContainsIgnoringCase(record.tag, DiagnosticCenterModule::tag)) AddTo(group, record.type);
}

void SaveFileLogOutput::AddTo(std::string_view group, TypeLog level) {
    FileOf(group).Add(lines_);
    // A failure is written a second time, to a file for its level. If the level's text is "Error",
    // group "Net" also fills "Net_Errors".
    if (IsFailure(level)) FileOf(std::string(group) + "_" + engine::ToText(level) + "s").Add(lines_);
}

LogFileItem& SaveFileLogOutput::FileOf(std::string_view group) {
    // Searching by the view first means that a string for the key is built only for a new group.
    if (const auto found = files_.find(group); found != files_.end()) return found->second;
    return files_.try_emplace(std::string(group), group, services_.session_manager).first->second;
}

void SaveFileLogOutput::SaveLogs(LogFileItem::When when) {
    const auto lock = LockLogs();
    // A write that fails logs an error, and OutputLog may then call this again; the flag ends that
    // inner call.
    if (std::exchange(is_saving_, true)) return;
    // The try stands inside the loop, so that a file that throws does not keep the others from
    // being saved.
    for (auto& [group, file] : files_) try {
            file.SaveFile(when);
        } catch (...) {
            core::logging::IsException(&services_.logger, &file, "SaveFile")
                .Log("SaveFile: error create log message\n" + engine::Describe(std::current_exception()));
        }
    is_saving_ = false;
}

} // namespace diagnostics::logs
