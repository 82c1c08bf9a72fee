// The log files of a session: one of all lines, one for each group, and beside each its errors and its exceptions.
#pragma once

#include "library/diagnostics/center.h"
#include "library/diagnostics/logs/filter.h"

namespace diagnostics::logs {

// One file, and the lines that wait for it.
class LogFileItem {
public:
    static constexpr std::int64_t largest = 5 * 1024 * 1024;

    LogFileItem(std::string_view group, SessionManager& session);

    // With the lines that wait, which can't grow without end either.
    std::int64_t Size() const { return saved_bytes_ + std::ssize(waiting_); }
    // It takes no more lines.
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

// Writes when a record comes on the main thread, and when the player leaves. There is no timer.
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
    // A save may log, and so add a file: a map bears that.
    std::map<std::string, LogFileItem, std::less<>> files_;
    // Of the record that is being added; kept for its room.
    std::string lines_;
    bool is_active_ = false, has_single_file_ = false, has_group_files_ = false;
    bool is_total_limit_ = false, is_saving_ = false;
    engine::Subscription need_save_;
};

} // namespace diagnostics::logs
