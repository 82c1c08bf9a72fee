/*
 * Reads and writes the calendar's dates as text, turns time spans into whole seconds, and lets an
 * editing tool store or load a single item.
 */
#include "engine/base/numbers.h"
#include "game/events/api/calendar_data.h"

namespace events::calendar {

using core::serialize::IDataRepository;

void CalendarDateTimeDataModel::SetDefaultDateTime() {
    // Going through the text drops the seconds, so the date equals what is read back after saving.
    date_time = engine::ParseDateTime(engine::Format(engine::Clock::LocalNow(), Format), Format);
}

void CalendarDateTimeDataModel::Serialize(IDataRepository& repository) const {
    // Without a date the pattern itself is written, which reads back as no date.
    repository.Put("DateTime", date_time ? engine::Format(*date_time, Format) : Format);
}

bool CalendarDateTimeDataModel::DeSerialize(const IDataRepository& repository) {
    date_time = engine::ParseDateTime(repository.Get("DateTime", ""), Format);
    // Unreadable text is no failure here; it shows in `IsValid`.
    return true;
}

CalendarDurationDataModel CalendarDurationDataModel::From(engine::TimeSpan span) {
    // With the default rounding mode halves go to the even second: 2.5 gives 2.
    return {.seconds = engine::Saturated<int>(std::nearbyint(span.TotalSeconds()))};
}

const CalendarItemDataModel* CalendarItemsDataModel::SerializeItem(IDataRepository& repository, std::string_view group,
                                                                   std::string_view id) const {
    for (const CalendarItemDataModel& item : items)
        if (item.common_data.id == id && item.common_data.group == group) {
            repository.Put("calendar_event_item", item);
            return &item;
        }
    return nullptr;
}

bool CalendarItemsDataModel::DeSerializeItem(const IDataRepository& repository, int index) {
    return index >= 0 && index < std::ssize(items) && items[index].DeSerialize(repository);
}

} // namespace events::calendar
