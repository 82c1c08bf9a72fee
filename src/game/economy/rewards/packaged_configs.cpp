#include "game/economy/rewards/packaged_configs.h"

#include "game/economy/api/reward_previews.h"
#include "game/economy/first_with.h"

namespace economy::rewards {

const RewardStringFormatModel* RewardsStringFormatProvider::GetStringFormat(std::string_view reward) const {
    return FirstWith(formats, &RewardStringFormatModel::reward_type, reward);
}

const RewardAnimationDelayModel& RewardsAnimationDelayProvider::GetDelays(std::string_view reward_view_type) const {
    if (const auto* found = FirstWith(delays, &RewardAnimationDelayModel::reward_view_type, reward_view_type))
        return *found;
    throw engine::KeyError("Animation delay for reward view type '" + std::string(reward_view_type) +
                           "' was not found.");
}

const RewardDescriptionModel* RewardsDescriptionDataProvider::GetDescription(std::string_view reward) const {
    return FirstWith(descriptions, &RewardDescriptionModel::id, reward);
}

void RewardsDescriptionDataProvider::OnLoaded() {
    for (const RewardDescriptionModel& description : descriptions)
        if (GetDescription(description.id) != &description)
            throw engine::KeyError("the reward '" + description.id + "' is described twice");
}

const RewardsPreviewVisualModel& RewardsPreviewVisualProvider::GetPreviewModel(
    RewardPreviewOrientation orientation) const {
    if (previews.empty()) throw engine::NullError("RewardsPreviewVisualModel is null");
    if (const auto* found = FirstWith(previews, &RewardsPreviewVisualModel::preview_orientation, orientation))
        return *found;
    throw engine::KeyError("Not find orientation: " + engine::ToText(orientation) + " in RewardsPreviewVisualModel");
}

} // namespace economy::rewards
