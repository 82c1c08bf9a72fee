// A reward's picture with its amount, as cards, offers and bubbles list it.
#pragma once

#include "game/feature_windows/reward_previews/previews.h"

namespace feature_windows::reward_previews {

struct ShopRewardViewModel : IViewModelMarkup {
    ShopRewardViewModel(const RewardServices& services, const RewardModel& reward);

    const RewardModel reward_model;
    const economy::rewards::IRewardVisualDataModel reward_visual_data_model;
    const std::string amount_text;
    const std::shared_ptr<RewardBubbleViewModel> bubble;
};

class ShopRewardView final : public BaseSpecificUiElementView<ShopRewardViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("icon", &ShopRewardView::icon_);
        type.Field("amount", &ShopRewardView::amount_);
        type.Field("bubble", &ShopRewardView::bubble_);
    }

private:
    void OnModelResolve() override { amount_->SetText(ViewModel().amount_text); }
    void Bind(BindingsProvider& bindings) override;

    Ref<PictureView> icon_;
    Ref<Text> amount_;
    // Only where a tap opens the reward's preview.
    Ref<RewardBubbleView> bubble_;
};

} // namespace feature_windows::reward_previews
