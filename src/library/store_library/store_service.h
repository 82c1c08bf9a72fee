// Purchases for money: the library as the game sees it. It starts the platform's store, trying again every three
// seconds until that works, and from then on records every purchase on the disk before the store may forget it.
// products/product.h shows how one is bought.
#pragma once

#include "library/core/modules/module_config.h"
#include "library/store_library/products/pipeline.h"
#include "library/store_library/products/restore_tracking.h"

namespace store_library {

inline constexpr const char *module_tag = "StoreServices", *module_version = "2.13.13";

// `SubmodulesConfigs/StoreServices/StoreServicesConfig`
struct Config : core::modules::BaseConfig {
    // How many seconds a purchase waits for the store's answer before it fails, besides those in which the store's own
    // dialog is up.
    std::int32_t store_timeout = 1800;

    static void Describe(auto& type) {
        type.template Base<BaseConfig>();
        type.Field("store_timeout", &Config::store_timeout);
    }
};

struct ModuleParameters {
    Config config;
    // Without these four the library is not built.
    std::shared_ptr<IProductProvider> product_provider;
    std::shared_ptr<server::IRlvManager> server_manager;
    engine::outside::IPurchasing* purchasing = nullptr;
    engine::files::Preferences* preferences = nullptr;
    // Where these two are left out, requests to the backend take their place.
    ConsumeRequestExecutor consume_request_launcher;
    std::shared_ptr<IServerInfoExtractor> server_info_extractor;

    std::shared_ptr<IAmazonSandboxJsonProvider> amazon_sandbox_json_provider;
    std::shared_ptr<IAmazonSubscriptionRelationsProvider> amazon_subscription_relations_provider;
    std::shared_ptr<core::logging::ILogging> logger;
    // Whether the file of transactions is scrambled.
    bool data_crypt = true;
};

NAMED_ENUM(StoreServiceState, std::int32_t, Idle, OnInit, InitFailed, OnWaitReInit, OnFetch, FetchFailed, OnWaitReFetch,
           Operational)
NAMED_ENUM(StoreServiceCommand, std::int32_t, DoInit, FailInit, WaitNextReInit, DoFetch, FailFetch, WaitNextReFetch,
           CompleteInitOrFetch)

// A listener that throws is logged, and the others are still called.
class StoreService {
public:
    // Made by `StoreServicesBuilder`, which fills in what was left out.
    explicit StoreService(ModuleParameters parameters);

    // --- the platform's store ---

    // Starts the platform's store. May be called once.
    void Init();
    StoreServiceState State() const { return state_; }
    engine::Event<StoreServiceState> StateChanged;
    // The platform's store did not start, or did not answer a fetch; with its reason. The library tries again by
    // itself.
    engine::Event<const std::string&> InitFailed, FetchFailed;
    // After the start, and after every change of the provider's list; the state is not `Operational` yet.
    engine::Event<> ProductsFetched;

    // Asks the platform's store to deliver earlier purchases again. False when that store knows no such request: then
    // no `RestoreFinished` follows.
    bool Restore() { return store_.Restore(); }
    engine::Event<bool> RestoreFinished;
    // For testing a build for Amazon's store.
    void WriteAmazonSandboxJson() const;

    // --- products by SKU, from `Init` on; null when there is none of that kind ---

    std::vector<Product*> GetAllProducts() const { return products_.CurrentProducts(); }
    Product* GetProduct(std::string_view id) const { return products_.GetProductBySku(id); }
    auto* GetConsumableProduct(std::string_view id) const { return products_.GetConsumableProduct(id); }
    auto* GetNonConsumableProduct(std::string_view id) const { return products_.GetNonConsumableProduct(id); }
    auto* GetSubscription(std::string_view id) const { return products_.GetSubscription(id); }
    void ClearAllTransactions() { holder_.Clear(); }

    // --- the backend, without which buying works all the same ---

    engine::Event<> NewStorePipelineFinished;
    auto RefreshServerProductStatusesAsync() { return server_info_.GetServerProductStatusesAsyncAndNotify(); }
    auto GetServerProductsAsync() { return server_info_.GetServerProductsAsyncAndNotify(); }
    auto GetPurchaseStatisticsAsync() { return server_info_.GetPurchaseStatisticsAsync(); }
    auto GetPurchaseTransactionsAsync() { return server_info_.GetPurchaseTransactionsAsync(); }

private:
    void ListenToStore();
    // A command that makes no sense in the present state is logged, and changes nothing.
    void UpdateState(StoreServiceCommand command);
    void OnStateEntered(StoreServiceState state);
    engine::Task<> UpdateStateAfterPause(StoreServiceCommand command);

    void OnProductModelsChanged();
    void OnStoreProductsUpdated(const std::vector<StoreProductModel>& store_products);
    void OnProductsUpdated();
    void OnPurchaseTriggered(const std::string& product_id);

    const ModuleParameters parameters_;
    Log log_{parameters_.logger};
    core::io::PreferencesStorage preferences_{*parameters_.preferences};
    StoreServiceState state_ = StoreServiceState::Idle;

    ProductsStorage products_{*parameters_.product_provider, parameters_.amazon_subscription_relations_provider.get(),
                              PlatformContext::GetPlatform(), log_};
    TransactionsHolder holder_{parameters_.data_crypt, log_,
                               [this](const std::string& id) { return products_.GetConsumableProduct(id) != nullptr; }};
    PlatformIapCore store_{*parameters_.purchasing, [this] { return holder_.Save(); }, log_};
    RestoreTrackingService restores_{store_, products_, preferences_, log_};

    TransactionUpdatesNotifier transaction_updates_;
    TransactionUpdater transaction_updater_{holder_, transaction_updates_};
    TransactionsProcessor processor_{
        holder_, transaction_updates_, transaction_updater_, restores_, log_, parameters_.config.store_timeout};
    TransactionsManager transactions_{holder_, processor_, log_};

    ServerInfoNotifier server_notifier_;
    PurchaseUidStorage pending_uids_{preferences_, log_};
    ServerConsumeService consume_service_{parameters_.consume_request_launcher, server_notifier_, pending_uids_, log_};
    ServerInfoManager server_info_{*parameters_.server_info_extractor, server_notifier_};

    ProductsUpdater products_updater_{products_,        transactions_,    transaction_updates_,
                                      server_notifier_, consume_service_, log_};
    NewStorePipeline pipeline_;
    engine::Subscriptions subscriptions_, purchase_triggers_;
};

using IStoreService = StoreService;

} // namespace store_library
