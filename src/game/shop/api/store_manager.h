// The shop's products, the ways to pay for them, and the purchases that are under way.
#pragma once

#include <optional>

#include "game/economy/api/rewards.h"

namespace shop {

NAMED_ENUM(PurchaseStates, std::int32_t, WaitStart, InProgress, Ready)
NAMED_ENUM(PurchaseResults, std::int32_t, Unknown, Succeed, Failed)

struct PriceControllerStateArgs {
    PurchaseStates state = PurchaseStates::WaitStart;
    PurchaseResults result = PurchaseResults::Unknown;
    std::string last_error;
};

// One way to pay for one product.
class IPriceController {
public:
    virtual ~IPriceController() = default;

    engine::Event<const PriceControllerStateArgs&> StateChanged;
    virtual PurchaseStates State() const = 0;
    // Why it is bought. None when the purchase was not begun in this run of the program.
    virtual const std::optional<economy::rewards::ProcessRewardMetaModel>& RewardsMeta() const = 0;
    virtual void SetRewardsMeta(economy::rewards::ProcessRewardMetaModel meta) = 0;
};

class IStoreProductRuntimeReadonly {
public:
    virtual ~IStoreProductRuntimeReadonly() = default;

    virtual const std::string& Id() const = 0;
    virtual const std::vector<std::shared_ptr<IPriceController>>& PurchaseMethods() const = 0;
};

struct UncompletedPurchaseData {
    std::shared_ptr<IStoreProductRuntimeReadonly> product;
    std::shared_ptr<IPriceController> method;

    bool operator==(const UncompletedPurchaseData&) const = default;
};

struct PurchaseDoneArgs {
    const IStoreProductRuntimeReadonly& product;
    // Empty when it failed.
    economy::rewards::RewardsModel granted;
    const IPriceController& method;
    bool is_success = false;
};

class IStoreManager {
public:
    virtual ~IStoreManager() = default;

    virtual const std::vector<std::shared_ptr<IStoreProductRuntimeReadonly>>& AvailableProducts() const = 0;
    // After the rewards were granted.
    engine::Event<const PurchaseDoneArgs&> PurchaseDone;

    // Those in progress, and those whose result waits because they were begun in an earlier run.
    virtual const std::vector<UncompletedPurchaseData>& UncompletedPurchases() const = 0;
    virtual void ProcessUncompletedPurchase(const UncompletedPurchaseData& purchase) = 0;
};

} // namespace shop
