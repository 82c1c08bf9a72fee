/*
 * Finds entries in the packaged reward configs by their key. Formats and descriptions are optional
 * and come back as null when missing, while missing delays and previews throw. Results point into
 * the config's own lists and hold only while those stay unchanged.
 */
#include "game/economy/rewards/packaged_configs.h"

#include "engine/base/first_with.h"
#include "game/economy/api/reward_previews.h"

namespace economy::rewards {

const RewardStringFormatModel* RewardsStringFormatProvider::GetStringFormat(std::string_view reward) const {
    return engine::FirstWith(formats, &RewardStringFormatModel::reward_type, reward);
}

// Returns a reference, so a missing view type can only be reported by throwing.
const RewardAnimationDelayModel& RewardsAnimationDelayProvider::GetDelays(std::string_view reward_view_type) const {
    if (const auto* found = engine::FirstWith(delays, &RewardAnimationDelayModel::reward_view_type, reward_view_type))
        return *found;
    throw engine::KeyError("Animation delay for reward view type '" + std::string(reward_view_type) +
                           "' was not found.");
}

const RewardDescriptionModel* RewardsDescriptionDataProvider::GetDescription(std::string_view reward) const {
    return engine::FirstWith(descriptions, &RewardDescriptionModel::id, reward);
}

void RewardsDescriptionDataProvider::OnLoaded() {
    // GetDescription returns the first entry with an id, so a later duplicate finds an address
    // other than its own. With ids a, b, a the third entry finds the first, and loading fails.
    for (const RewardDescriptionModel& description : descriptions)
        if (GetDescription(description.id) != &description)
            throw engine::KeyError("the reward '" + description.id + "' is described twice");
}

const RewardsPreviewVisualModel& RewardsPreviewVisualProvider::GetPreviewModel(
    RewardPreviewOrientation orientation) const {
    // An empty list has its own error, which tells a config without previews from one that lacks
    // just this orientation.
    if (previews.empty()) throw engine::NullError("RewardsPreviewVisualModel is null");
    if (const auto* found = engine::FirstWith(previews, &RewardsPreviewVisualModel::preview_orientation, orientation))
        return *found;
    throw engine::KeyError("Not find orientation: " + engine::ToText(orientation) + " in RewardsPreviewVisualModel");
}

} // namespace economy::rewards
