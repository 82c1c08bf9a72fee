#pragma once

#include "game/economy/api/ungiven_rewards.h"

namespace economy::ungiven_rewards {

// What is saved, each list in the order in which it grew.
struct ProcessUngivenRewardsUserDataProvider {
    std::vector<UngivenRewardUserDataModel> rewards;
    std::vector<UngivenChestRewardUserDataModel> chest_rewards;
    std::vector<UncompletedPurchaseUserDataModel> uncompleted_purchases;

    void Serialize(core::serialize::IDataRepository& repository) const;
    bool DeSerialize(const core::serialize::IDataRepository& repository);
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
