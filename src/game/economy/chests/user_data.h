// What is saved of a player's chests.
#pragma once

#include "engine/base/event.h"
#include "library/core/serialize/data_repository.h"

namespace economy::chests {

struct ChestPityTimerUserDataModel {
    std::string id;
    int timer = 0;

    void Serialize(core::serialize::IDataRepository& repository) const;
    bool DeSerialize(const core::serialize::IDataRepository& repository);
};

// Pity timers are kept under the id of their chest, open counts under the type of their grant.
struct ChestUserDataModel {
    std::string chest_type;
    int open_count = 0;
    std::vector<ChestPityTimerUserDataModel> pity_timers;

    void Serialize(core::serialize::IDataRepository& repository) const;
    bool DeSerialize(const core::serialize::IDataRepository& repository);
};

// Reading a record that is not there makes it, and tells nobody.
class ChestUserDataProvider {
public:
    // With the key of the record.
    engine::Event<const std::string&> Changed;

    int GetOpenChestCount(std::string_view key) { return Record(key).open_count; }
    void IncOpenChestCount(const std::string& key);

    int GetChestPityTimer(std::string_view chest_id, std::string_view timer_id);
    // The new count.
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
