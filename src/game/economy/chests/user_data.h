// What is saved of a player's chests.
#pragma once

#include "engine/base/event.h"
#include "library/core/serialize/saved_record.h"

namespace economy::chests {

struct ChestPityTimerUserDataModel : core::serialize::SavedRecord<ChestPityTimerUserDataModel> {
    std::string id;
    int timer = 0;

    static void Keys(auto& key, auto& model) {
        key("id", model.id);
        key("timer", model.timer);
    }
};

// `chest_type` is the id of a chest in a record of pity timers, and the type of a grant in a record of open counts.
struct ChestUserDataModel : core::serialize::SavedRecord<ChestUserDataModel> {
    std::string chest_type;
    int open_count = 0;
    std::vector<ChestPityTimerUserDataModel> pity_timers;

    static void Keys(auto& key, auto& model) {
        key("chest_type", model.chest_type);
        key("open_count", model.open_count);
        key("pity_timers", model.pity_timers);
    }
};

// Reading a record that does not exist creates it, without raising `Changed`.
class ChestUserDataProvider {
public:
    // Raised with the key of the record that changed.
    engine::Event<const std::string&> Changed;

    int GetOpenChestCount(std::string_view key) { return Record(key).open_count; }
    void IncOpenChestCount(const std::string& key);

    int GetChestPityTimer(std::string_view chest_id, std::string_view timer_id);
    // Returns the new count.
    int IncChestPityTimer(const std::string& chest_id, const std::string& timer_id);
    void ResetChestPityTimer(const std::string& chest_id, const std::string& timer_id) {
        SetTimer(chest_id, timer_id, 0);
    }

    void Serialize(core::serialize::IDataRepository& repository) const;
    bool DeSerialize(const core::serialize::IDataRepository& repository);

private:
    ChestUserDataModel& Record(std::string_view key);
    void SetTimer(const std::string& chest_id, const std::string& timer_id, int count);

    std::map<std::string, ChestUserDataModel> records_;
};

} // namespace economy::chests
