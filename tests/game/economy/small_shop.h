// A shop that sells one product, "pack", in one way. The test plays the player and the platform's store.
#pragma once

#include "game/shop/api/store.h"
#include "game/shop/api/store_manager.h"

namespace economy {

class SmallShop final : public shop::IStoreFacade, public shop::IStoreManager {
public:
    struct Method final : shop::IPriceController {
        shop::PurchaseStates State() const override { return state; }
        const std::optional<rewards::ProcessRewardMetaModel>& RewardsMeta() const override { return meta; }
        void SetRewardsMeta(rewards::ProcessRewardMetaModel reason) override { meta = reason; }

        shop::PurchaseStates state = shop::PurchaseStates::WaitStart;
        std::optional<rewards::ProcessRewardMetaModel> meta;
    };
    struct Product final : shop::IStoreProductRuntimeReadonly {
        const std::string& Id() const override { return id; }
        const std::vector<std::shared_ptr<shop::IPriceController>>& PurchaseMethods() const override { return methods; }

        std::string id = "pack";
        std::vector<std::shared_ptr<shop::IPriceController>> methods;
    };

    SmallShop() { product->methods = {method}; }

    void Open() {
        is_open_ = true;
        StoreReady.Raise();
        InAppsInitialized.Raise();
    }
    void Enter(shop::PurchaseStates state) {
        method->state = state;
        uncompleted_.assign(state == shop::PurchaseStates::WaitStart ? 0 : 1, {product, method});
        method->StateChanged.Raise({state});
    }

    shop::IStoreManager* StoreManager() override { return is_open_ ? this : nullptr; }
    bool IsInAppsReady() const override { return is_open_; }
    bool IsPayer() const override { return false; }
    const std::vector<std::shared_ptr<shop::IStoreProductRuntimeReadonly>>& AvailableProducts() const override {
        return products_;
    }
    const std::vector<shop::UncompletedPurchaseData>& UncompletedPurchases() const override { return uncompleted_; }
    void ProcessUncompletedPurchase(const shop::UncompletedPurchaseData&) override {
        granted_for.push_back(method->meta.value().description);
        Enter(shop::PurchaseStates::WaitStart);
    }

    const std::shared_ptr<Method> method = std::make_shared<Method>();
    const std::shared_ptr<Product> product = std::make_shared<Product>();
    std::vector<std::string> granted_for;

private:
    bool is_open_ = false;
    std::vector<std::shared_ptr<shop::IStoreProductRuntimeReadonly>> products_{product};
    std::vector<shop::UncompletedPurchaseData> uncompleted_;
};

} // namespace economy
