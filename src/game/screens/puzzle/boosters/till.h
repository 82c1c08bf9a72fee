// Paying for a booster that is about to run.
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
    // With one that the player has; else with money, if he does not want to be asked.
    Payment Pay(economy::boosters::BoosterType type);
    game_foundation::user_data::UserProfileItemType CurrencyOf(economy::boosters::BoosterType type) const;

private:
    bool TryToBuy(economy::boosters::BoosterType type);

    economy::boosters::IBoosterStorageFacade& storage_;
    game_foundation::user_data::IUserProfileDataProvider& wallet_;
};

} // namespace screens::puzzle
