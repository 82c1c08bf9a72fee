/*
 * Decides where the preview of a tapped reward opens, and shows it by means of one boolean state
 * per orientation. The loaders built here share these states: showing sets the state of the chosen
 * orientation to true, and hiding or cancelling that preview sets it back to false. The bubble's
 * place has to be set before the preview is shown, or the choice falls back to a fixed
 * orientation.
 */
#include "game/window_layer/reward_views/reward_bubble.h"

namespace window_layer::reward_views {

using enum RewardPreviewOrientation;

// In world units, to each side: a bubble this close to the middle counts as standing in it.
constexpr float middle_band = 1;

RewardBubbleViewModel::RewardBubbleViewModel(RewardPreviewServices services, economy::rewards::RewardModel reward,
                                             Place previews_holder, Place restriction,
                                             std::string empty_reward_description_key)
    : services_(services),
      action_{std::move(reward), nullptr, std::move(empty_reward_description_key)},
      previews_holder_(previews_holder),
      restriction_(restriction) {
    // Each orientation needs its state from the start: the loaders are built by walking this map,
    // and showing a preview uses the entry without a null check.
    for (const auto orientation : {TopLeft, TopCenter, TopRight, BottomLeft, BottomCenter, BottomRight})
        states_[orientation] = std::make_shared<ui_framework::values::DynamicValueModel<bool>>();
}

void RewardBubbleViewModel::SetRectRestrictions(Place restriction) {
    // A later restriction replaces the earlier one, whereas the first holder that is set stays.
    if (restriction) restriction_ = restriction;
}

void RewardBubbleViewModel::SetRewardsPreviewHolder(Place holder) {
    if (!previews_holder_) previews_holder_ = holder;
}

std::vector<std::shared_ptr<RewardsPreviewLoaderViewModel>> RewardBubbleViewModel::RewardsPreviewLoaderModels() {
    std::vector<std::shared_ptr<RewardsPreviewLoaderViewModel>> loaders;
    for (const auto& [orientation, state] : states_) {
        const auto preview =
            std::make_shared<RewardsPreviewViewModel>(services_, orientation, action_, previews_holder_);
        // Both ways of closing reset the same state. The handler holds its own share of it, and
        // loaders from separate calls use the same states, so they open and close together.
        for (auto* const closed : {&preview->HidePreviewReward, &preview->CancelPreviewReward})
            closings_ += closed->Subscribe([state] { state->SetValue(false); });
        loaders.push_back(std::make_shared<RewardsPreviewLoaderViewModel>(preview, state));
    }
    return loaders;
}

RewardPreviewOrientation RewardBubbleViewModel::DetectRewardPreviewOrientation() const {
    // Without both rectangles there is nothing to compare, so a fixed orientation serves.
    if (!restriction_ || !action_.bind_transform) return TopRight;
    // Takes the middle of the rectangle, not the object's position, so that the pivot doesn't sway
    // the comparison.
    const auto centre = [](const Place& place) { return place->ToWorld(place->Rect().Centre()); };
    const engine::Vector3 middle = centre(restriction_), bubble = centre(action_.bind_transform);
    const bool is_right = bubble.x > middle.x + middle_band;
    // A bubble exactly level with the middle gets one of the bottom orientations.
    if (bubble.y > middle.y) return is_right ? TopRight : TopCenter;
    return is_right ? BottomRight : BottomCenter;
}

} // namespace window_layer::reward_views
