// The handlers for every kind of reward that the game knows.
#pragma once

#include "game/ads/api/ad_manager.h"
#include "game/economy/api/chests.h"
#include "game/economy/api/deferred_rewards.h"
#include "game/economy/api/energy.h"
#include "game/economy/api/reward_handlers.h"
#include "game/social/api/user_presentation.h"

namespace economy::rewards {

class RewardHandlers {
public:
    using List = std::vector<std::shared_ptr<IRewardController>>;

    RewardHandlers(game_foundation::user_data::IUserProfileDataProvider& wallet, IRewardDeferredStorage& deferred,
                   energy::IEnergyRefillSettingsProvider& energy_settings, energy::IEnergyFlowController& energy_flow,
                   energy::IUnlimitedEnergyManager& unlimited_energy, chests::IChestsManager& chests,
                   boosters::IBoosterStorageFacade& boosters, ads::IAdManager& ads,
                   social::user_presentation::IUserPresentationFacade& presentation)
        : wallet_(wallet),
          deferred_(deferred),
          energy_settings_(energy_settings),
          energy_flow_(energy_flow),
          unlimited_energy_(unlimited_energy),
          chests_(chests),
          boosters_(boosters),
          ads_(ads),
          presentation_(presentation) {}

    // Makes all handlers, among them one for each chest and each avatar that is locked now.
    List Make();

private:
    void AddCurrencies(List& handlers);
    void AddEnergy(List& handlers);
    void AddChests(List& handlers);
    void AddUnlimitedEnergy(List& handlers);
    void AddBoosters(List& handlers);
    void AddAdRemoval(List& handlers);
    void AddAvatars(List& handlers);

    // Tells the item's counter that the amount is on its way. Null, and nothing is told, when the wallet has no such
    // item.
    game_foundation::user_data::IUserProfileItem* Announce(game_foundation::user_data::UserProfileItemType type,
                                                           int amount);

    game_foundation::user_data::IUserProfileDataProvider& wallet_;
    IRewardDeferredStorage& deferred_;
    energy::IEnergyRefillSettingsProvider& energy_settings_;
    energy::IEnergyFlowController& energy_flow_;
    energy::IUnlimitedEnergyManager& unlimited_energy_;
    chests::IChestsManager& chests_;
    boosters::IBoosterStorageFacade& boosters_;
    ads::IAdManager& ads_;
    social::user_presentation::IUserPresentationFacade& presentation_;
};

} // namespace economy::rewards
