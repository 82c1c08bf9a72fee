// Who wants the player reminded, and when. Each is asked whenever the game goes away.
#pragma once

#include "game/events/api/daily_spin.h"
#include "game/events/api/daily_sudoku.h"
#include "game/events/mobile_notifications/config.h"
#include "game/game_foundation/clock/clock.h"

namespace events::mobile_notifications {

NAMED_ENUM(MobileNotificationsDayType, std::int32_t, Unknown, Today, Tomorrow, DayAfterTomorrow)

// A time by its name; the config says at what hour that is.
struct PredefinedTimeModel {
    MobileNotificationTimeOfDayType time_of_day = MobileNotificationTimeOfDayType::Unknown;
    MobileNotificationsDayType day_type = MobileNotificationsDayType::Unknown;
};

struct PredefinedTimesHelper {
    using Time = MobileNotificationTimeOfDayType;
    using Day = MobileNotificationsDayType;
    static constexpr PredefinedTimeModel TodayMorning{Time::Morning, Day::Today};
    static constexpr PredefinedTimeModel TodayNoon{Time::Noon, Day::Today};
    static constexpr PredefinedTimeModel TodayAfternoon{Time::Afternoon, Day::Today};
    static constexpr PredefinedTimeModel TodayEvening{Time::Evening, Day::Today};
    static constexpr PredefinedTimeModel TomorrowMorning{Time::Morning, Day::Tomorrow};
    static constexpr PredefinedTimeModel TomorrowNoon{Time::Noon, Day::Tomorrow};
    static constexpr PredefinedTimeModel TomorrowAfternoon{Time::Afternoon, Day::Tomorrow};
    static constexpr PredefinedTimeModel TomorrowEvening{Time::Evening, Day::Tomorrow};
    static constexpr PredefinedTimeModel DayAfterTomorrowMorning{Time::Morning, Day::DayAfterTomorrow};
    static constexpr PredefinedTimeModel DayAfterTomorrowNoon{Time::Noon, Day::DayAfterTomorrow};
    static constexpr PredefinedTimeModel DayAfterTomorrowAfternoon{Time::Afternoon, Day::DayAfterTomorrow};
    static constexpr PredefinedTimeModel DayAfterTomorrowEvening{Time::Evening, Day::DayAfterTomorrow};
};

// A reminder that is being planned.
struct MobileNotificationRuntimeModel {
    MobileNotificationType type = MobileNotificationType::Undefined;
    // By the player's wall clock. When it is `DateTime()`, the predefined time counts.
    engine::DateTime fire_time;
    PredefinedTimeModel predefined_time_model;
    // The reminder's texts and rank, which the planning chooses.
    const MobileNotificationsGroupModel* description_data_model = nullptr;
};
using Reminders = std::vector<MobileNotificationRuntimeModel>;

class ISpecificNotificationsScheduler {
public:
    virtual ~ISpecificNotificationsScheduler() = default;
    virtual Reminders ScheduleNotifications() const = 0;
};

// After 1, 2, 4, 7 and 14 days away.
class LeavingPlayersNotificationsScheduler final : public ISpecificNotificationsScheduler {
public:
    explicit LeavingPlayersNotificationsScheduler(game_foundation::clock::ITimeProvider& clock) : clock_(clock) {}
    Reminders ScheduleNotifications() const override;

private:
    game_foundation::clock::ITimeProvider& clock_;
};

// When today's puzzle is used up: an hour after the next one comes, and a day later.
class DailySudokuNotificationsScheduler final : public ISpecificNotificationsScheduler {
public:
    explicit DailySudokuNotificationsScheduler(daily_sudoku::IDailySudokuFacade& puzzle) : puzzle_(puzzle) {}
    Reminders ScheduleNotifications() const override;

private:
    daily_sudoku::IDailySudokuFacade& puzzle_;
};

// When the free turn is used up: three hours after the next one comes, and a day later.
class DailySpinNotificationsScheduler final : public ISpecificNotificationsScheduler {
public:
    explicit DailySpinNotificationsScheduler(daily_spin::IDailySpinFacade& wheel) : wheel_(wheel) {}
    Reminders ScheduleNotifications() const override;

private:
    daily_spin::IDailySpinFacade& wheel_;
};

} // namespace events::mobile_notifications
