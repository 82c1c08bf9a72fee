// The game's side of the store library: the products of the config, with the prices that the platform's store asks.
#pragma once

#include "game/app/api/library_modules.h"
#include "game/app/api/server_configs.h"
#include "game/shop/api/in_app_manager.h"
#include "game/shop/in_apps/config.h"
#include "library/store_library/store_service.h"

namespace shop {

// Reads the config when it is first asked, and keeps that list for the run.
class ProductsProvider final : public store_library::IProductProvider {
public:
    ProductsProvider(app::server_configs::IServerConfigsManager& configs, std::string_view platform_name)
        : configs_(configs), platform_name_(platform_name) {}

    std::vector<store_library::ProductInitData> ProductModels() override;

private:
    app::server_configs::IServerConfigsManager& configs_;
    const std::string platform_name_;
    std::optional<std::vector<store_library::ProductInitData>> models_;
};

struct InAppProductWithMetaModel {
    InAppProductModel product;
    store_library::Product& store_item;

    const std::string& PriceString() const { return store_item.MetaInfo().StoreMetaInfo().localized_price_string; }
    const std::string& CurrencyCode() const { return store_item.MetaInfo().StoreMetaInfo().iso_currency_code; }
    double NumericPrice() const { return store_item.MetaInfo().StoreMetaInfo().localized_price; }
    bool IsReady() const { return !PriceString().empty(); }
};

class InAppManager final : public IInAppManager {
public:
    explicit InAppManager(app::library_modules::IMasterModuleController& modules) : modules_(modules) {}

    // Starts the platform's store. Only the first call counts.
    void Initialize(InAppPlatformConfigModel config);
    InAppStateTypes State() const override { return state_; }
    void RestoreTransactions() override;

    // In the config's order; none before it is ready.
    const std::vector<InAppProductWithMetaModel>& AvailableProducts() const { return products_; }
    // Null when no product has the id. The pointer is good until the products are fetched again.
    const InAppProductWithMetaModel* GetProduct(std::string_view purchase_id) const;
    const InAppProductWithMetaModel* GetBySku(std::string_view sku) const;

private:
    void SetState(InAppStateTypes state);
    void OnProductsFetched();
    void OnRestoreFinished(bool is_restored);

    app::library_modules::IMasterModuleController& modules_;
    InAppPlatformConfigModel config_;
    InAppStateTypes state_ = InAppStateTypes::NoInitialize;
    std::shared_ptr<store_library::IStoreService> library_;
    std::vector<InAppProductWithMetaModel> products_;
    engine::Subscriptions library_events_;
};

} // namespace shop
