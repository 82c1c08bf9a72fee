#pragma once

#include "game/window_layer/reward_views/rewards_preview.h"

namespace window_layer::reward_views {

// A reward that the player can tap for a preview. It chooses the side to which the preview opens, so that it stays on
// the screen.
class RewardBubbleViewModel final : public ui_framework::bindings::IViewModelMarkup {
public:
    using Place = engine::Ref<engine::ui::RectTransform>;

    // Previews become children of `previews_holder`. `restriction` is the rectangle that they should stay in. Both may
    // be null.
    RewardBubbleViewModel(RewardPreviewServices services, economy::rewards::RewardModel reward, Place previews_holder,
                          Place restriction, std::string empty_reward_description_key);

    // Does nothing when `restriction` is null.
    void SetRectRestrictions(Place restriction);
    bool HasRectRestrictions() const { return bool(restriction_); }
    // The place of the tapped bubble, to which the preview points.
    void SetPreviewBindTransform(Place bubble) { action_.bind_transform = bubble; }
    // Does nothing when there is a holder already.
    void SetRewardsPreviewHolder(Place holder);
    void SetEmptyRewardPreviewDescriptionKey(std::string key) {
        action_.empty_reward_preview_description_key = std::move(key);
    }

    // Returns new models at every call: one for each orientation, of which at most one is shown.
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
