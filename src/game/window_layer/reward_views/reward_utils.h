// What is written beside a reward.
#pragma once

#include "game/app/api/localization.h"
#include "game/economy/api/reward_visuals.h"

namespace window_layer::reward_views {

struct RewardUtils {
    // "x3", "1 250", "1h 30m"; for a reward without a format its name, if it has one.
    static std::string GetRewardAmountText(const economy::rewards::IRewardVisualDataModel& visual,
                                           const app::localization::ILocalizationModuleFacade& localization);
    static std::optional<std::string> GetRewardDescriptionKeyOrNull(
        const economy::rewards::IRewardDependenciesManager& rewards, const economy::rewards::RewardModel& reward);
};

} // namespace window_layer::reward_views
