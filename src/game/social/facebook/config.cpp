/*
 * Adds up the gems in the reward for the first login, which is 0 when it has none.
 */
#include "engine/base/numbers.h"
#include "game/economy/api/reward_names.h"
#include "game/social/api/facebook_config.h"

namespace social::facebook {

int FacebookWrapperConfigModel::FirstLoginGems() const {
    const std::string gems = economy::rewards::RewardsDependenciesUtils::GetRewardName(
        game_foundation::user_data::UserProfileItemType::Gems);
    // Several entries may hold gems: 50 gems, 3 of another item and 20 gems make 70.
    int sum = 0;
    for (const auto& reward : first_login_reward.rewards)
        if (reward.HandlerKey() == gems) sum = engine::SaturatedSum(sum, reward.amount);
    return sum;
}

} // namespace social::facebook
