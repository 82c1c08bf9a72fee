/*
 * Makes the reward preview windows and the reward services known to the engine. Both functions go
 * through the same WindowList, so a view added to that list reaches type and service registration
 * together.
 */
#include "game/feature_windows/reward_previews/room.h"

#include "game/feature_windows/reward_previews/bubble_window.h"
#include "game/window_layer/scenarios/window_list.h"

namespace feature_windows::reward_previews {

// clang-format off
using Windows = WindowList<
    BubbleWindowScenario,
    BubbleWindowView,
    BubbleView,
    BubbleRewardTemplateView,
    ShopRewardView,
    RewardBubbleView,
    RewardsPreviewLoaderView,
    RewardsPreviewView,
    ChestRewardPreviewView,
    RewardDescriptionPreviewView,
    RewardTemplateHolderView>;
// clang-format on

void RegisterTypes(engine::TypeList& types) { Windows::RegisterTypes(types); }

void RegisterServices(engine::Container& services) {
    // All three dependencies are looked up inside the factory, from the container handed to it, so
    // that container must be able to supply them by the time the factory runs.
    services.Add<RewardServices>([](engine::Container& all) {
        return std::make_unique<RewardServices>(all.Get<app::localization::ILocalizationModuleFacade>(),
                                                all.Get<economy::rewards::IRewardDependenciesManager>(),
                                                all.Get<economy::chests::IChestsManager>());
    });
    Windows::RegisterServices(services);
}

} // namespace feature_windows::reward_previews
