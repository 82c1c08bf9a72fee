// The shop's products, the ways to pay for them, and the purchases that are under way.
#pragma once

#include <optional>

#include "game/economy/api/rewards.h"
#include "game/shop/api/product_meta.h"

namespace shop {

NAMED_ENUM(PurchaseStates, std::int32_t, WaitStart, InProgress, Ready)
NAMED_ENUM(PurchaseResults, std::int32_t, Unknown, Succeed, Failed)

struct PriceControllerStateArgs {
    PurchaseStates state = PurchaseStates::WaitStart;
    PurchaseResults result = PurchaseResults::Unknown;
    std::string last_error;
};

// One way to pay for one product. A payment goes from WaitStart over InProgress to Ready; the store manager then grants
// the rewards and takes it back to WaitStart. With coins, gems or for free all that happens inside `InitiatePurchase`.
class IPriceController {
public:
    virtual ~IPriceController() = default;

    // --- what it costs ---

    // As the config names it: "profile.coins", "ad.shop_coins", "iap.gems_small".
    virtual const std::string& PriceType() const = 0;
    // "soft", "free", "ad" or "hard" (see store_names.h); empty for a price type that nobody serves.
    virtual std::string Type() const = 0;
    // "Coins" or "Gems", the unit of an advertisement, "cents"; empty for what is free.
    virtual std::string CurrencyName() const = 0;
    virtual std::int32_t Price() const = 0;
    // For the buy button, as rich text.
    virtual std::string GetPriceString() const = 0;
    // By the keys in store_names.h; empty and 0 for what this kind of price does not know.
    virtual std::string GetCustomString(std::string_view key) const = 0;
    virtual double GetCustomNumber(std::string_view key) const = 0;
    bool GetIsTestPurchase() const { return false; }

    // --- paying ---

    virtual bool IsReadyForPurchase() const = 0;
    // Callers ask this first: `InitiatePurchase` does not.
    virtual bool IsEnoughResourcesForPurchase() const = 0;
    // How long the player has to wait for the next free unit; zero for any other kind of price, and while one is left.
    virtual engine::TimeSpan GetTimeToNextFreeProduct() const { return {}; }
    // One of the two answers above, or the price's text, may have changed.
    engine::Event<> AvailabilityChanged;
    // Fails at once when the price is not ready, or a payment is under way.
    virtual void InitiatePurchase(economy::rewards::ProcessRewardMetaModel meta) = 0;
    engine::Event<> Initiated;

    engine::Event<const PriceControllerStateArgs&> StateChanged;
    virtual PurchaseStates State() const = 0;
    virtual PurchaseResults Result() const = 0;
    virtual const std::string& LastError() const = 0;
    // Why it is bought. None when the purchase was not begun in this run of the program.
    virtual const std::optional<economy::rewards::ProcessRewardMetaModel>& RewardsMeta() const = 0;
    virtual void SetRewardsMeta(economy::rewards::ProcessRewardMetaModel meta) = 0;

    // --- for the store manager ---

    // While false, a result waits among the uncompleted purchases.
    virtual bool CanCompletePurchase() const = 0;
    virtual void SetCanCompletePurchase(bool can_complete) = 0;
    // How many times the payment grants the product's rewards.
    virtual std::int32_t RewardsCount() const = 0;
    virtual void ConsumeResult() = 0;
};

class IStoreProductRuntimeReadonly {
public:
    virtual ~IStoreProductRuntimeReadonly() = default;

    virtual const std::string& Id() const = 0;
    virtual const StoreProductMetaModel& Meta() const = 0;
    // As the catalogue lists them: a chest, not what is in it.
    virtual const economy::rewards::RewardsModel& Rewards() const = 0;
    // The extra prices in the config's order, and last the main price.
    virtual const std::vector<std::shared_ptr<IPriceController>>& PurchaseMethods() const = 0;
};

struct UncompletedPurchaseData {
    std::shared_ptr<IStoreProductRuntimeReadonly> product;
    std::shared_ptr<IPriceController> method;

    bool operator==(const UncompletedPurchaseData&) const = default;
};

struct PurchaseDoneArgs {
    const IStoreProductRuntimeReadonly& product;
    // Empty when the purchase failed.
    economy::rewards::RewardsModel granted;
    const IPriceController& method;
    bool is_success = false;
};

class IStoreManager {
public:
    virtual ~IStoreManager() = default;

    // In the config's order. They are made anew once, just before the facade's `InAppsInitialized`.
    virtual const std::vector<std::shared_ptr<IStoreProductRuntimeReadonly>>& AvailableProducts() const = 0;
    // Null when no product has the id.
    virtual std::shared_ptr<IStoreProductRuntimeReadonly> Get(std::string_view id) const = 0;

    engine::Event<const IStoreProductRuntimeReadonly&, const IPriceController&> PurchaseStarted;
    // Raised before anything is granted; the flag tells of success. What a listener of this manager throws is logged.
    engine::Event<const IStoreProductRuntimeReadonly&, const IPriceController&, bool> BeforePurchaseDone;
    // Raised after the rewards were granted. Every attempt that the player began in this run ends with it, also one
    // that failed before the platform's store was asked.
    engine::Event<const PurchaseDoneArgs&> PurchaseDone;

    // Purchases in progress, and those whose result waits because they were begun in an earlier run.
    virtual const std::vector<UncompletedPurchaseData>& UncompletedPurchases() const = 0;
    // A purchase that is Ready is granted, and `PurchaseDone` raised, inside this call.
    virtual void ProcessUncompletedPurchase(const UncompletedPurchaseData& purchase) = 0;
};

} // namespace shop
