// A shop that sells one product, "pack", in one way. The test plays the player and the platform's store.
#pragma once

#include "game/shop/api/store.h"
#include "game/shop/api/store_manager.h"

namespace economy {

// Plays both the store and its manager, so StoreManager can return this same object. A test drives
// it with Open and Enter, which first change the state and then raise the signals that the economy
// listens to. ProcessUncompletedPurchase is the way back: the economy calls it to complete the
// purchase.
class SmallShop final : public shop::IStoreFacade, public shop::IStoreManager {
public:
    // The state and the reason are plain fields, so a test can set or read them without going
    // through a purchase.
    struct Method final : shop::IPriceController {
        shop::PurchaseStates State() const override { return state; }
        const std::optional<rewards::ProcessRewardMetaModel>& RewardsMeta() const override { return meta; }
        void SetRewardsMeta(rewards::ProcessRewardMetaModel reason) override { meta = reason; }

        // The economy does not use the rest of the store.
        const std::string& PriceType() const override { return nothing; }
        std::string Type() const override { return {}; }
        std::string CurrencyName() const override { return {}; }
        std::int32_t Price() const override { return 0; }
        std::string GetPriceString() const override { return {}; }
        std::string GetCustomString(std::string_view) const override { return {}; }
        double GetCustomNumber(std::string_view) const override { return 0; }
        bool IsReadyForPurchase() const override { return false; }
        bool IsEnoughResourcesForPurchase() const override { return false; }
        void InitiatePurchase(rewards::ProcessRewardMetaModel) override {}
        shop::PurchaseResults Result() const override { return {}; }
        const std::string& LastError() const override { return nothing; }
        bool CanCompletePurchase() const override { return false; }
        void SetCanCompletePurchase(bool) override {}
        std::int32_t RewardsCount() const override { return 1; }
        void ConsumeResult() override {}

        // Getters that return a reference need a string that outlives the call, and this one
        // serves them.
        std::string nothing;
        shop::PurchaseStates state = shop::PurchaseStates::WaitStart;
        // Empty until someone sets a reason, which lets a test tell a lost reason from an empty
        // one.
        std::optional<rewards::ProcessRewardMetaModel> meta;
    };
    struct Product final : shop::IStoreProductRuntimeReadonly {
        const std::string& Id() const override { return id; }
        const std::vector<std::shared_ptr<shop::IPriceController>>& PurchaseMethods() const override { return methods; }
        const shop::StoreProductMetaModel& Meta() const override { return meta; }
        const rewards::RewardsModel& Rewards() const override { return rewards; }

        shop::StoreProductMetaModel meta;
        rewards::RewardsModel rewards;
        std::string id = "pack";
        std::vector<std::shared_ptr<shop::IPriceController>> methods;
    };

    // Links the product to its one method here, in the body, when both members already exist.
    SmallShop() { product->methods = {method}; }

    // The flag is set before the signals, because a listener that asks for StoreManager or
    // IsInAppsReady during the call has to find the shop open.
    void Open() {
        is_open_ = true;
        StoreReady.Raise();
        InAppsInitialized.Raise();
    }
    void Enter(shop::PurchaseStates state) {
        method->state = state;
        // WaitStart means that no purchase is under way and empties the list; any other state
        // leaves exactly one entry. This is done before StateChanged, so listeners see a list that
        // fits the new state.
        uncompleted_.assign(state == shop::PurchaseStates::WaitStart ? 0 : 1, {product, method});
        method->StateChanged.Raise({state});
    }

    // Null until Open is called, like a store that is still loading.
    shop::IStoreManager* StoreManager() override { return is_open_ ? this : nullptr; }
    bool IsInAppsReady() const override { return is_open_; }
    const shop::IStoreLayoutProvider* StoreLayoutProvider() const override { return nullptr; }
    std::int32_t TotalPurchasesInCents() const override { return 0; }
    std::int32_t AveragePurchasesInCents() const override { return 0; }
    bool IsPayer() const override { return false; }
    const std::vector<std::shared_ptr<shop::IStoreProductRuntimeReadonly>>& AvailableProducts() const override {
        return products_;
    }
    // Returns the one product whatever id is asked for.
    std::shared_ptr<shop::IStoreProductRuntimeReadonly> Get(std::string_view) const override { return product; }
    const std::vector<shop::UncompletedPurchaseData>& UncompletedPurchases() const override { return uncompleted_; }
    void ProcessUncompletedPurchase(const shop::UncompletedPurchaseData&) override {
        // The reason must have been set by now, since value() throws on an empty optional. Each
        // completed purchase adds one entry, so a purchase granted twice would show up twice.
        granted_for.push_back(method->meta.value().description);
        Enter(shop::PurchaseStates::WaitStart);
    }

    // Both must stay above products_, whose initializer copies the product pointer.
    const std::shared_ptr<Method> method = std::make_shared<Method>();
    const std::shared_ptr<Product> product = std::make_shared<Product>();
    std::vector<std::string> granted_for;

private:
    bool is_open_ = false;
    std::vector<std::shared_ptr<shop::IStoreProductRuntimeReadonly>> products_{product};
    std::vector<shop::UncompletedPurchaseData> uncompleted_;
};

} // namespace economy
