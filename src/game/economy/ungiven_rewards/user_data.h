#pragma once

#include "game/economy/api/ungiven_rewards.h"
#include "library/core/serialize/saved_record.h"

namespace economy::ungiven_rewards {

// What is saved, each list in the order in which it grew.
struct ProcessUngivenRewardsUserDataProvider : core::serialize::SavedRecord<ProcessUngivenRewardsUserDataProvider> {
    std::vector<UngivenRewardUserDataModel> rewards;
    std::vector<UngivenChestRewardUserDataModel> chest_rewards;
    std::vector<UncompletedPurchaseUserDataModel> uncompleted_purchases;

    static void Keys(auto& key, auto& model) {
        key("rewards", model.rewards);
        key("chest_rewards", model.chest_rewards);
        key("uncompleted_purchases", model.uncompleted_purchases);
    }
};

// False when no entry's field has this id.
template <class Entry>
bool RemoveFirst(std::vector<Entry>& entries, std::string Entry::* field, std::string_view id) {
    const auto first = std::ranges::find(entries, id, field);
    if (first == entries.end()) return false;
    entries.erase(first);
    return true;
}

} // namespace economy::ungiven_rewards
