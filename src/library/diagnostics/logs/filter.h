// Decides which records reach the outputs: those whose level is wanted, and all records of selected groups. Everything
// here is called while `LockLogs()` is held.
#pragma once

#include "library/diagnostics/logs/pipeline.h"

namespace diagnostics::logs {

bool ContainsIgnoringCase(std::string_view text, std::string_view part);

// A list of groups of records. A record belongs to the group that is named like its tag or, if there is none, to one
// whose name is part of the sender's name. Upper and lower case are the same.
class GroupsManager final : public IParametersUpdate {
public:
    // `key` is the setting that lists further groups; empty when there is none.
    explicit GroupsManager(std::string key = {}) : key_(std::move(key)) {}

    void AddGroup(std::string name);
    void AddGroups(const std::vector<std::string>& names);
    // Groups that the configuration lists are not removed.
    void RemoveGroup(std::string_view name);
    void OnUpdateParameters(const Parameters& parameters) override;

    bool IsEmpty() const { return added_.empty() && configured_.empty(); }
    bool IsGroupExists(std::string_view name) const;
    bool IsSomeGroupContainedInside(std::string_view text) const { return !GetContainsGroup(text).empty(); }
    // The group that the text or the record belongs to; empty when there is none.
    std::string_view GetContainsGroup(std::string_view text) const;
    std::string_view GetGroup(const LogData& record) const;

private:
    std::string key_;
    std::vector<std::string> added_, configured_;
};

class LogFilter final : public IParametersUpdate {
public:
    // What the custom filter throws is written to `logger`.
    LogFilter(std::shared_ptr<const GroupsManager> groups, CustomFilterLog custom_filter,
              core::logging::ILogging* logger)
        : groups_(std::move(groups)), custom_filter_(std::move(custom_filter)), logger_(logger) {}

    // Lets records of all levels through. The custom filter can still refuse them.
    void SetIgnoreFilter(bool is_ignored) { is_ignored_ = is_ignored; }
    void OnUpdateParameters(const Parameters& parameters) override;

    bool CanSendByLogType(TypeLog level) const { return is_ignored_ || (int(level) & ~mask_) == 0; }
    bool CanSendByTag(std::string_view tag) const { return is_ignored_ || groups_->IsGroupExists(tag); }
    bool CanSendBySender(const std::optional<SenderInfo>& sender) const;
    bool CanSendByLogData(const LogData& record) const;
    // Records of other levels are refused, whatever their group.
    TypeLog PossibleLevels() const { return is_ignored_ || !groups_->IsEmpty() ? TypeLog::All : TypeLog(mask_); }

private:
    std::shared_ptr<const GroupsManager> groups_;
    CustomFilterLog custom_filter_;
    core::logging::ILogging* logger_;
    bool is_ignored_ = false;
    int mask_ = 0;
};

// Refuses the records whose whole message is one of these.
CustomFilterLog CustomFilterLogByMessage(std::vector<std::string> forbidden);

} // namespace diagnostics::logs
