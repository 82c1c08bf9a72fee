// Makes the products, keeps them for as long as the library lives, and feeds them what the platform's store says.
#pragma once

#include "library/store_library/basics/platform.h"
#include "library/store_library/platform/amazon.h"
#include "library/store_library/platform/iap_core.h"
#include "library/store_library/products/product.h"

namespace store_library {

// The game's list of what it sells.
class IProductProvider {
public:
    virtual ~IProductProvider() = default;

    virtual std::vector<ProductInitData> ProductModels() = 0;
    engine::Event<> ProductModelsChanged;
};

class ProductsStorage {
public:
    ProductsStorage(IProductProvider& provider, const IAmazonSubscriptionRelationsProvider* relations,
                    Platform platform, Log log)
        : provider_(provider), relations_(relations), platform_(platform), log_(std::move(log)) {}

    // Makes the products of the provider's list. Later calls do nothing.
    void Init();
    // Ignores a product whose id is known already.
    void AddProduct(std::unique_ptr<Product> product);

    std::vector<Product*> CurrentProducts() const;
    // Null when there is none, or it is of another kind.
    Product* GetProductBySku(std::string_view id) const;
    Product* GetProductByUid(std::string_view uid) const;
    auto* GetConsumableProduct(std::string_view id) const {
        return dynamic_cast<ConsumableProduct*>(GetProductBySku(id));
    }
    auto* GetNonConsumableProduct(std::string_view id) const {
        return dynamic_cast<NonConsumableProduct*>(GetProductBySku(id));
    }
    auto* GetSubscription(std::string_view id) const { return dynamic_cast<Subscription*>(GetProductBySku(id)); }

private:
    void RelateAmazonSubscriptions();

    IProductProvider& provider_;
    const IAmazonSubscriptionRelationsProvider* const relations_;
    const Platform platform_;
    Log log_;
    std::vector<std::unique_ptr<Product>> products_;
    bool is_initialized_ = false;
};

class ProductsUpdater {
public:
    ProductsUpdater(ProductsStorage& storage, TransactionsManager& transactions,
                    TransactionUpdatesNotifier& transaction_updates, ServerInfoNotifier& server_info,
                    ServerConsumeService& consume_service, Log log)
        : storage_(storage),
          transactions_(transactions),
          transaction_updates_(transaction_updates),
          server_info_(server_info),
          consume_service_(consume_service),
          log_(std::move(log)) {}

    // Connects the storage's products to their sources of news. Later calls do nothing.
    void Init();
    // Passes the store's data on to the products, and makes those that the provider did not list.
    void UpdateProducts(const std::vector<StoreProductModel>& store_products);
    engine::Event<> ProductsUpdated;

private:
    void Connect(Product& product);

    ProductsStorage& storage_;
    TransactionsManager& transactions_;
    TransactionUpdatesNotifier& transaction_updates_;
    ServerInfoNotifier& server_info_;
    ServerConsumeService& consume_service_;
    Log log_;
    bool is_initialized_ = false;
};

} // namespace store_library
