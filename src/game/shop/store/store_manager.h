// Watches every price of every product, and grants the product's rewards when one has been paid.
#pragma once

#include "game/shop/prices/price_controller.h"
#include "game/shop/store/configs.h"

namespace shop {

class StoreManager final : public IStoreManager {
public:
    // Nobody sees the withdrawn products, or can buy them; but what was paid for before is still granted.
    StoreManager(economy::rewards::IRewardsManager& rewards, StoreConfigModel config,
                 std::vector<StoreProductModel> withdrawn = {})
        : rewards_(rewards), config_(std::move(config)), withdrawn_(std::move(withdrawn)) {}

    // Makes all products and prices anew. The earlier ones go on working: an advertisement may be running for one.
    void Init(const PriceControllersFactory& prices);

    const std::vector<std::shared_ptr<IStoreProductRuntimeReadonly>>& AvailableProducts() const override {
        return products_;
    }
    std::shared_ptr<IStoreProductRuntimeReadonly> Get(std::string_view id) const override;
    const std::vector<UncompletedPurchaseData>& UncompletedPurchases() const override { return uncompleted_; }
    void ProcessUncompletedPurchase(const UncompletedPurchaseData& purchase) override;

private:
    std::shared_ptr<IStoreProductRuntimeReadonly> Make(const StoreProductModel& model,
                                                       const PriceControllersFactory& prices);
    // By value: the list that it may come from changes.
    void CheckPurchaseResult(UncompletedPurchaseData purchase);
    void Finish(const UncompletedPurchaseData& purchase);
    economy::rewards::RewardsModel Grant(const IStoreProductRuntimeReadonly& product, BasePriceController& method);

    economy::rewards::IRewardsManager& rewards_;
    const StoreConfigModel config_;
    const std::vector<StoreProductModel> withdrawn_;
    std::vector<std::shared_ptr<IStoreProductRuntimeReadonly>> products_, hidden_products_;
    std::vector<UncompletedPurchaseData> uncompleted_;
    engine::Subscriptions prices_;
};

} // namespace shop
