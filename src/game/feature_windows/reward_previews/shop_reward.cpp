/*
 * Turns a reward into its picture, amount text and tap preview, and binds the picture and, where
 * the view has one, the bubble.
 */
#include "game/feature_windows/reward_previews/shop_reward.h"

#include "game/window_layer/reward_views/reward_utils.h"

namespace feature_windows::reward_previews {

// Members are initialised in the order the struct declares them, so reward_visual_data_model must
// stay declared before amount_text, which reads it.
ShopRewardViewModel::ShopRewardViewModel(const RewardServices& services, const RewardModel& reward)
    : reward_model(reward),
      reward_visual_data_model(services.reward_dependencies.GetRewardVisualDataModel(reward)),
      amount_text(reward_views::RewardUtils::GetRewardAmountText(reward_visual_data_model, services.localization)),
      bubble(TappableReward(services, reward)) {}

void ShopRewardView::Bind(BindingsProvider& bindings) {
    bindings.BindInstance(icon_).ToModel(PictureOf(ViewModel().reward_visual_data_model.visual_id));
    if (bubble_) bindings.BindInstance(bubble_).ToModel(ViewModel().bubble);
}

} // namespace feature_windows::reward_previews
