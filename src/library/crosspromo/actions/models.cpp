/*
 * Turns raw backend data into typed values, picks popup texts by language and works out how much
 * time an action has left. The remaining times are not stored: each call derives them from the
 * clock and from the second at which the object was made, so two calls may differ.
 */
#include "library/crosspromo/actions/models.h"

#include <fmt/format.h>

namespace cross_promo::actions {

std::string RawActionModel::ToString() const {
    return fmt::format(
        "[Raw Server Action: action id = {} | progress = {} | time_to_start = {} | time_to_finish = {} | complete "
        "condition = {} | priority = {} | start condition = {} | congratulation = {} | app path = {} | app icon = {}]",
        action_id, progress, time_to_start, time_to_finish, complete_condition, priority, start_condition,
        congratulation, app_path, app_icon);
}

bool PopupTextData::IsEmpty() const {
    return Hello.empty() || HelloButton.empty() || TaskDescription.empty() || TaskButton.empty() ||
           CompleteButton.empty();
}

std::string PopupTextData::ToString() const {
    return fmt::format(
        "[hello = '{}' | hello_button = '{}' | task = '{}' | task_button = '{}' | complete_button = '{}']", Hello,
        HelloButton, TaskDescription, TaskButton, CompleteButton);
}

std::optional<PopupTextData> CongratulationModel::LabelsFor(const std::string& language) const {
    auto labels = text.find(language);
    // One empty text discards the whole entry, so a popup does not mix languages. The "EN" entry
    // is returned as it is, without the same check.
    if (labels == text.end() || labels->second.IsEmpty()) labels = text.find("EN");
    return labels == text.end() ? std::nullopt : std::optional(labels->second);
}

// A timer text that is not a number becomes 0.
ExtendedActionInfo::ExtendedActionInfo(const RawActionModel& raw)
    : ActionId(raw.action_id),
      BeginTimer(engine::ParseNumber<int>(raw.begin_timer).value_or(0)),
      CompleteTimer(engine::ParseNumber<int>(raw.complete_timer).value_or(0)),
      CompleteCondition(raw.complete_condition) {}

std::int64_t OutgoingActionData::LeftOf(int seconds) const {
    // Loaded at 1000 with 60 seconds, an action has 45 left at 1015 and 0 from 1060 on.
    return seconds < 1 ? 0 : std::max<std::int64_t>(0, std::int64_t(seconds) + loaded_at_ - SecondsFromUnixEra());
}

bool OutgoingActionData::IsExpired() const {
    // The subtraction is unsigned and wraps when the clock is behind the load: 10 seconds back
    // give 4294967286, more than a positive int can hold, so a limit that is set counts as over.
    const std::uint32_t elapsed = SecondsFromUnixEra() - loaded_at_;
    // A time of 0 means that no limit runs yet, so it can't be over.
    const auto is_over = [&](int seconds) { return seconds > 0 && elapsed >= std::uint32_t(seconds); };
    return is_over(time_to_start_) || is_over(time_to_finish_);
}

std::string OutgoingActionData::ToString() const {
    return fmt::format("[Data: Progress={}, TimeToStart={}, TimeToFinish={}, IsExpired={}]", Progress,
                       LeftSecondsToStart(), LeftSecondsToFinish(), IsExpired() ? "True" : "False");
}

} // namespace cross_promo::actions
