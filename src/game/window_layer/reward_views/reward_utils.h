#pragma once

#include "game/app/api/localization.h"
#include "game/economy/api/reward_visuals.h"

namespace window_layer::reward_views {

struct RewardUtils {
    // The text beside a reward's picture, such as "x3", "1 250" or "1h 30m". A reward without a format has its name
    // there, or nothing.
    static std::string GetRewardAmountText(const economy::rewards::IRewardVisualDataModel& visual,
                                           const app::localization::ILocalizationModuleFacade& localization);
    static std::optional<std::string> GetRewardDescriptionKeyOrNull(
        const economy::rewards::IRewardDependenciesManager& rewards, const economy::rewards::RewardModel& reward);
};

} // namespace window_layer::reward_views
