// Takes the payment for a booster that is about to run.
#pragma once

#include "game/economy/api/boosters.h"
#include "game/game_foundation/user_data/currencies.h"

namespace screens::puzzle {

class BoosterTill {
public:
    BoosterTill(economy::boosters::IBoosterStorageFacade& storage,
                game_foundation::user_data::IUserProfileDataProvider& wallet)
        : storage_(storage), wallet_(wallet) {}

    enum class Payment { Done, AskFirst, TooLittleMoney };
    // Takes a booster from the player's stock. When there is none left, buys one with coins or gems, provided that the
    // player does not want to be asked before.
    Payment Pay(economy::boosters::BoosterType type);
    game_foundation::user_data::UserProfileItemType CurrencyOf(economy::boosters::BoosterType type) const;

private:
    economy::boosters::IBoosterStorageFacade& storage_;
    game_foundation::user_data::IUserProfileDataProvider& wallet_;
};

} // namespace screens::puzzle
