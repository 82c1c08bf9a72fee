/*
 * Sells one booster for an item in the player's wallet. A missing wallet item or too small a
 * balance returns false before anything is changed.
 */
#include "game/economy/api/booster_configs.h"
#include "game/economy/api/reward_names.h"

namespace economy::boosters {

bool BuyBooster(BoosterType type, const BoosterPriceDataModel& price,
                game_foundation::user_data::IUserProfileDataProvider& wallet, IBoosterStorageFacade& boosters) {
    auto* const money = wallet.GetItemByType(price.price_type);
    if (!money || !money->IsEnough(price.amount)) return false;
    constexpr auto reason = rewards::RewardModificationReason::Game;
    const std::string description = rewards::RewardsMetaConst::BuyBoosterDescription(type);
    // The payment and the booster carry the same reason and description, so the two changes can be
    // matched with each other.
    money->ChangeValue(-price.amount, {reason, description});
    boosters.Add(type, 1, {reason, description});
    return true;
}

} // namespace economy::boosters
