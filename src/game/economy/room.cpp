/*
 * Puts the economy together: it registers the services of each feature and adds `StoreInit` as an
 * entry of the game's start. That entry first checks that all the store's configs are present,
 * then sets up the rewards' visuals and the chests, and last registers the reward handlers. Other
 * features join in through `IStoreInitShare`, with one call before the rewards are set up and one
 * after.
 */
#include "game/economy/room.h"

#include "game/app/api/server_configs.h"
#include "game/app/api/startup.h"
#include "game/economy/api/chests.h"
#include "game/economy/api/reward_visuals.h"
#include "game/economy/api/store_init.h"
#include "game/economy/boosters/room.h"
#include "game/economy/chests/room.h"
#include "game/economy/debug/pages.h"
#include "game/economy/energy/room.h"
#include "game/economy/gifts/room.h"
#include "game/economy/offers/room.h"
#include "game/economy/rewards/room.h"
#include "game/economy/ungiven_rewards/room.h"
#include "game/game_foundation/logger/project_logger.h"

namespace economy {
namespace {

using app::server_configs::IServerConfigsManager;
using app::startup::Entry;
using game_foundation::logger::ProjectLogger;

// When one of the configs is missing nothing is set up, and no reward is granted in this run.
void StoreInit(IServerConfigsManager& configs, rewards::IRewardDependenciesManager& dependencies,
               rewards::IRewardsManager& rewards, chests::IChestsManager& chests,
               game_foundation::expressions::IExpressionsEvaluator& expressions,
               const std::vector<IStoreInitShare*>& shares) {
    // All eight names are checked before anything is changed, so a missing config cannot leave the
    // store half set up. Some of them, such as "store_config", are not read here, yet their
    // absence stops the rewards too.
    for (const char* const name :
         {"in_app_config", "chests_config", "reward_ratings_config", "store_config", "store_layout_config",
          "rewards_visual_config", "visualized_rewards_config", "free_products_config"})
        if (!configs.HasConfig(name)) return ProjectLogger::LogError("Not found configs for store");

    for (IStoreInitShare* const share : shares) share->BeforeRewards();
    // Comes before `GetRewardControllers` below, so that the handlers are asked for only once the
    // visuals have been handed over.
    dependencies.Initialize(configs.GetConfig<rewards::RewardsVisualProvider>("rewards_visual_config"),
                            configs.GetConfig<rewards::VisualizedRewardsProvider>("visualized_rewards_config"));
    chests.Initialize(expressions, configs.GetConfig<chests::ChestsConfigModel>("chests_config"),
                      configs.GetConfig<chests::RewardRatingsConfigModel>("reward_ratings_config"),
                      std::make_unique<game_foundation::random::RandomProvider>());
    // `Register` replaces a handler of the same type, so of two with one type the later in this
    // list stays.
    for (const auto& handler : dependencies.GetRewardControllers()) rewards.Register(handler);
    // From here on the shares can rely on the chests being initialized and the handlers
    // registered.
    for (IStoreInitShare* const share : shares) share->AfterRewards();
}

} // namespace

void RegisterTypes(engine::TypeList& types) { rewards::RegisterTypes(types); }

void RegisterServices(engine::Container& services) {
    rewards::RegisterServices(services);
    boosters::RegisterServices(services);
    chests::RegisterServices(services);
    energy::RegisterServices(services);
    offers::RegisterServices(services);
    gifts::RegisterServices(services);
    ungiven_rewards::RegisterServices(services);
    AddDebugPages(services);
    AddEntry(services, Entry::StoreInit, StoreInit);
}

} // namespace economy
