/*
 * Registers the scenarios and views of the reward windows from one shared list, so both steps work
 * from the same set of classes. A new window belongs in that list and not in the functions below
 * it.
 */
#include "game/feature_windows/reward_windows/room.h"

#include "game/feature_windows/reward_windows/reward_scenarios.h"
#include "game/feature_windows/reward_windows/single_rewards.h"
#include "game/window_layer/scenarios/window_list.h"

namespace feature_windows::reward_windows {

// clang-format off
using Windows = WindowList<
    RewardWindowScenario,
    RewardWindowView,
    ChestRewardWindowScenario,
    ChestRewardWindowView,
    RewardWindowAutoFlowScenario,
    RewardWindowAutoFlowView,
    NoAdsRewardWindowScenario,
    OneTimeRewardWindowScenario,
    OneTimeRewardWindowView,
    RewardGridView,
    FixedRewardsConfigurationView,
    GridRewardsConfigurationView,
    RewardHolderView,
    RewardView>;
// clang-format on

void RegisterTypes(engine::TypeList& types) { Windows::RegisterTypes(types); }

void RegisterServices(engine::Container& services) {
    // Neither a scenario nor a view of the list, so it needs a line of its own.
    services.Add<RewardDelivery>();
    Windows::RegisterServices(services);
}

} // namespace feature_windows::reward_windows
