#pragma once

#include "game/economy/api/ungiven_rewards.h"
#include "library/core/serialize/saved_record.h"

namespace economy::ungiven_rewards {

// The saved rewards, chests and purchases that wait, each list with the oldest first.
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

// Removes the first entry whose field has this id; false when there is none.
template <class Entry>
bool RemoveFirst(std::vector<Entry>& entries, std::string Entry::* field, std::string_view id) {
    const auto first = std::ranges::find(entries, id, field);
    if (first == entries.end()) return false;
    entries.erase(first);
    return true;
}

} // namespace economy::ungiven_rewards
