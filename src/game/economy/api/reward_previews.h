// The bubbles in which a tapped reward says what it is.
#pragma once

#include "engine/scene/world.h"
#include "library/bundles/references/references.h"

namespace economy::rewards {

NAMED_ENUM(RewardPreviewOrientation, std::int32_t, TopLeft, TopCenter, TopRight, BottomLeft, BottomCenter, BottomRight)

struct RewardsPreviewVisualModel {
    RewardPreviewOrientation preview_orientation = RewardPreviewOrientation::TopLeft;
    bundles::references::SceneObjectReference preview_object;

    static void Describe(auto& type) {
        type.Field("preview_orientation", &RewardsPreviewVisualModel::preview_orientation);
        type.Field("preview_object", &RewardsPreviewVisualModel::preview_object);
    }
};

// The data asset in which the bubble's window finds the bubble for each orientation.
struct RewardsPreviewVisualProvider final : engine::Asset {
    std::vector<RewardsPreviewVisualModel> previews;

    // Throws `NullError` when the list is empty, `KeyError` when it lacks this orientation.
    const RewardsPreviewVisualModel& GetPreviewModel(RewardPreviewOrientation orientation) const;

    static void Describe(auto& type) { type.Field("previews", &RewardsPreviewVisualProvider::previews); }
};

} // namespace economy::rewards
