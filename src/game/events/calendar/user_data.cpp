/*
 * Moves the calendar's records into a saved repository and back. The records are saved without
 * their map keys, so loading files each one under its own id.
 */
#include "game/events/calendar/user_data.h"

namespace events::calendar {

CalendarItemUserDataModel& CalendarUserData::GetItemById(const std::string& id) {
    // A new record must carry its id from the start, since that field is all that loading has to
    // rebuild the key.
    return all_items.try_emplace(id, CalendarItemUserDataModel{.id = id}).first->second;
}

void CalendarUserData::Serialize(core::serialize::IDataRepository& repository) const {
    repository.Put("AllItems", std::views::values(all_items));
    repository.Put("ActiveItems", std::vector(active_items.begin(), active_items.end()));
    repository.Put("UnlockedItems", std::vector(unlocked_items.begin(), unlocked_items.end()));
}

bool CalendarUserData::DeSerialize(const core::serialize::IDataRepository& repository) {
    const auto ids = [&](std::string_view key) {
        const auto list = repository.Get(key, std::vector<std::string>());
        return std::set(list.begin(), list.end());
    };
    all_items.clear();
    // Of two saved records with the same id, the later one wins.
    for (const auto& item : repository.GetArray<CalendarItemUserDataModel>("AllItems")) all_items[item.id] = item;
    active_items = ids("ActiveItems");
    unlocked_items = ids("UnlockedItems");
    return true;
}

} // namespace events::calendar
