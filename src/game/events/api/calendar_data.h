// The config "calendar_config": items, and the windows of time in which each may begin. All dates are UTC.
#pragma once

#include "game/game_foundation/expressions/expressions.h"
#include "library/core/serialize/saved_record.h"

namespace events::calendar {

struct CalendarDateTimeDataModel {
    static constexpr const char* Format = "dd.MM.yyyy HH:mm";
    // None when the text was no such date.
    std::optional<engine::DateTime> date_time;

    bool IsValid() const { return date_time.has_value(); }
    // The present minute of the device's wall clock.
    void SetDefaultDateTime();

    void Serialize(core::serialize::IDataRepository& repository) const;
    bool DeSerialize(const core::serialize::IDataRepository& repository);
};

struct CalendarDurationDataModel : core::serialize::SavedRecord<CalendarDurationDataModel> {
    int seconds = 0;

    // To the nearest second.
    static CalendarDurationDataModel From(engine::TimeSpan span);
    engine::TimeSpan TimeSpan() const { return engine::TimeSpan::Seconds(seconds); }
    static void Keys(auto& key, auto& model) { key("Time", model.seconds); }
};
using CalendarDelayDataModel = CalendarDurationDataModel;

struct CalendarIntervalDescriptionDataModel : core::serialize::SavedRecord<CalendarIntervalDescriptionDataModel> {
    // When the first window opens.
    CalendarDateTimeDataModel start_date;
    CalendarDurationDataModel duration;
    // An activation lasts for `event_duration`; else for the rest of its window.
    bool is_custom_event_duration = false;
    CalendarDurationDataModel event_duration;
    // Whether another window opens after every `delay`.
    bool is_recurrent = false;
    CalendarDelayDataModel delay;

    static void Keys(auto& key, auto& model) {
        key("StartDate", model.start_date);
        key("Duration", model.duration);
        key("IsCustomEventDuration", model.is_custom_event_duration);
        key("EventDuration", model.event_duration);
        key("IsRecurrent", model.is_recurrent);
        key("Delay", model.delay);
    }
};

struct CalendarLaunchDescriptionDataModel : core::serialize::SavedRecord<CalendarLaunchDescriptionDataModel> {
    std::string item_id;
    CalendarIntervalDescriptionDataModel interval_description;

    static void Keys(auto& key, auto& model) {
        key("ItemId", model.item_id);
        key("IntervalDescription", model.interval_description);
    }
};

// A condition that is left out is false.
struct CalendarItemCommonDataModel : core::serialize::SavedRecord<CalendarItemCommonDataModel> {
    std::string id;
    // At most one item of a group is active. Those without a group are one group, too.
    std::string group;
    game_foundation::expressions::ExpressionsModel unlock_condition, additional_activate_condition,
        early_deactivate_condition;

    static void Keys(auto& key, auto& model) {
        key("Id", model.id);
        key("Group", model.group);
        key("UnlockCondition", model.unlock_condition);
        key("AdditionalActivateCondition", model.additional_activate_condition);
        key("EarlyDeactivateCondition", model.early_deactivate_condition);
    }
};

struct CalendarItemDataModel : core::serialize::SavedRecord<CalendarItemDataModel> {
    CalendarItemCommonDataModel common_data;
    std::vector<CalendarIntervalDescriptionDataModel> interval_descriptions;

    static void Keys(auto& key, auto& model) {
        key("CommonData", model.common_data);
        key("IntervalDescriptions", model.interval_descriptions);
    }
};

struct CalendarItemsDataModel : core::serialize::SavedRecord<CalendarItemsDataModel> {
    std::vector<CalendarItemDataModel> items;

    // For editing tools. Writes the first item with that group and id under the key "calendar_event_item", and returns
    // it; null when there is none.
    const CalendarItemDataModel* SerializeItem(core::serialize::IDataRepository& repository, std::string_view group,
                                               std::string_view id) const;
    // False when there is no item at that place.
    bool DeSerializeItem(const core::serialize::IDataRepository& repository, int index);

    static void Keys(auto& key, auto& model) { key("Items", model.items); }
};

struct CalendarDataModel : core::serialize::SavedRecord<CalendarDataModel> {
    CalendarItemsDataModel available_items;

    static void Keys(auto& key, auto& model) { key("CalendarItemsDataModel", model.available_items); }
};

} // namespace events::calendar
