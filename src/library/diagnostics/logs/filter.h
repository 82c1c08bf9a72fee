// Which records go on: those of a wanted level, and all of a selected group. With the logs locked.
#pragma once

#include "library/diagnostics/logs/pipeline.h"

namespace diagnostics::logs {

bool ContainsIgnoringCase(std::string_view text, std::string_view part);

// Names, in any letter case. A record belongs to the one that is its tag, or else to one that its sender's name holds.
class GroupsManager final : public IParametersUpdate {
public:
    // With a key, the configuration names further ones.
    explicit GroupsManager(std::string key = {}) : key_(std::move(key)) {}

    void AddGroup(std::string name);
    void AddGroups(const std::vector<std::string>& names);
    // Those of the configuration stay.
    void RemoveGroup(std::string_view name);
    void OnUpdateParameters(const Parameters& parameters) override;

    bool IsEmpty() const { return added_.empty() && configured_.empty(); }
    bool IsGroupExists(std::string_view name) const;
    bool IsSomeGroupContainedInside(std::string_view text) const { return !GetContainsGroup(text).empty(); }
    // These are empty when there is none.
    std::string_view GetContainsGroup(std::string_view text) const;
    std::string_view GetGroup(const LogData& record) const;

private:
    std::string key_;
    std::vector<std::string> added_, configured_;
};

class LogFilter final : public IParametersUpdate {
public:
    // The logger is for failures of the custom filter.
    LogFilter(std::shared_ptr<const GroupsManager> groups, CustomFilterLog custom_filter,
              core::logging::ILogging* logger)
        : groups_(std::move(groups)), custom_filter_(std::move(custom_filter)), logger_(logger) {}

    // The custom filter has its say even then.
    void SetIgnoreFilter(bool is_ignored) { is_ignored_ = is_ignored; }
    void OnUpdateParameters(const Parameters& parameters) override;

    bool CanSendByLogType(TypeLog level) const { return is_ignored_ || (int(level) & ~mask_) == 0; }
    bool CanSendByTag(std::string_view tag) const { return is_ignored_ || groups_->IsGroupExists(tag); }
    bool CanSendBySender(const std::optional<SenderInfo>& sender) const;
    bool CanSendByLogData(const LogData& record) const;
    // No record of another level passes.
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
