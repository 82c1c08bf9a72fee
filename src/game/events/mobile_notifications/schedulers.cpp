/*
 * Decides which reminders are wanted at the moment of asking. Each scheduler reads the present
 * state of its feature and returns types with exact fire times, or an empty list when there is
 * nothing to remind of. Texts and rank stay unset for the planning that follows, and the
 * predefined time is not used.
 */
#include "game/events/mobile_notifications/schedulers.h"

namespace events::mobile_notifications {

using engine::TimeSpan;

// Not from the countdown's time left: that stands still while the window has no focus.
static Reminders OnTwoDaysAfterReset(MobileNotificationType type, std::optional<engine::DateTime> reset,
                                     TimeSpan delay) {
    // No known reset means no reminder. With a reset on Monday at 06:00 and a delay of one hour,
    // the two fall on Monday and Tuesday at 07:00.
    if (!reset) return {};
    return {{type, *reset + delay}, {type, *reset + delay + TimeSpan::Days(1)}};
}

Reminders LeavingPlayersNotificationsScheduler::ScheduleNotifications() const {
    using enum MobileNotificationType;
    // The clock is read once, so all five count from the same moment.
    const auto in_days = [now = clock_.GetNowDateTime()](int days) { return now + TimeSpan::Days(days); };
    return {{LeavingPlayers1, in_days(1)},
            {LeavingPlayers2, in_days(2)},
            {LeavingPlayers3, in_days(4)},
            {LeavingPlayers4, in_days(7)},
            {LeavingPlayers5, in_days(14)}};
}

Reminders DailySudokuNotificationsScheduler::ScheduleNotifications() const {
    if (!puzzle_.IsFeatureAvailableToken().Value() || !puzzle_.IsNotificationsEnabled() ||
        puzzle_.IsLevelTodayAvailableToken().Value())
        return {};
    return OnTwoDaysAfterReset(MobileNotificationType::DailySudoku, puzzle_.NextResetTime(), TimeSpan::Hours(1));
}

Reminders DailySpinNotificationsScheduler::ScheduleNotifications() const {
    if (!wheel_.IsFeatureAvailableToken().Value() || !wheel_.IsNotificationsEnabled()) return {};
    auto* const free = wheel_.GetSpinController(daily_spin::SpinPriceType::Free);
    // A wheel without a free turn has no controller for it; a turn that is still open needs no
    // reset.
    if (!free || free->IsSpinAvailableToken().Value()) return {};
    return OnTwoDaysAfterReset(MobileNotificationType::DailySpin, free->NextResetTime(), TimeSpan::Hours(3));
}

} // namespace events::mobile_notifications
