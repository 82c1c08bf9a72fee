#pragma once

#include "game/window_layer/reward_views/rewards_preview.h"

namespace window_layer::reward_views {

// A reward that can be tapped. It chooses the side to which its preview opens.
class RewardBubbleViewModel final : public ui_framework::bindings::IViewModelMarkup {
public:
    using Place = engine::Ref<engine::ui::RectTransform>;

    // Previews hang below `previews_holder` and stay inside `restriction`. Both may be missing.
    RewardBubbleViewModel(RewardPreviewServices services, economy::rewards::RewardModel reward, Place previews_holder,
                          Place restriction, std::string empty_reward_description_key);

    // A missing one is ignored.
    void SetRectRestrictions(Place restriction);
    bool HasRectRestrictions() const { return bool(restriction_); }
    // The bubble's own place.
    void SetPreviewBindTransform(Place bubble) { action_.bind_transform = bubble; }
    // Only while there is none.
    void SetRewardsPreviewHolder(Place holder);
    void SetEmptyRewardPreviewDescriptionKey(std::string key) {
        action_.empty_reward_preview_description_key = std::move(key);
    }

    // New ones at every call, one for each orientation.
    std::vector<std::shared_ptr<RewardsPreviewLoaderViewModel>> RewardsPreviewLoaderModels();
    void OnShowPreview() { states_[DetectRewardPreviewOrientation()]->SetValue(true); }

private:
    RewardPreviewOrientation DetectRewardPreviewOrientation() const;

    RewardPreviewServices services_;
    RewardPreviewActionModel action_;
    Place previews_holder_, restriction_;
    std::map<RewardPreviewOrientation, std::shared_ptr<ui_framework::values::DynamicValueModel<bool>>> states_;
    engine::Subscriptions closings_;
};

} // namespace window_layer::reward_views
