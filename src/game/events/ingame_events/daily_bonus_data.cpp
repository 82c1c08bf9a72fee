/*
 * Looks up events by id in the config and in the player's records, and adds, removes or reloads
 * those records. The lookups hand out pointers into the containers, so a result lasts only as long
 * as its element.
 */
#include "game/events/ingame_events/daily_bonus_data.h"

namespace events::ingame_events {

using EventRecord = DailyBonusIngameEventUserDataModel;

const DailyBonusIngameEventDataModel* DailyBonusIngameEventModuleDataProvider::GetDailyBonusIngameEventData(
    std::string_view id) const {
    const auto found = std::ranges::find(events, id, &DailyBonusIngameEventDataModel::event_id);
    return found == events.end() ? nullptr : &*found;
}

EventRecord* DailyBonusIngameEventModuleUserDataProvider::GetDailyBonusIngameEventUserData(std::string_view id) {
    const auto found = std::ranges::find(events, id, &EventRecord::event_id);
    return found == events.end() ? nullptr : &*found;
}

EventRecord& DailyBonusIngameEventModuleUserDataProvider::GetOrCreateDailyBonusIngameEventUserData(
    const std::string& id, engine::DateTime start_time) {
    // For an existing record `start_time` is ignored, so activating an event again does not move
    // its start.
    if (EventRecord* const record = GetDailyBonusIngameEventUserData(id)) return *record;
    // The fields not named keep their defaults: not active, not stopped, not completed. The
    // returned reference stays valid when more records are added, as the container is a list.
    return events.emplace_back(EventRecord{.event_start_time = start_time, .event_id = id});
}

void DailyBonusIngameEventModuleUserDataProvider::RemoveDailyBonusIngameEventUserData(std::string_view id) {
    if (const auto found = std::ranges::find(events, id, &EventRecord::event_id); found != events.end())
        events.erase(found);
}

bool DailyBonusIngameEventModuleUserDataProvider::DeSerialize(const core::serialize::IDataRepository& repository) {
    const auto read = repository.GetArray<EventRecord>("events");
    // Replaces the whole list and so destroys the old records; controllers that refer to them must
    // be gone by then.
    events.assign(read.begin(), read.end());
    return true;
}

} // namespace events::ingame_events
