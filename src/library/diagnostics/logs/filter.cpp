/*
 * Chooses records by level, tag or sender, and then lets a custom filter refuse what was chosen.
 * Groups added by code and groups from the configuration are kept in two lists, so that an update
 * replaces only the second, while lookups go through both. The filter shares its groups with their
 * owner and asks them anew for each record, so a changed group counts from the next record on.
 */
#include "library/diagnostics/logs/filter.h"

#include "engine/base/text.h"

namespace diagnostics::logs {

using engine::EqualIgnoringCase;

// Only the letters A to Z are folded. An empty part is never found, because the search then
// returns an empty range.
bool ContainsIgnoringCase(std::string_view text, std::string_view part) {
    const auto lower = [](char letter) { return letter >= 'A' && letter <= 'Z' ? letter + ('a' - 'A') : letter; };
    return !std::ranges::search(text, part, {}, lower, lower).empty();
}

// --- groups ---

void GroupsManager::AddGroup(std::string name) {
    if (!name.empty()) added_.push_back(std::move(name));
}

void GroupsManager::AddGroups(const std::vector<std::string>& names) {
    for (const std::string& name : names) AddGroup(name);
}

void GroupsManager::RemoveGroup(std::string_view name) {
    std::erase_if(added_, [&](const std::string& group) { return EqualIgnoringCase(group, name); });
}

void GroupsManager::OnUpdateParameters(const Parameters& parameters) {
    if (key_.empty()) return;
    if (auto names = parameters.GetAsList<std::string>(key_)) configured_ = std::move(*names);
    // An empty name would equal an empty tag, and so select the records that have no tag.
    std::erase(configured_, "");
}

bool GroupsManager::IsGroupExists(std::string_view name) const {
    const auto is_it = [&](const std::string& group) { return EqualIgnoringCase(group, name); };
    return std::ranges::any_of(added_, is_it) || std::ranges::any_of(configured_, is_it);
}

std::string_view GroupsManager::GetContainsGroup(std::string_view text) const {
    // Added groups win over configured ones, and earlier names over later ones. The result points
    // into the list, so it must not be kept beyond the next change of the groups.
    for (const auto* const groups : {&added_, &configured_})
        for (const std::string& group : *groups)
            if (ContainsIgnoringCase(text, group)) return group;
    return {};
}

std::string_view GroupsManager::GetGroup(const LogData& record) const {
    if (IsGroupExists(record.tag)) return record.tag;
    return record.sender ? GetContainsGroup(record.sender->full_name) : "";
}

// --- the filter ---

void LogFilter::OnUpdateParameters(const Parameters& parameters) {
    is_ignored_ = parameters.Get<bool>("outputAllLog", is_ignored_);
    const auto state = engine::ParseEnum<core::logging::FilterState>(parameters.Get<std::string>("filterState"));
    if (state) mask_ = int(*state);
}

bool LogFilter::CanSendBySender(const std::optional<SenderInfo>& sender) const {
    return is_ignored_ || (sender && groups_->IsSomeGroupContainedInside(sender->full_name));
}

bool LogFilter::CanSendByLogData(const LogData& record) const {
    // One of the three is enough: a record of an unwanted level still passes when its tag or its
    // sender belongs to a group.
    if (!CanSendByLogType(record.type) && !CanSendByTag(record.tag) && !CanSendBySender(record.sender)) return false;
    try {
        return !custom_filter_ || custom_filter_(record);
    } catch (...) {
        core::logging::IsException(logger_, this, "CheckCustomFilter")
            .Log("CheckCustomFilter: " + engine::Describe(std::current_exception()));
        // A custom filter that throws has not refused the record, so the record passes.
        return true;
    }
}

CustomFilterLog CustomFilterLogByMessage(std::vector<std::string> forbidden) {
    // The list moves into the returned function, which therefore doesn't depend on the caller's
    // copy.
    return [forbidden = std::move(forbidden)](const LogData& record) {
        return !std::ranges::count(forbidden, record.message);
    };
}

} // namespace diagnostics::logs
