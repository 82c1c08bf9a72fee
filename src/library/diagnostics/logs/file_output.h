// Writes the log files of a session: one with all lines and one for each group. Each of them has two more files beside
// it, with its errors and with its exceptions alone.
#pragma once

#include "library/diagnostics/center.h"
#include "library/diagnostics/logs/filter.h"

namespace diagnostics::logs {

// One log file, with the lines that are still to be written.
class LogFileItem {
public:
    static constexpr std::int64_t largest = 5 * 1024 * 1024;

    LogFileItem(std::string_view group, SessionManager& session);

    // In bytes, including the lines that are still to be written.
    std::int64_t Size() const { return saved_bytes_ + std::ssize(waiting_); }
    // From now on the file takes no more lines.
    void SetLimit() { is_limit_ = true; }
    void Add(std::string_view lines);

    enum class When { OnceASecond, Now };
    void SaveFile(When when);

private:
    SessionManager& session_;
    std::string name_, waiting_;
    std::optional<FileControlWithCrypt> file_;
    std::int64_t saved_bytes_ = 0;
    float last_write_ = 0;
    bool is_limit_ = false;
};

// The output that writes to files. It writes when a record arrives on the main thread, and when the player leaves the
// game. It has no timer.
class SaveFileLogOutput final : public ILogOutput, public IParametersUpdate {
public:
    static constexpr std::int64_t largest_sum = 50 * 1024 * 1024;

    SaveFileLogOutput(ModuleParameters& services, std::shared_ptr<const GroupsManager> groups);

    void OutputLog(const ILogProvider& provider, const LogData& record) override;
    void OnUpdateParameters(const Parameters& parameters) override;

private:
    void CheckTotalLimit();
    void AddLog(const LogData& record);
    void AddTo(std::string_view group, TypeLog level);
    LogFileItem& FileOf(std::string_view group);
    void SaveLogs(LogFileItem::When when);

    ModuleParameters& services_;
    std::shared_ptr<const GroupsManager> groups_;
    // A map, because saving one file may log a line and so add another file during a loop.
    std::map<std::string, LogFileItem, std::less<>> files_;
    // The text of the record that is being added. A member, so that its memory is used again.
    std::string lines_;
    bool is_active_ = false, has_single_file_ = false, has_group_files_ = false;
    bool is_total_limit_ = false, is_saving_ = false;
    engine::Subscription need_save_;
};

} // namespace diagnostics::logs
