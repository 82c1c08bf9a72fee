// The data asset "Configs/MobileNotifications/MobileNotificationsDataProvider": what reminders say, and how they rank.
#pragma once

#include "engine/base/time.h"
#include "engine/data/type.h"

namespace events::mobile_notifications {

// Several groups may share a type; the planner then picks one of them at random.
NAMED_ENUM(MobileNotificationType, std::int32_t, Undefined, LeavingPlayers1, LeavingPlayers2, LeavingPlayers3,
           LeavingPlayers4, LeavingPlayers5, DailySudoku, DailySpin)
NAMED_ENUM(MobileNotificationTimeOfDayType, std::int32_t, Unknown, Morning, Noon, Afternoon, Evening)

struct CustomTimeModel {
    // Serves both as a delay and, counted from midnight, as a time of day.
    int hours = 0, minutes = 0;

    // Neither number is held to a clock's range: 1 hour and 90 minutes make a span of 2 hours 30.
    engine::TimeSpan Span() const { return engine::TimeSpan::Hours(hours) + engine::TimeSpan::Minutes(minutes); }
    // The strings are the names used in the asset, so they must stay when a member is renamed.
    static void Describe(auto& type) {
        type.Field("_hours", &CustomTimeModel::hours);
        type.Field("_minutes", &CustomTimeModel::minutes);
    }
};

// One wording of a reminder.
struct MobileNotificationModel {
    // The platform gets the id along with the reminder, and FindNotification looks for it across
    // all groups, so it should be unique among them. The keys are turned into texts only when the
    // reminder is scheduled.
    std::string id, title_key, description_key;

    static void Describe(auto& type) {
        type.Field("_id", &MobileNotificationModel::id);
        type.Field("_titleLocalizationKey", &MobileNotificationModel::title_key);
        type.Field("_descriptionLocalizationKey", &MobileNotificationModel::description_key);
    }
};

struct MobileNotificationsGroupModel {
    MobileNotificationType type = MobileNotificationType::Undefined;
    // At least one wording; one of them is chosen at random.
    std::vector<MobileNotificationModel> notifications;
    // A regular reminder is dropped when it would come too soon, or at the very time of a regular one with a higher
    // priority.
    bool is_regular = false;
    // The larger number wins, and only between regular reminders of the same time. When equal, the
    // one planned first stays.
    int priority = 0;
    std::string small_icon = "small", large_icon = "large";
    bool has_badge = false;

    static void Describe(auto& type) {
        using Self = MobileNotificationsGroupModel;
        type.Field("_type", &Self::type);
        type.Field("_notifications", &Self::notifications);
        type.Field("_isRegular", &Self::is_regular);
        type.Field("_priority", &Self::priority);
        type.Field("_smallIcon", &Self::small_icon);
        type.Field("_largeIcon", &Self::large_icon);
        type.Field("_hasBadge", &Self::has_badge);
    }
};

struct MobileNotificationsTimeOfDayModel {
    // Unknown gives no time, even if an entry carries it.
    MobileNotificationTimeOfDayType time_of_day_type = MobileNotificationTimeOfDayType::Unknown;
    CustomTimeModel time;

    static void Describe(auto& type) {
        type.Field("timeOfDayType", &MobileNotificationsTimeOfDayModel::time_of_day_type);
        type.Field("_timeForDayOfTime", &MobileNotificationsTimeOfDayModel::time);
    }
};

class MobileNotificationsDataProvider final : public engine::Asset {
public:
    // Measured from the moment of planning, for regular reminders only. One exactly this far off
    // is still planned; at the default of zero only times already past are dropped.
    CustomTimeModel min_delay_for_schedule;
    bool is_feature_enabled = false;
    std::vector<MobileNotificationsGroupModel> notifications;
    // A reminder that relies on a time of day without an entry here gets no fire time and is not
    // planned.
    std::vector<MobileNotificationsTimeOfDayModel> times_of_day;

    std::vector<const MobileNotificationsGroupModel*> GetNotificationsOfType(MobileNotificationType type) const;
    // These two return the first that matches, or null.
    const MobileNotificationsTimeOfDayModel* GetTimeOfDayModel(MobileNotificationTimeOfDayType type) const;
    const MobileNotificationModel* FindNotification(std::string_view id) const;

    static void Describe(auto& type) {
        using Self = MobileNotificationsDataProvider;
        type.Field("_minDelayForSchedule", &Self::min_delay_for_schedule);
        type.Field("_isFeatureEnabled", &Self::is_feature_enabled);
        type.Field("_notifications", &Self::notifications);
        type.Field("_timesOfDay", &Self::times_of_day);
    }
};

} // namespace events::mobile_notifications
