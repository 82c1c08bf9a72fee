// The window of one offer: a skin with the main reward, the further ones, the time that is left and the price.
#pragma once

#include "game/app/api/skins.h"
#include "game/feature_windows/purchases/buy_button.h"
#include "game/feature_windows/reward_previews/shop_reward.h"
#include "game/window_layer/labels/parameter_views.h"
#include "game/window_layer/labels/timer_views.h"

namespace feature_windows::offer_windows {

// Splits the rewards of a product by their order: the first one listed becomes the main reward,
// the others become the additional ones.
struct OfferRewardsViewModel final : IViewModelMarkup {
    // Throws `ArgumentError` for a product with fewer than two rewards.
    OfferRewardsViewModel(const RewardServices& services, const shop::IStoreProductRuntimeReadonly& product);

    // Comes from the product's meta and selects the template for the main reward.
    std::string pack_icon_id;
    std::shared_ptr<reward_views::RewardTemplateViewModel> main_reward;
    // Built from the same first reward as `main_reward`, so the two belong together.
    std::shared_ptr<reward_views::RewardBubbleViewModel> main_reward_bubble;
    // Has at least one entry once the constructor has succeeded. Its size decides which
    // arrangement is used.
    std::vector<std::shared_ptr<reward_previews::ShopRewardViewModel>> additional_rewards;
};

// What a skin needs to show one product. It shares ownership of the product but only borrows the
// services and the countdown, so both must outlive it.
struct OfferWindowContentViewModel final : IViewModelMarkup {
    OfferWindowContentViewModel(const RewardServices& services,
                                std::shared_ptr<shop::IStoreProductRuntimeReadonly> product, labels::Countdown& timer)
        : services(services), product(std::move(product)), timer(timer) {}

    // What the first price that is ready says; empty when no price is ready.
    std::string PriceText() const;

    const RewardServices& services;
    // Can't be exchanged after construction: another product takes a new content model, put into
    // `OfferWindowViewModel::content`.
    const std::shared_ptr<shop::IStoreProductRuntimeReadonly> product;
    labels::Countdown& timer;
};

// The model of the outer window. `content` is observed, so replacing its value binds the content
// view to the new model, while `offer_visual_id` is a plain string that nothing follows.
struct OfferWindowViewModel {
    std::string offer_visual_id;
    DynamicValueModel<std::shared_ptr<OfferWindowContentViewModel>> content;
};

// How the further rewards are arranged when there are between the least and the most of these numbers of them.
struct OfferAdditionalRewardHolderData {
    // Both ends are included and the main reward is not counted: with 2 and 3, a product of three
    // or four rewards fits. Left at 0 and 0, an arrangement fits no product, as there is at least
    // one further reward.
    int min_rewards_count = 0, max_rewards_count = 0;
    // `scene_object` is the part switched on or off by the fit; `holder` is the parent under which
    // the reward views are placed.
    Ref<SceneObject> holder, scene_object;

    bool IsFit(int count) const { return min_rewards_count <= count && count <= max_rewards_count; }

    static void Describe(auto& type) {
        type.Field("min_rewards_count", &OfferAdditionalRewardHolderData::min_rewards_count);
        type.Field("max_rewards_count", &OfferAdditionalRewardHolderData::max_rewards_count);
        type.Field("holder", &OfferAdditionalRewardHolderData::holder);
        type.Field("scene_object", &OfferAdditionalRewardHolderData::scene_object);
    }
};

// Shows the main reward in a template of its own and the further ones as a list of equal views.
class OfferRewardsView final : public BaseSpecificUiElementView<OfferRewardsViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("main_reward_holder", &OfferRewardsView::main_reward_holder_);
        type.Field("main_reward_bubble", &OfferRewardsView::main_reward_bubble_);
        type.Field("main_reward_templates_provider", &OfferRewardsView::main_reward_templates_provider_);
        type.Field("additional_reward_holders_data", &OfferRewardsView::additional_reward_holders_data_);
        type.Field("additional_reward_view_reference", &OfferRewardsView::additional_reward_view_reference_);
    }

private:
    void Bind(BindingsProvider& bindings) override;

    Ref<SceneObject> main_reward_holder_;
    Ref<reward_previews::RewardBubbleView> main_reward_bubble_;
    // Asked with `pack_icon_id`, so the look depends on the product's icon and not on the kind of
    // reward.
    std::shared_ptr<reward_views::OfferMainRewardTemplatesProvider> main_reward_templates_provider_;
    // Tried in order, the first that fits getting the rewards. Together the ranges must cover the
    // counts that can occur, since `Bind` throws when none fits.
    std::vector<OfferAdditionalRewardHolderData> additional_reward_holders_data_;
    // One view serves as the pattern for all the further rewards; `Bind` points it at the whole
    // list.
    SceneObjectReference additional_reward_view_reference_;
};

// The inside of a skin. The button, the price and the sale text are bound without a null test,
// unlike the timer and the rewards, so a skin is expected to have them.
class OfferWindowContentView final : public BaseSpecificUiElementView<OfferWindowContentViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("buy_button", &OfferWindowContentView::buy_button_);
        type.Field("price_label_view", &OfferWindowContentView::price_label_view_);
        type.Field("sale_text_params", &OfferWindowContentView::sale_text_params_);
        type.Field("timer_view", &OfferWindowContentView::timer_view_);
        type.Field("rewards_view", &OfferWindowContentView::rewards_view_);
    }

private:
    void Bind(BindingsProvider& bindings) override;

    Ref<purchases::BuyButtonView> buy_button_;
    Ref<labels::UiTextView> price_label_view_;
    Ref<labels::CommonLocalizationParamsView> sale_text_params_;
    // Both may be missing.
    Ref<labels::TimerView> timer_view_;
    // Without this view the rewards model is not even built, so in such a skin a product with a
    // single reward logs no error.
    Ref<OfferRewardsView> rewards_view_;
};

// The outer frame, which holds no details of the offer itself. It places the chosen skin in its
// holder and hands it the current content.
class OfferWindowView final : public BaseSpecificUiElementView<OfferWindowViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("content_skins_provider", &OfferWindowView::content_skins_provider_);
        type.Field("content_skin_holder", &OfferWindowView::content_skin_holder_);
    }

private:
    void Bind(BindingsProvider& bindings) override;

    // Gives the skin for `offer_visual_id`; what it returns has to carry an
    // `OfferWindowContentView`.
    std::shared_ptr<app::skins::SkinsProvider> content_skins_provider_;
    Ref<SceneObject> content_skin_holder_;
};

} // namespace feature_windows::offer_windows
