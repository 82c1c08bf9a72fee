/*
 * Registers the shop's services and connects them to the configs, the store library and the
 * analytics. The container gets the classes under the interfaces that others ask for. Later the
 * initialization share feeds them in two steps, first the free products and then the store itself.
 * Once the store manager exists, its finished purchases are turned into analytics events, but only
 * those paid for with money.
 */
#include "game/shop/room.h"

#include "engine/base/container.h"
#include "engine/base/numbers.h"
#include "game/app/api/project_config.h"
#include "game/economy/api/store_init.h"
#include "game/game_analytics/api/raisers.h"
#include "game/game_foundation/helpers/platform.h"
#include "game/game_foundation/logger/project_logger.h"
#include "game/shop/store/free_products.h"
#include "game/shop/store/sold_for_money.h"
#include "game/shop/store/store_facade.h"
#include "library/store_library/module.h"

namespace shop {
namespace {

using app::server_configs::ILocalConfigsProvider;
using app::server_configs::IServerConfigsManager;
using game_analytics::raisers::EventRaiser;
// The library's product provider and the choice of the in-app config both use this one id, so that
// the two describe the products of the same platform.
constexpr std::string_view platform = game_foundation::helpers::PlatformConsts::platform_id;

void BuildStoreServices(store_library::StoreServicesBuilder& builder, IServerConfigsManager& configs,
                        app::project_config::IProjectConfig& project, engine::outside::IPurchasing& purchasing,
                        engine::files::Preferences& preferences) {
    using core::logging::FilterState;
    builder.SetLoggerFilter(project.IsStoreDebugEnabled() ? FilterState::Full : FilterState::Default)
        .WithProductProvider(std::make_shared<ProductsProvider>(configs, platform))
        .SetPurchasing(purchasing)
        .SetPreferences(preferences);
}

// The constructor only keeps references. Every config is read when its step is called, so an
// instance can be made before the configs are there.
class ShopInit final : public economy::IStoreInitShare {
public:
    ShopInit(IServerConfigsManager& configs, ILocalConfigsProvider& packaged, FreeProductsModuleFacade& free_products,
             StoreFacade& store)
        : configs_(configs), packaged_(packaged), free_products_(free_products), store_(store) {}

    void BeforeRewards() override {
        free_products_.Initialize(configs_.GetConfig<FreeProductsModuleDataProvider>("free_products_config"));
    }

    void AfterRewards() override {
        const auto in_apps = configs_.GetConfig<InAppConfigModel>(InAppConfigModel::config_name).ForPlatform(platform);
        // Without products for this platform the store is not initialized at all. The error in the
        // log is the only sign of it here.
        if (!in_apps)
            return game_foundation::logger::ProjectLogger::LogError("Fill in_app_config for platform " +
                                                                    std::string(platform) + "!");
        const auto config = configs_.GetConfig<StoreConfigModel>("store_config");
        // The config that came with the program is read beside the current one, as
        // `RememberSoldForMoney` takes both.
        StoreConfigModel packaged;
        packaged.DeSerialize(packaged_.GetLocalConfig("store_config"));
        store_.InitializeStore(*in_apps, config, configs_.GetConfig<StoreLayoutModel>("store_layout_config"),
                               RememberSoldForMoney(config, packaged));
    }

private:
    IServerConfigsManager& configs_;
    ILocalConfigsProvider& packaged_;
    FreeProductsModuleFacade& free_products_;
    StoreFacade& store_;
};

void HardPurchaseEventRaiser(EventRaiser& raiser, IStoreFacade& store) {
    const auto raise = [&raiser](const PurchaseDoneArgs& purchase) {
        const IPriceController& price = purchase.method;
        const auto* const money = dynamic_cast<const IapPriceController*>(&price);
        // Coins, gems and free units use other controllers, for which the cast gives null, so they
        // raise no event.
        if (!money) return;
        // A success raises one event for each new sale, and a failure exactly one. If a grant
        // covers three payments of which one was restored, `NewSales` is 2 and two events go out.
        // If all were restored it is 0, and nothing is reported as income.
        for (int left = purchase.is_success ? money->NewSales() : 1; left > 0; --left)
            raiser.Raise({{"id", purchase.product.Id()},
                          {"price", engine::ToText(float(price.Price()) / 100)},
                          {"price_currency", price.GetCustomString(StoreNamesHelper::StoreCurrencyKey)},
                          {"price_number", price.GetCustomString(StoreNamesHelper::StorePriceKey)},
                          {"sku", price.GetCustomString(StoreNamesHelper::SkuKey)},
                          {"type", engine::ToText(purchase.product.Meta().analytics_type)},
                          {"result", purchase.is_success},
                          {"is_test_purchase", price.GetIsTestPurchase()},
                          {"is_store_fault", price.GetCustomNumber(StoreNamesHelper::PurchaseResultKey) != 0},
                          {"store_page", "None"}});
    };
    // The store manager can still be null here, so it is dereferenced only inside the callback.
    // That callback keeps its own copy of `raise`, which is a local of this function and would be
    // gone by the time of a later call.
    raiser.WhenReady(store.StoreManager() != nullptr, store.Initialized,
                     [&raiser, &store, raise] { raiser.On(store.StoreManager()->PurchaseDone, raise); });
}

} // namespace

void RegisterServices(engine::Container& services) {
    using core::serialize::IMementoController;
    app::library_modules::ConfigureModule<store_library::StoreServicesController>(services, BuildStoreServices);
    services.Add<InAppManager>().As<IInAppManager>();
    services.Add<FreeProductsModuleFacade>().As<IFreeProductsModuleFacade>().As<IMementoController>();
    services.Add<PurchaseRecord>().As<IMementoController>();
    services.Add<PriceKinds>();
    services.Add<StoreBadges>();
    services.Add<StoreFacade>().As<IStoreFacade>();
    services.Add<ShopInit>().As<economy::IStoreInitShare>();
    game_analytics::raisers::AddRaiser(services, game_analytics::raisers::Trigger::HardPurchase,
                                       HardPurchaseEventRaiser);
}

} // namespace shop
