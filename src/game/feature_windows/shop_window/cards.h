// The cards of the shop, one for each product.
#pragma once

#include "game/ads/api/ad_manager.h"
#include "game/economy/api/boosters.h"
#include "game/feature_windows/purchases/buy_button.h"
#include "game/feature_windows/shop_window/shop_visuals.h"
#include "game/window_layer/badges/notification_views.h"
#include "game/window_layer/labels/timer_views.h"

namespace feature_windows::shop_window {

// The services that the views of the shop use.
struct ShopServices {
    ShopServices(ShopItemViewsProvider& visuals, RewardServices& rewards, badges::INotificationsManager& notifications,
                 ads::IAdManager& advertisements, economy::boosters::IBoostersUnlockModuleFacade& unlocking)
        : visuals(visuals),
          rewards(rewards),
          notifications(notifications),
          advertisements(advertisements),
          unlocking(unlocking) {}

    ShopItemViewsProvider& visuals;
    RewardServices& rewards;
    badges::INotificationsManager& notifications;
    ads::IAdManager& advertisements;
    economy::boosters::IBoostersUnlockModuleFacade& unlocking;
};

// The view model of a card, and of the slot in which the card stands.
struct ShopItemViewModel final : IViewModelMarkup {
    ShopItemViewModel(ShopServices& services, std::shared_ptr<shop::IStoreProductRuntimeReadonly> product,
                      labels::Countdown* timer_controller, float wait_time_before_animation)
        : services(services),
          product(std::move(product)),
          timer_controller(timer_controller),
          wait_time_before_animation(wait_time_before_animation) {}

    // The amount of the first reward with this id; none when the product has no such reward.
    std::optional<int> AmountOf(std::string_view reward_id) const;
    // Lit while any of the product's prices has news.
    std::shared_ptr<badges::CompositeNotificationViewModel> NotificationViewModel() const;

    ShopServices& services;
    const std::shared_ptr<shop::IStoreProductRuntimeReadonly> product;
    // The time until the offer ends; null for a product that is no offer.
    labels::Countdown* const timer_controller;
    const float wait_time_before_animation; // seconds
};

// Makes the card of its product's type and visual id.
class ShopItemParentView final : public BaseSpecificUiElementView<ShopItemViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("parent", &ShopItemParentView::parent_);
    }

private:
    void Bind(BindingsProvider& bindings) override;

    Ref<SceneObject> parent_;
};

// A card needs its icon and its button, and may do without all its other parts.
class BaseShopItemView : public BaseSpecificUiElementView<ShopItemViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("icon", &BaseShopItemView::icon_);
        type.Field("buy_button_view", &BaseShopItemView::buy_button_view_);
        type.Field("caption", &BaseShopItemView::caption_);
        type.Field("description", &BaseShopItemView::description_);
        type.Field("animator", &BaseShopItemView::animator_);
        type.Field("popular", &BaseShopItemView::popular_);
        type.Field("best_value", &BaseShopItemView::best_value_);
        type.Field("discount", &BaseShopItemView::discount_);
        type.Field("text_discount", &BaseShopItemView::text_discount_);
        type.Field("notification_view", &BaseShopItemView::notification_view_);
    }

protected:
    void Bind(BindingsProvider& bindings) override;
    void OnStartActive() override;

private:
    Routine DelayedAnimationStart();

    Ref<PictureView> icon_;
    Ref<purchases::BuyButtonView> buy_button_view_;
    Ref<LocalizedText> caption_, description_;
    Ref<Animator> animator_;
    Ref<SceneObject> popular_, best_value_, discount_;
    // With the gap "SALE".
    Ref<LocalizedText> text_discount_;
    Ref<badges::CompositeNotificationView> notification_view_;
};

// The card of the product that ends all advertisements. Once it is bought, a note takes the place of the button: the
// store would refuse a second purchase.
class AdsShopProductView final : public BaseShopItemView {
public:
    static void Describe(auto& type) {
        type.template Base<BaseShopItemView>();
        type.Field("for_sale", &AdsShopProductView::for_sale_);
        type.Field("owned", &AdsShopProductView::owned_);
    }

private:
    void OnStartActive() override;

    Ref<SceneObject> for_sale_, owned_;
};

// A card that says how much of one currency the product holds.
class CurrencyShopItemView : public BaseShopItemView {
public:
    static void Describe(auto& type) {
        type.template Base<BaseShopItemView>();
        type.Field("description_label", &CurrencyShopItemView::description_label_);
    }

private:
    virtual std::string_view RewardId() const = 0;
    void OnStartActive() override;

    Ref<Text> description_label_;
};
class CoinsShopItemView final : public CurrencyShopItemView {
    std::string_view RewardId() const override { return "profile.coins"; }
};
class GemsShopItemView final : public CurrencyShopItemView {
    std::string_view RewardId() const override { return "profile.gems"; }
};

// What `ShopLootboxInfoButtonClicked` carries.
struct LootboxInfoRequest {
    std::shared_ptr<shop::IStoreProductRuntimeReadonly> product;
    // The button's position in the world.
    engine::Vector2 position;
};

class LootboxShopProductView final : public BaseShopItemView {
public:
    static void Describe(auto& type) {
        type.template Base<BaseShopItemView>();
        type.Field("button_info", &LootboxShopProductView::button_info_);
        type.Field("pity_timer_localization_parameters", &LootboxShopProductView::pity_timer_);
    }

private:
    void OnButtonsSubscribe(ButtonsPool& buttons) override;
    void OnStartActive() override;
    void UpdatePityTimer();

    Ref<Button> button_info_;
    // With the gaps "REWAD" and "TIMER".
    Ref<LocalizedText> pity_timer_;
};

// The card of an offer or a pack. It lists the rewards, the coins apart from the others, and tells whether the player
// has to wait before he can use all of them.
class ShopOfferView final : public BaseShopItemView {
public:
    static void Describe(auto& type) {
        type.template Base<BaseShopItemView>();
        type.Field("coins", &ShopOfferView::coins_);
        type.Field("coins_count_label", &ShopOfferView::coins_count_label_);
        type.Field("rewards_holder", &ShopOfferView::rewards_holder_);
        type.Field("rewards_provider", &ShopOfferView::rewards_provider_);
        type.Field("timer", &ShopOfferView::timer_);
        type.Field("locked", &ShopOfferView::locked_);
        type.Field("text_locked", &ShopOfferView::text_locked_);
    }

private:
    void Bind(BindingsProvider& bindings) override;
    void OnStartActive() override;
    void ShowLock();

    Ref<SceneObject> coins_;
    Ref<Text> coins_count_label_;
    Ref<SceneObject> rewards_holder_;
    std::shared_ptr<ShopRewardViewsProvider> rewards_provider_;
    // May be missing.
    Ref<labels::TimerView> timer_;
    Ref<SceneObject> locked_;
    // With the gap "LEVEL_COUNT".
    Ref<LocalizedText> text_locked_;
};

struct ShopMoreOffersViewModel final : IViewModelMarkup {
    explicit ShopMoreOffersViewModel(float seconds) : wait_time_before_animation(seconds) {}

    const float wait_time_before_animation;
};

// The card that leads to the second tab.
class ShopMoreOffersView final : public BaseSpecificUiElementView<ShopMoreOffersViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("animator", &ShopMoreOffersView::animator_);
    }

private:
    void OnStartActive() override { StartRoutine(DelayedAnimationStart()); }
    Routine DelayedAnimationStart();

    Ref<Animator> animator_;
};

} // namespace feature_windows::shop_window
