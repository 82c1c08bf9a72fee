/*
 * Makes the rewards' data assets and services known to the container. Three configs are bound to
 * their asset paths under one folder, and the managers are registered behind the interfaces by
 * which the rest of the economy asks for them. No handler is registered with the manager here:
 * that happens when the store starts and its configs are there.
 */
#include "game/economy/rewards/room.h"

#include "engine/assets/registration.h"
#include "game/economy/api/reward_previews.h"
#include "game/economy/rewards/deferred_storage.h"
#include "game/economy/rewards/dependencies_manager.h"
#include "game/economy/rewards/rewards_manager.h"

namespace economy::rewards {

void RegisterTypes(engine::TypeList& types) {
    // `RewardsPreviewVisualProvider` is added as a type only; `RegisterServices` binds no asset to
    // it.
    types.Add<RewardsStringFormatProvider, RewardsAnimationDelayProvider, RewardsDescriptionDataProvider,
              RewardsPreviewVisualProvider>();
}

void RegisterServices(engine::Container& services) {
    using engine::assets::RegisterDataAssetResource;
    // Asked for at once, so the container must be able to give the assets before this runs.
    auto& assets = services.Get<engine::assets::Assets>();
    const std::string folder = "Configs/Rewards/";
    RegisterDataAssetResource<RewardsStringFormatProvider>(services, assets, folder + "RewardsStringFormatConfig");
    RegisterDataAssetResource<RewardsAnimationDelayProvider>(services, assets, folder + "RewardsAnimationDelayConfig");
    RegisterDataAssetResource<RewardsDescriptionDataProvider>(services, assets,
                                                              folder + "RewardsDescriptionDataProvider");
    services.Add<RewardsManager>().As<IRewardsManager>();
    services.Add<RewardDeferredStorage>().As<IRewardDeferredStorage>();
    services.Add<RewardHandlers>();
    services.Add<RewardDependenciesManager>().As<IRewardDependenciesManager>();
}

} // namespace economy::rewards
