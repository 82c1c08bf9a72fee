// What the calendar remembers of one player.
#pragma once

#include <set>

#include "library/core/serialize/saved_record.h"

namespace events::calendar {

// An item's last activation, in UTC.
struct CalendarItemUserDataModel : core::serialize::SavedRecord<CalendarItemUserDataModel> {
    std::string id;
    // Only kept for the saved format: whether the item is active is in `CalendarUserData::active_items`.
    bool is_active = false;
    int launch_number = 0;
    engine::DateTime actual_start_time;
    int event_duration = 0; // seconds
    engine::DateTime actual_end_time;

    engine::DateTime PlannedEndTime() const { return actual_start_time + engine::TimeSpan::Seconds(event_duration); }

    static void Keys(auto& key, auto& model) {
        key("Id", model.id);
        key("IsActive", model.is_active);
        key("LaunchNumber", model.launch_number);
        key("ActualStartTime", model.actual_start_time);
        key("EventDuration", model.event_duration);
        key("ActualEndTime", model.actual_end_time);
    }
};

struct CalendarUserData {
    std::map<std::string, CalendarItemUserDataModel> all_items;
    std::set<std::string> active_items, unlocked_items;

    // The record of the item, which is added when there is none.
    CalendarItemUserDataModel& GetItemById(const std::string& id);

    void Serialize(core::serialize::IDataRepository& repository) const;
    bool DeSerialize(const core::serialize::IDataRepository& repository);
};

} // namespace events::calendar
