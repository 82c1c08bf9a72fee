// The ways to pay that are over before `InitiatePurchase` returns. The rewards come first, then the price is taken.
#pragma once

#include "game/app/api/localization.h"
#include "game/game_foundation/user_data/currencies.h"
#include "game/shop/api/free_products.h"
#include "game/shop/api/store_names.h"
#include "game/shop/prices/price_controller.h"

namespace shop {

// Paying with coins or gems.
class ProfilePriceController : public BasePriceController {
public:
    using Currency = game_foundation::user_data::UserProfileItemInt;

    ProfilePriceController(const PriceRequest& price, Currency& currency);
    // "profile.coins"
    static std::string GetProfileItemPrice(game_foundation::user_data::UserProfileItemType type);

    std::string Type() const override { return StoreNamesHelper::SoftPurchaseType; }
    std::string CurrencyName() const override { return engine::ToText(currency_.ProfileItemType()); }
    std::int32_t Price() const override { return price_.amount; }
    std::string GetPriceString() const override;
    bool IsReadyForPurchase() const override { return true; }
    bool IsEnoughResourcesForPurchase() const override { return currency_.IsEnough(price_.amount); }

protected:
    void InitiatePurchaseInternal() override;
    game_foundation::user_data::UserProfileModificationContext Context() const {
        return {RewardsMeta()->reason, price_.product_id};
    }

    Currency& currency_;

private:
    const PriceRequest price_;
    engine::Subscription balance_;
};

// Spends all the keys that the player has, and grants the rewards once for each. No price type of this game uses it.
class ChestKeyPriceController final : public ProfilePriceController {
public:
    using ProfilePriceController::ProfilePriceController;
    std::int32_t RewardsCount() const override { return rewards_count_; }

private:
    void InitiatePurchaseInternal() override;

    std::int32_t rewards_count_ = 1;
};

class FreePriceController final : public BasePriceController {
public:
    FreePriceController(IFreeProductController& product, app::localization::ILocalizationModuleFacade& texts);

    std::string Type() const override { return StoreNamesHelper::FreePurchaseType; }
    std::string CurrencyName() const override { return ""; }
    std::int32_t Price() const override { return 0; }
    std::string GetPriceString() const override { return texts_.GetValue("Store/Window_Store_Button_Free"); }
    bool IsReadyForPurchase() const override { return product_.HasFreeProduct(); }
    bool IsEnoughResourcesForPurchase() const override { return product_.HasFreeProduct(); }
    engine::TimeSpan GetTimeToNextFreeProduct() const override { return product_.GetTimeToNextFreeProduct(); }

private:
    void InitiatePurchaseInternal() override;

    IFreeProductController& product_;
    app::localization::ILocalizationModuleFacade& texts_;
    engine::Subscription units_;
};

// Knows prices in coins only: false for every other type, gems too.
bool CanAfford(game_foundation::user_data::IUserProfileDataProvider& wallet, const PriceRequest& price);

} // namespace shop
