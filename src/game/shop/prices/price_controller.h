// What all ways to pay have in common: the small state machine, and how one is made for a price of the config.
#pragma once

#include <map>
#include <utility>

#include "game/shop/api/store_manager.h"

namespace shop {

class BasePriceController : public IPriceController {
public:
    using Meta = economy::rewards::ProcessRewardMetaModel;

    explicit BasePriceController(std::string price_type) : price_type_(std::move(price_type)) {}

    const std::string& PriceType() const final { return price_type_; }
    std::string GetCustomString(std::string_view) const override { return ""; }
    double GetCustomNumber(std::string_view) const override { return 0; }

    void InitiatePurchase(Meta meta) override;
    PurchaseStates State() const final { return state_; }
    PurchaseResults Result() const final { return result_; }
    const std::string& LastError() const final { return last_error_; }
    const std::optional<Meta>& RewardsMeta() const final { return meta_; }
    void SetRewardsMeta(Meta meta) final { meta_ = std::move(meta); }

    bool CanCompletePurchase() const final { return can_complete_; }
    void SetCanCompletePurchase(bool can_complete) final { can_complete_ = can_complete; }
    std::int32_t RewardsCount() const override { return 1; }
    // True the first time that it is asked about a result, so that none is reported or granted twice.
    bool TakeResult() { return !std::exchange(is_result_taken_, true); }
    // Called right after the store manager has granted these rewards `RewardsCount` times, before anybody hears of it.
    virtual void OnRewardsGranted(const economy::rewards::RewardsModel&) {}
    void ConsumeResult() override;

protected:
    // The payment itself, which ends with `Succeed` or `Fail`.
    virtual void InitiatePurchaseInternal() = 0;
    virtual void OnInitiated() { Initiated.Raise(); }

    // The store manager finishes the purchase inside these calls: when they return, the rewards have been granted.
    void Succeed();
    void Fail(std::string error = "");
    void Enter(PurchaseStates state, PurchaseResults result = PurchaseResults::Unknown);

private:
    const std::string price_type_;
    bool can_complete_ = true;
    PurchaseStates state_ = PurchaseStates::WaitStart;
    PurchaseResults result_ = PurchaseResults::Unknown;
    bool is_result_taken_ = false;
    std::string last_error_;
    std::optional<Meta> meta_;
};

// One price of one product.
struct PriceRequest {
    std::string price_type;
    // Counts for coins and gems only.
    std::int32_t amount = 0;
    std::string product_id;
};

class PriceControllersFactory {
public:
    using Factory = std::function<std::shared_ptr<BasePriceController>(const PriceRequest&)>;

    // Of two for one price type the later counts.
    void Add(const std::string& price_type, Factory factory) { factories_[price_type] = std::move(factory); }
    // For a type that nobody serves, a price that is never ready and refuses every purchase with an error in the log.
    std::shared_ptr<BasePriceController> CreatePriceController(const PriceRequest& price) const;

private:
    std::map<std::string, Factory> factories_;
};

} // namespace shop
