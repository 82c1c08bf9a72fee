#include "game/events/mobile_notifications/schedulers.h"

namespace events::mobile_notifications {

using engine::TimeSpan;

static Reminders OnTwoDaysAfterReset(MobileNotificationType type, engine::DateTime now, const ResetTimer& reset,
                                     TimeSpan delay) {
    if (!reset) return {};
    const engine::DateTime first = now + reset->TimeLeftToken().Value() + delay;
    return {{type, first}, {type, first + TimeSpan::Days(1)}};
}

Reminders LeavingPlayersNotificationsScheduler::ScheduleNotifications() const {
    using enum MobileNotificationType;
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
    return OnTwoDaysAfterReset(MobileNotificationType::DailySudoku, clock_.GetNowDateTime(),
                               puzzle_.ResetTimerToken().Value(), TimeSpan::Hours(1));
}

Reminders DailySpinNotificationsScheduler::ScheduleNotifications() const {
    if (!wheel_.IsFeatureAvailableToken().Value() || !wheel_.IsNotificationsEnabled()) return {};
    auto* const free = wheel_.GetSpinController(daily_spin::SpinPriceType::Free);
    if (!free || free->IsSpinAvailableToken().Value()) return {};
    return OnTwoDaysAfterReset(MobileNotificationType::DailySpin, clock_.GetNowDateTime(),
                               free->ResetSpinsCountTimer().Value(), TimeSpan::Hours(3));
}

} // namespace events::mobile_notifications
