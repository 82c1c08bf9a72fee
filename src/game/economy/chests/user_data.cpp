/*
 * Keeps an open count and pity timers per key and moves them to and from the save. Reads and
 * changes go through Record, which creates what is missing, and the changes then raise Changed.
 * Loading replaces all records and raises nothing.
 */
#include "game/economy/chests/user_data.h"

#include "engine/base/first_with.h"
#include "engine/base/numbers.h"
#include "engine/base/text.h"

namespace economy::chests {

using core::serialize::IDataRepository;

// An existing record is left as it is. A new one also stores its key in chest_type, which
// DeSerialize checks against the saved name.
ChestUserDataModel& ChestUserDataProvider::Record(std::string_view key) {
    return records_.try_emplace(std::string(key), ChestUserDataModel{.chest_type = std::string(key)}).first->second;
}

void ChestUserDataProvider::IncOpenChestCount(const std::string& key) {
    Record(key).open_count = engine::SaturatedSum(GetOpenChestCount(key), 1);
    Changed.Raise(key);
}

int ChestUserDataProvider::GetChestPityTimer(std::string_view chest_id, std::string_view timer_id) {
    const auto* const found =
        engine::FirstWith(Record(chest_id).pity_timers, &ChestPityTimerUserDataModel::id, timer_id);
    return found ? found->timer : 0;
}

// A timer that is not stored yet counts from 0, so the first call stores and returns 1.
int ChestUserDataProvider::IncChestPityTimer(const std::string& chest_id, const std::string& timer_id) {
    const int count = engine::SaturatedSum(GetChestPityTimer(chest_id, timer_id), 1);
    SetTimer(chest_id, timer_id, count);
    return count;
}

void ChestUserDataProvider::SetTimer(const std::string& chest_id, const std::string& timer_id, int count) {
    auto& timers = Record(chest_id).pity_timers;
    if (auto* const found = engine::FirstWith(timers, &ChestPityTimerUserDataModel::id, timer_id))
        found->timer = count;
    else
        timers.push_back({.id = timer_id, .timer = count});
    Changed.Raise(chest_id);
}

// On the server a name is a step of a dotted path, so it can be neither empty nor dotted. The record knows its own key.
static std::string SavedName(const std::string& key) {
    // The percent sign is replaced first, or the one in "%2E" would be escaped again: "a.b%"
    // becomes "a%2Eb%25". A bare "%" can stand for the empty key because in other names a percent
    // sign is followed by 25 or 2E.
    return key.empty() ? "%" : engine::Replaced(engine::Replaced(key, "%", "%25"), ".", "%2E");
}

void ChestUserDataProvider::Serialize(IDataRepository& repository) const {
    IDataRepository chests;
    for (const auto& [key, record] : records_) chests.Put(SavedName(key), record);
    repository.Put("chests", chests);
}

bool ChestUserDataProvider::DeSerialize(const IDataRepository& repository) {
    records_.clear();
    for (auto& [name, record] : repository.GetDictionary<ChestUserDataModel>("chests")) {
        // When the record's own key does not lead to the name it was stored under, the name
        // becomes the key. A record stored as "daily" with an empty chest_type is thus found under
        // "daily".
        if (name != SavedName(record.chest_type)) record.chest_type = name;
        records_[record.chest_type] = record;
    }
    return true;
}

} // namespace economy::chests
