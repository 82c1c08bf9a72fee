/*
 * Settles the cost of one booster run, from the stock if possible and otherwise by a purchase.
 */
#include "game/screens/puzzle/boosters/till.h"

#include "game/economy/api/booster_configs.h"
#include "game/economy/api/reward_names.h"

namespace screens::puzzle {

using economy::boosters::BoosterType;
using economy::rewards::RewardModificationReason;
using economy::rewards::RewardsMetaConst;
using game_foundation::user_data::UserProfileItemType;

BoosterTill::Payment BoosterTill::Pay(BoosterType type) {
    if (storage_.GetAmount(type) < 1) {
        if (!storage_.DoNotAskBeforeBuyBooster(type)) return Payment::AskFirst;
        const auto* const price = storage_.GetBoosterPriceData(type);
        // A booster without a price cannot be bought and is reported like a lack of money;
        // CurrencyOf then gives Unknown.
        if (!price || !BuyBooster(type, *price, wallet_, storage_)) return Payment::TooLittleMoney;
    }
    // Both paths meet here: a booster bought just now is used up like one from the stock.
    storage_.Use(type, {RewardModificationReason::Game, RewardsMetaConst::UseBoosterDescription(type)});
    return Payment::Done;
}

UserProfileItemType BoosterTill::CurrencyOf(BoosterType type) const {
    const auto* const price = storage_.GetBoosterPriceData(type);
    return price ? price->price_type : UserProfileItemType::Unknown;
}

} // namespace screens::puzzle
