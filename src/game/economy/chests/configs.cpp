/*
 * Answers small questions about the chest configs: the full id of a reward that resets a pity
 * timer, and the place and rating of a reward.
 */
#include "game/economy/api/chest_configs.h"
#include "game/economy/api/reward_names.h"

namespace economy::chests {

std::string PityTimerResetDataModel::FullRewardId() const {
    return rewards::RewardsNamesHelper::CombineRewardType(reward_tag, reward);
}

// Searches from the end, so the last of several descriptions with the same id counts. An unknown
// id gets the largest int, which sorts it behind all known ones and makes GetRating return 0.
int RewardRatingsConfigModel::GetOrder(std::string_view id) const {
    for (int place = int(descriptions.size()) - 1; place >= 0; --place)
        if (descriptions[place].id == id) return place;
    return std::numeric_limits<int>::max();
}

int RewardRatingsConfigModel::GetRating(std::string_view id) const {
    const int place = GetOrder(id);
    return place < std::ssize(descriptions) ? descriptions[place].rating : 0;
}

} // namespace economy::chests
