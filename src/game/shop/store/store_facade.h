// Opens the shop: at once for coins, gems, advertisements and free products, and for money when the platform's store
// has started.
#pragma once

#include "game/ads/api/ad_manager.h"
#include "game/app/api/localization.h"
#include "game/game_foundation/custom_events/custom_events.h"
#include "game/shop/api/free_products.h"
#include "game/shop/api/store.h"
#include "game/shop/store/badges.h"
#include "game/shop/store/purchase_record.h"
#include "game/shop/store/store_manager.h"

namespace shop {

// The services behind the ways to pay.
class PriceKinds {
public:
    PriceKinds(game_foundation::user_data::IUserProfileDataProvider& wallet, ads::IAdManager& ads,
               game_foundation::custom_events::ICustomEventsManager& bus, IFreeProductsModuleFacade& free_products,
               app::localization::ILocalizationModuleFacade& texts, InAppManager& in_apps, PurchaseRecord& record)
        : wallet_(wallet),
          ads_(ads),
          bus_(bus),
          free_products_(free_products),
          texts_(texts),
          in_apps_(in_apps),
          record_(record) {}

    // For all price types that can be served now.
    PriceControllersFactory MakeFactory() const;

private:
    game_foundation::user_data::IUserProfileDataProvider& wallet_;
    ads::IAdManager& ads_;
    game_foundation::custom_events::ICustomEventsManager& bus_;
    IFreeProductsModuleFacade& free_products_;
    app::localization::ILocalizationModuleFacade& texts_;
    InAppManager& in_apps_;
    PurchaseRecord& record_;
};

class StoreFacade final : public IStoreFacade {
public:
    // Advertisements and offers ask for the shop themselves, so what leads to them is looked for later.
    StoreFacade(InAppManager& in_apps, PurchaseRecord& record, engine::Later<economy::rewards::IRewardsManager> rewards,
                engine::Later<PriceKinds> prices, engine::Later<StoreBadges> badges)
        : in_apps_(in_apps), record_(record), rewards_(rewards), prices_(prices), badges_(badges) {}

    // Only the first call counts. `withdrawn` are products that were sold for money until lately.
    void InitializeStore(InAppPlatformConfigModel in_app_config, StoreConfigModel config, StoreLayoutModel layout,
                         std::vector<StoreProductModel> withdrawn = {});

    IStoreManager* StoreManager() override { return manager_ ? &*manager_ : nullptr; }
    const IStoreLayoutProvider* StoreLayoutProvider() const override { return layout_ ? &*layout_ : nullptr; }
    bool IsInAppsReady() const override { return is_in_apps_ready_; }
    bool IsPayer() const override { return record_.IsPayer(); }
    std::int32_t TotalPurchasesInCents() const override { return record_.TotalPurchasesInCents(); }
    std::int32_t AveragePurchasesInCents() const override { return record_.AveragePurchasesInCents(); }

private:
    engine::Task<> InitializeStoreManager();

    InAppManager& in_apps_;
    PurchaseRecord& record_;
    engine::Later<economy::rewards::IRewardsManager> rewards_;
    engine::Later<PriceKinds> prices_;
    engine::Later<StoreBadges> badges_;
    std::optional<shop::StoreLayoutProvider> layout_;
    std::optional<shop::StoreManager> manager_;
    bool is_in_apps_ready_ = false;
    engine::Subscription purchases_;
};

} // namespace shop
