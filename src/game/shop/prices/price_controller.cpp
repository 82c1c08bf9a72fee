/*
 * Runs the states that every way to pay shares: a purchase goes from `WaitStart` through
 * `InProgress` to `Ready`, and `ConsumeResult` makes the controller usable again. Each change
 * passes through `Enter`, whose listeners run before it returns. The factory picks a controller by
 * the price type.
 */
#include "game/shop/prices/price_controller.h"

#include "game/game_foundation/logger/project_logger.h"

namespace shop {
namespace {

using game_foundation::logger::ProjectLogger;

class EmptyPriceController final : public BasePriceController {
public:
    EmptyPriceController() : BasePriceController("") {}

    std::string Type() const override { return ""; }
    std::string CurrencyName() const override { return ""; }
    std::int32_t Price() const override { return 0; }
    std::string GetPriceString() const override { return ""; }
    bool IsReadyForPurchase() const override { return false; }
    bool IsEnoughResourcesForPurchase() const override { return true; }
    // Replaces the whole method, so the state stays `WaitStart` and no `StateChanged` is raised.
    void InitiatePurchase(Meta) override {
        ProjectLogger::LogError("Can not use empty price controller for purchasing!");
    }

private:
    void InitiatePurchaseInternal() override {}
};

} // namespace

void BasePriceController::InitiatePurchase(Meta meta) {
    if (state_ != PurchaseStates::WaitStart) {
        ProjectLogger::LogError("Warning Previous transaction is in progress!");
        return Fail();
    }
    if (!IsReadyForPurchase()) return Fail();
    // Kept before the payment starts, since a payment may read its reason from here while it runs.
    meta_ = std::move(meta);
    Enter(PurchaseStates::InProgress);
    InitiatePurchaseInternal();
    OnInitiated();
}

void BasePriceController::ConsumeResult() {
    // A result can be consumed only once it is there: during `InProgress` the call changes
    // nothing.
    if (state_ == PurchaseStates::Ready) Enter(PurchaseStates::WaitStart);
}

void BasePriceController::Succeed() {
    last_error_.clear();
    Enter(PurchaseStates::Ready, PurchaseResults::Succeed);
}

void BasePriceController::Fail(std::string error) {
    last_error_ = std::move(error);
    Enter(PurchaseStates::Ready, PurchaseResults::Failed);
}

void BasePriceController::Enter(PurchaseStates state, PurchaseResults result) {
    state_ = state;
    result_ = result;
    // Reset before the event, so that a listener can take the new result with `TakeResult`.
    is_result_taken_ = false;
    StateChanged.Raise({state, result, last_error_});
}

std::shared_ptr<BasePriceController> PriceControllersFactory::CreatePriceController(const PriceRequest& price) const {
    const auto factory = factories_.find(price.price_type);
    return factory != factories_.end() ? factory->second(price) : std::make_shared<EmptyPriceController>();
}

} // namespace shop
