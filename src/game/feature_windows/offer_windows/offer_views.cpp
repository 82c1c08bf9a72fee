/*
 * Turns an offer's product into view models and binds them to the parts of the window. The
 * bindings nest: the window picks a skin by id, the skin's content binds button, price, sale text,
 * timer and rewards, and the rewards view picks a look for the main reward and an arrangement for
 * the others. A rewards model that can't be built is logged and left out, while the rest of the
 * content is still bound.
 */
#include "game/feature_windows/offer_windows/offer_views.h"

namespace feature_windows::offer_windows {

// Only builds the error; the callers throw it. They count differently: the constructor passes all
// rewards, `OfferRewardsView::Bind` only the further ones.
static engine::ArgumentError InvalidRewardsCount(std::size_t count) {
    return engine::ArgumentError("Invalid rewards count: " + std::to_string(count));
}

OfferRewardsViewModel::OfferRewardsViewModel(const RewardServices& services,
                                             const shop::IStoreProductRuntimeReadonly& product)
    : pack_icon_id(product.Meta().icon_id) {
    const auto& rewards = product.Rewards().rewards;
    // Checked before `rewards[0]` is read. Two is the least because one reward is the main one and
    // the list below must not stay empty.
    if (rewards.size() < 2) throw InvalidRewardsCount(rewards.size());
    main_reward = std::make_shared<reward_views::RewardTemplateViewModel>("x" + engine::ToText(rewards[0].amount));
    main_reward_bubble = reward_previews::TappableReward(services, rewards[0]);
    // Starts at 1, as index 0 is the main reward: of three rewards, the second and third land here
    // in their order.
    for (std::size_t i = 1; i < rewards.size(); ++i)
        additional_rewards.push_back(std::make_shared<reward_previews::ShopRewardViewModel>(services, rewards[i]));
}

std::string OfferWindowContentViewModel::PriceText() const {
    // Asks for readiness only, not whether the player can afford it, so a price in gems is shown
    // to a player who has too few.
    for (const auto& price : product->PurchaseMethods())
        if (price->IsReadyForPurchase()) return purchases::PriceTextOf(*price);
    return "";
}

void OfferRewardsView::Bind(BindingsProvider& bindings) {
    const auto& main_look = main_reward_templates_provider_->GetTemplate(ViewModel().pack_icon_id);
    bindings.BindBlueprint<reward_views::RewardTemplateView>(main_look)
        .ToModel(ViewModel().main_reward)
        .ToHierarchy(main_reward_holder_);
    bindings.BindInstance(main_reward_bubble_).ToModel(ViewModel().main_reward_bubble);

    const int count = int(ViewModel().additional_rewards.size());
    Ref<SceneObject> holder;
    for (const OfferAdditionalRewardHolderData& arrangement : additional_reward_holders_data_) {
        // Each arrangement is bound, so those that don't fit are switched off. Should ranges
        // overlap, say 1 to 2 and 2 to 4 with two rewards, both are switched on but only the first
        // gets the reward views.
        bindings.BindInstance(arrangement.scene_object).ToState(arrangement.IsFit(count));
        if (!holder && arrangement.IsFit(count)) holder = arrangement.holder;
    }
    // Reached when no arrangement fits, or when those that fit have no holder. This happens while
    // binding, outside the handler in `RewardsOf`, so the template needs an arrangement for each
    // count that its products can have.
    if (!holder) throw InvalidRewardsCount(count);
    bindings.BindReference<reward_previews::ShopRewardView>(additional_reward_view_reference_)
        .ToListModel(ViewModel().additional_rewards)
        .ToHierarchy(holder);
}

// Null when they can't be shown. The window opens all the same, with the price.
static std::shared_ptr<OfferRewardsViewModel> RewardsOf(const OfferWindowContentViewModel& offer) try {
    return std::make_shared<OfferRewardsViewModel>(offer.services, *offer.product);
} catch (...) {
    engine::LogCurrentException("feature_windows.OfferWindow");
    return nullptr;
}

void OfferWindowContentView::Bind(BindingsProvider& bindings) {
    const OfferWindowContentViewModel& offer = ViewModel();
    const std::string& sale = offer.product->Meta().sale_value;
    bindings.BindInstance(buy_button_).ToModel(std::make_shared<purchases::BuyButtonViewModel>(offer.product));
    bindings.BindInstance(price_label_view_).ToModel(std::make_shared<labels::TextViewModel>(offer.PriceText()));
    bindings.BindInstance(sale_text_params_)
        .ToModel(std::make_shared<labels::CommonLocalizationParamsViewModel>(sale))
        .ToState(!sale.empty());
    if (timer_view_) bindings.BindInstance(timer_view_).ToModel(std::make_shared<labels::TimerViewModel>(offer.timer));
    // The lambda captures `offer` by reference, so the content model has to live until the binding
    // has called it.
    if (rewards_view_) bindings.BindInstance(rewards_view_).ToModel([&offer] { return RewardsOf(offer); });
}

void OfferWindowView::Bind(BindingsProvider& bindings) {
    // The skin is looked up once, with the id the model has at this moment. Later changes of
    // `content` bring a new model but no other skin.
    bindings.BindBlueprint<OfferWindowContentView>(content_skins_provider_->GetTemplate(ViewModel().offer_visual_id))
        .ToModel([this] { return ViewModel().content.Value(); })
        .UpdateWhen(ViewModel().content)
        .ToHierarchy(content_skin_holder_)
        .WithName("Popup");
}

} // namespace feature_windows::offer_windows
