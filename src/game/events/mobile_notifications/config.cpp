/*
 * Searches the notification settings by type, time of day or wording id, from the start of the
 * lists. The results point into the asset's own lists, so they hold only as long as those lists
 * stay unchanged.
 */
#include "game/events/mobile_notifications/config.h"

namespace events::mobile_notifications {

// Empty when no group has the type, so check before picking one.
std::vector<const MobileNotificationsGroupModel*> MobileNotificationsDataProvider::GetNotificationsOfType(
    MobileNotificationType type) const {
    std::vector<const MobileNotificationsGroupModel*> groups;
    for (const MobileNotificationsGroupModel& group : notifications)
        if (group.type == type) groups.push_back(&group);
    return groups;
}

const MobileNotificationsTimeOfDayModel* MobileNotificationsDataProvider::GetTimeOfDayModel(
    MobileNotificationTimeOfDayType type) const {
    const auto found = std::ranges::find(times_of_day, type, &MobileNotificationsTimeOfDayModel::time_of_day_type);
    return found == times_of_day.end() ? nullptr : &*found;
}

const MobileNotificationModel* MobileNotificationsDataProvider::FindNotification(std::string_view id) const {
    // Ids are compared across all groups, so one used twice gives the wording in the earlier
    // group.
    for (const MobileNotificationsGroupModel& group : notifications)
        for (const MobileNotificationModel& variant : group.notifications)
            if (variant.id == id) return &variant;
    return nullptr;
}

} // namespace events::mobile_notifications
