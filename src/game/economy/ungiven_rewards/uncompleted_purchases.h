// Keeps the reason of every purchase from its beginning to its end, which may come in a later run of the program.
#pragma once

#include "game/economy/ungiven_rewards/user_data.h"
#include "game/shop/api/store.h"

namespace economy::ungiven_rewards {

class UncompletedPurchasesController {
public:
    // Listens to the store from its construction on, so that it misses no purchase.
    UncompletedPurchasesController(shop::IStoreFacade& store, std::vector<UncompletedPurchaseUserDataModel>& kept);

    // Raised when the reason of a purchase was stored or dropped.
    engine::Event<> MementoChanged;

    bool IsReady() const { return is_ready_; }
    std::vector<shop::UncompletedPurchaseData> UncompletedPurchases() const;
    void ProcessUncompletedPurchase(const shop::UncompletedPurchaseData& purchase);

private:
    void Initialize();
    void Follow(const std::string& product_id, shop::IPriceController& method);
    std::optional<rewards::ProcessRewardMetaModel> KeptMeta(const std::string& product_id) const;

    shop::IStoreFacade& store_;
    std::vector<UncompletedPurchaseUserDataModel>& kept_;
    bool is_ready_ = false;
    engine::Subscription store_start_;
    engine::Subscriptions methods_;
};

} // namespace economy::ungiven_rewards
