/*
 * Starts the economy's features one by one, each function fetching a feature from the container
 * and handing it its config. All configs are read through the two helpers below, which ask for
 * `TypeConfig::Base`. `StartRewards` and `StartOffers` check for their configs first, and log and
 * leave the feature untouched when one is missing. The others ask for theirs without a check. The
 * services must be registered before any of these functions is called.
 */
#include "game/economy/start.h"

#include "engine/base/container.h"
#include "game/app/api/logger.h"
#include "game/app/api/server_configs.h"
#include "game/economy/api/booster_configs.h"
#include "game/economy/api/chests.h"
#include "game/economy/api/laddered_offer.h"
#include "game/economy/api/offers.h"
#include "game/economy/api/one_time_reward.h"
#include "game/economy/api/reward_visuals.h"

namespace economy {

using app::logger::ProjectLogger;
using app::server_configs::IServerConfigsManager;
using app::server_configs::TypeConfig;
using engine::Container;

// Asks for the same `TypeConfig` as `Config` does. If the two differed, a check could pass for a
// config that is then not the one read.
static bool HasConfig(Container& services, std::string_view name) {
    return services.Get<IServerConfigsManager>().HasConfig(name, TypeConfig::Base);
}

template <class Model>
static Model Config(Container& services, std::string_view name) {
    return services.Get<IServerConfigsManager>().GetConfig<Model>(name, TypeConfig::Base);
}

// Does not look whether the config exists, so a missing one is left to `GetConfig` to deal with.
void StartBoosterUnlocking(Container& services) {
    using namespace boosters;
    services.Get<IBoostersUnlockModuleFacade>().Initialize(
        Config<BoostersUnlockDataProvider>(services, "boosters_unlock_config"));
}

void StartBoosters(Container& services) {
    using namespace boosters;
    services.Get<IBoosterStorageFacade>().Init(Config<BoostersDataConfigModel>(services, "boosters_data_config"));
}

void StartRewards(Container& services) {
    // The check covers the whole store and not just what is read below: without
    // "free_products_config", for instance, there are no chests and no reward handlers either. It
    // runs to its end before the first `Initialize`, so the features are set up together or not at
    // all.
    for (const char* const name :
         {"in_app_config", "chests_config", "reward_ratings_config", "store_config", "store_layout_config",
          "rewards_visual_config", "visualized_rewards_config", "free_products_config"})
        if (!HasConfig(services, name)) return ProjectLogger::LogError("Not found configs for store");

    auto& dependencies = services.Get<rewards::IRewardDependenciesManager>();
    // The visuals are handed over before the handlers are fetched from the same object in the loop
    // at the end.
    dependencies.Initialize(Config<rewards::RewardsVisualProvider>(services, "rewards_visual_config"),
                            Config<rewards::VisualizedRewardsProvider>(services, "visualized_rewards_config"));
    services.Get<chests::IChestsManager>().Initialize(
        services.Get<game_foundation::expressions::IExpressionsEvaluator>(),
        Config<chests::ChestsConfigModel>(services, "chests_config"),
        Config<chests::RewardRatingsConfigModel>(services, "reward_ratings_config"),
        std::make_unique<game_foundation::random::RandomProvider>());
    // Comes last, so rewards find a handler only once the visuals and the chests are set up. Until
    // then `RewardsManager` skips them.
    for (const auto& handler : dependencies.GetRewardControllers())
        services.Get<rewards::IRewardsManager>().Register(handler);
}

void StartOffers(Container& services) {
    using namespace offers;
    if (!HasConfig(services, "offers_config")) return ProjectLogger::LogError("Not found configs for offers");
    // The offers get their config before the purchase listener starts, so the listener never runs
    // ahead of the offers it serves.
    services.Get<IOffersFacade>().Initialize(Config<OffersConfigModel>(services, "offers_config"));
    services.Get<IOffersPurchaseListener>().Initialize();
}

void StartLadderedOffer(Container& services) {
    using namespace gifts;
    services.Get<ILadderedOfferFacade>().Initialize(
        Config<LadderedOfferConfigModel>(services, "laddered_offer_config"));
}

void StartOneTimeReward(Container& services) {
    using namespace gifts;
    services.Get<IOneTimeRewardFacade>().Initialize(
        Config<OneTimeRewardConfigModel>(services, "one_time_reward_config"));
}

} // namespace economy
