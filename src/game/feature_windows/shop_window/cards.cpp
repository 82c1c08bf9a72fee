/*
 * Fills the shop's cards from the products they sell. The slot picks a template and a view class
 * by card type and hands its own view model on, so slot and card share one model. The base card
 * fills the common parts; the special cards run the base's step first and then add their own.
 * Parts that change while the shop is open, such as the pity timer, the lock and the note of
 * ownership, are set once at the start and again from subscriptions.
 */
#include "game/feature_windows/shop_window/cards.h"

#include "engine/base/first_with.h"
#include "game/economy/api/booster_configs.h"
#include "game/economy/api/reward_names.h"
#include "game/feature_windows/reward_previews/shop_reward.h"
#include "game/game_foundation/engine_events/engine_events.h"
#include "game/shop/api/store_names.h"
#include "game/window_layer/api/action_type.h"
#include "game/window_layer/labels/string_formatter.h"

namespace feature_windows::shop_window {

using economy::rewards::RewardsDependenciesUtils;
using ui_framework::bindings::ViewType;

// An amount of 0 still counts as found. Callers can therefore tell a product that lacks the reward
// from one that holds none of it, and some ask only whether there is a value.
std::optional<int> ShopItemViewModel::AmountOf(std::string_view reward_id) const {
    const auto* const found = engine::FirstWith(product->Rewards().rewards, &RewardModel::reward, reward_id);
    return found ? std::optional(found->amount) : std::nullopt;
}

// Makes one entry for each price, with an id built from the product and the price's type, so two
// prices of one product can have separate news. A product without prices gets an empty list.
std::shared_ptr<badges::CompositeNotificationViewModel> ShopItemViewModel::NotificationViewModel() const {
    std::vector<badges::NotificationViewTypeModel> news;
    for (const auto& price : product->PurchaseMethods())
        news.push_back({badges::NotificationViewType::Attention,
                        shop::StoreNamesHelper::GetProductNotificationId(product->Id(), price->Type())});
    return std::make_shared<badges::CompositeNotificationViewModel>(services.notifications, std::move(news));
}

// Packs and offers share one view. A type without a case falls through to the plain card instead
// of failing.
static ViewType GetShopItemViewType(shop::ShopCardType type) {
    using enum shop::ShopCardType;
    switch (type) {
        case GemsProduct:
            return ViewType::Of<GemsShopItemView>();
        case CoinsProduct:
            return ViewType::Of<CoinsShopItemView>();
        case Pack:
        case Offer:
            return ViewType::Of<ShopOfferView>();
        case AdsProduct:
            return ViewType::Of<AdsShopProductView>();
        case Lootbox:
            return ViewType::Of<LootboxShopProductView>();
    }
    return ViewType::Of<BaseShopItemView>();
}

void ShopItemParentView::Bind(BindingsProvider& bindings) {
    const auto& product = *ViewModel().product;
    const auto& meta = product.Meta();
    // The template depends on card type and visual id, the view class on the card type alone, so
    // all visuals of one type are driven by the same class.
    bindings.BindReference(ViewModel().services.visuals.GetShopItemTemplate(meta.card_type, meta.visual_id))
        .TypeOf(GetShopItemViewType(meta.card_type))
        .ToModel(SharedViewModel())
        .ToHierarchy(parent_)
        .WithName(product.Id());
}

// --- every card ---

void BaseShopItemView::Bind(BindingsProvider& bindings) {
    const auto& meta = ViewModel().product->Meta();
    bindings.BindInstance(icon_).ToModel(PictureOf(meta.icon_id));
    bindings.BindInstance(buy_button_view_)
        .ToModel(std::make_shared<purchases::BuyButtonViewModel>(ViewModel().product));
    if (notification_view_) bindings.BindInstance(notification_view_).ToModel(ViewModel().NotificationViewModel());
    // Both marks have the same place. The best value comes first.
    if (best_value_) bindings.BindInstance(best_value_).ToState(meta.is_best_value);
    // With both flags set, the popular mark gives way only if this card really has a best value
    // mark. On a card without that part it is shown, or neither mark would be.
    if (popular_) bindings.BindInstance(popular_).ToState(meta.is_popular && !(meta.is_best_value && best_value_));
    if (discount_) bindings.BindInstance(discount_).ToState(!meta.sale_value.empty());
    if (description_) bindings.BindInstance(description_).ToState(!meta.description_key.empty());
}

void BaseShopItemView::OnStartActive() {
    const auto& meta = ViewModel().product->Meta();
    // A term is the group and the key joined by a slash: group "Shop" and key "Pack" give
    // "Shop/Pack".
    if (caption_) caption_->SetTerm(meta.localization_group + "/" + meta.caption_key);
    // For an empty key, Bind has already switched the description off, and there is no term to
    // look up.
    if (description_ && !meta.description_key.empty())
        description_->SetTerm(meta.localization_group + "/" + meta.description_key);
    if (text_discount_) text_discount_->SetValue("SALE", meta.sale_value);
    // The only check of the animator; the routine uses it without asking again.
    if (animator_) StartRoutine(DelayedAnimationStart());
}

// Plays one state at once and the next after the wait in the view model, so cards with different
// waits start at different times.
Routine BaseShopItemView::DelayedAnimationStart() {
    animator_->Play("shop_items_0");
    co_await engine::Seconds(ViewModel().wait_time_before_animation);
    animator_->Play("shop_items_start");
}

// --- the end of advertisements ---

void AdsShopProductView::OnStartActive() {
    BaseShopItemView::OnStartActive();
    // Captures only `this`, because the event keeps a copy after this method has returned. The
    // event passes whether there are advertisements, so the opposite answer of IsDisabled is
    // negated for the first call.
    const auto show = [this](bool has_advertisements) {
        for_sale_->SetActive(has_advertisements);
        owned_->SetActive(!has_advertisements);
    };
    ads::IAdManager& advertisements = ViewModel().services.advertisements;
    show(!advertisements.IsDisabled());
    subscriptions += advertisements.AvailabilityStateChanged.Subscribe(show);
}

// --- coins and gems ---

void CurrencyShopItemView::OnStartActive() {
    BaseShopItemView::OnStartActive();
    // The subclass names the currency. If the product does not hold it, the label is left empty
    // rather than showing 0.
    const std::optional<int> amount = ViewModel().AmountOf(RewardId());
    std::string digits = amount ? engine::ToText(*amount) : "";
    // Puts commas in from the right. For "1234567", `left` goes from 7 to 4 and gives "1234,567",
    // then to 1 and gives "1,234,567". For "123456" it stops at 3, so no comma lands in front of
    // the first digit.
    for (std::size_t left = digits.size(); left > 3;) digits.insert(left -= 3, ",");
    description_label_->SetText(digits);
}

// --- chests ---

void LootboxShopProductView::OnButtonsSubscribe(ButtonsPool& buttons) {
    // The position is read at the click, not when subscribing, because the card may have moved by
    // then. The request shares ownership of the product and so does not depend on the card.
    buttons.Subscribe(button_info_, [this] {
        OnActionDone(UiElementActionType::ShopLootboxInfoButtonClicked,
                     ICustomObject(LootboxInfoRequest{ViewModel().product, button_info_->GetObject().Position().XY()}));
    });
}

void LootboxShopProductView::OnStartActive() {
    BaseShopItemView::OnStartActive();
    UpdatePityTimer();
    // A change in any price's availability is the sign to read the pity timer anew; the text does
    // not count by itself.
    for (const auto& price : ViewModel().product->PurchaseMethods())
        subscriptions += price->AvailabilityChanged.Subscribe([this] { UpdatePityTimer(); });
}

// Only the first reward is taken for the chest. A product without rewards gets a default model,
// since front() of an empty vector is undefined.
void LootboxShopProductView::UpdatePityTimer() {
    const RewardServices& services = ViewModel().services.rewards;
    const auto& rewards = ViewModel().product->Rewards().rewards;
    const auto chest = rewards.empty() ? economy::rewards::IRewardVisualDataModel()
                                       : services.reward_dependencies.GetRewardVisualDataModel(rewards.front());
    const std::string& promised = chest.pity_timer_reward_localization_key;
    // Without a promised reward the whole text is hidden, and its gaps are left unfilled.
    pity_timer_->GetObject().SetActive(!promised.empty());
    if (promised.empty()) return;
    // The gap names have to match those in the text letter by letter, as the header lists them.
    pity_timer_->SetValue("REWAD", services.localization.GetValue(promised));
    pity_timer_->SetValue("TIMER", chest.pity_time);
}

// --- offers and packs ---

void ShopOfferView::Bind(BindingsProvider& bindings) {
    BaseShopItemView::Bind(bindings);
    constexpr std::string_view coins_id = "profile.coins";
    // Coins have a label of their own, so the loop below leaves them out of the list of rewards.
    const std::optional<int> coins = ViewModel().AmountOf(coins_id);
    bindings.BindInstance(coins_).ToState(coins.has_value());
    coins_count_label_->SetText(coins ? labels::StringFormatter::GetWithSpaces(engine::ToText(*coins)) : "");

    // The condition is the timer view, not the countdown: a card that has the view but sells no
    // offer is bound to null.
    if (labels::Countdown* const countdown = ViewModel().timer_controller; timer_)
        bindings.BindInstance(timer_).ToModel(countdown ? std::make_shared<labels::TimerViewModel>(*countdown)
                                                        : nullptr);

    for (const RewardModel& reward : ViewModel().product->Rewards().rewards) {
        const SceneObjectReference& look = rewards_provider_->GetRewardTemplate(reward.reward);
        // A reward for which no template is set is left out of the list without an error.
        if (reward.reward == coins_id || look.Guid().empty()) continue;
        bindings.BindReference<reward_previews::ShopRewardView>(look)
            .ToModel(std::make_shared<reward_previews::ShopRewardViewModel>(ViewModel().services.rewards, reward))
            .ToHierarchy(rewards_holder_)
            .ClearOnUpdate();
    }
}

void ShopOfferView::OnStartActive() {
    BaseShopItemView::OnStartActive();
    // The first check runs at once; otherwise the card would show an unchecked lock until the next
    // second has passed.
    ShowLock();
    // No event tells that the profile of another device has brought unlocked boosters.
    subscriptions += Infrastructure().engine_event_raiser.OneSecondPassed.Subscribe(this, &ShopOfferView::ShowLock);
}

// Of several locked boosters, the one that opens last counts.
void ShopOfferView::ShowLock() {
    const auto& unlocking = ViewModel().services.unlocking;
    int level = 0;
    for (const auto booster : economy::boosters::BoosterUtils::AllBoosterTypes) {
        const bool is_sold = !!ViewModel().AmountOf(RewardsDependenciesUtils::GetBoosterRewardName(booster));
        const auto* const unlock = unlocking.GetBoosterUnlockData(booster);
        // The number shown is one more than the progress required. With two sold and locked
        // boosters that require 4 and 9, the level goes to 5 and then 10. A locked booster that
        // requires 0 still gives 1, so 0 is left to mean that nothing is locked, which hides the
        // mark.
        if (is_sold && unlock && !unlocking.IsBoosterUnlocked(booster))
            level = std::max(level, unlock->required_progress + 1);
    }
    locked_->SetActive(level > 0);
    text_locked_->SetValue("LEVEL_COUNT", engine::ToText(level));
}

// Unlike the product cards, this one plays nothing before the wait, and its animator has to be
// set.
Routine ShopMoreOffersView::DelayedAnimationStart() {
    co_await engine::RealSeconds(ViewModel().wait_time_before_animation);
    animator_->Play("shop_items_start");
}

} // namespace feature_windows::shop_window
