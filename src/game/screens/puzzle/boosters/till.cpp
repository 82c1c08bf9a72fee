#include "game/screens/puzzle/boosters/till.h"

#include "game/economy/api/booster_configs.h"

namespace screens::puzzle {

using economy::boosters::BoosterType;
using economy::rewards::RewardModificationReason;
using game_foundation::user_data::UserProfileItemType;

BoosterTill::Payment BoosterTill::Pay(BoosterType type) {
    if (storage_.GetAmount(type) < 1) {
        if (!storage_.DoNotAskBeforeBuyBooster(type)) return Payment::AskFirst;
        if (!TryToBuy(type)) return Payment::TooLittleMoney;
    }
    storage_.Use(type, {RewardModificationReason::Game, "UseBooster_" + engine::ToText(type)});
    return Payment::Done;
}

UserProfileItemType BoosterTill::CurrencyOf(BoosterType type) const {
    const auto* const price = storage_.GetBoosterPriceData(type);
    return price ? price->price_type : UserProfileItemType::Unknown;
}

bool BoosterTill::TryToBuy(BoosterType type) {
    auto* const money = wallet_.GetItemByType(CurrencyOf(type));
    if (!money) return false;
    const int price = storage_.GetBoosterPriceData(type)->amount;
    if (!money->IsEnough(price)) return false;
    const std::string description = "BuyBooster_" + engine::ToText(type);
    money->ChangeValue(-price, {RewardModificationReason::Game, description});
    storage_.Add(type, 1, {RewardModificationReason::Game, description});
    return true;
}

} // namespace screens::puzzle
