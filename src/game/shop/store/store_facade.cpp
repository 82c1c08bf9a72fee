/*
 * Builds the creators of price controllers for the ways to pay, and brings the shop up in stages.
 * Initialising creates the manager and the layout, then a task fills the manager with products,
 * and fills it again if in-app purchases become ready only later. The badges and the ready flag
 * follow after the last filling.
 */
#include "game/shop/store/store_facade.h"

#include "engine/waiting/waits.h"
#include "game/shop/prices/ad_price.h"
#include "game/shop/prices/instant_prices.h"

namespace shop {

// The factory knows only what the services list at this moment. Its creators keep `this` or a
// pointer to a currency, so both must outlive it.
PriceControllersFactory PriceKinds::MakeFactory() const {
    PriceControllersFactory factory;
    for (auto* const currency : wallet_.GetAllItems())
        factory.Add(
            ProfilePriceController::GetProfileItemPrice(currency->ProfileItemType()),
            [currency](const auto& price) { return std::make_shared<ProfilePriceController>(price, *currency); });
    for (const std::string& unit : ads_.AvailableUnits())
        factory.Add(RewardedAdPriceController::PriceTypeOf(unit), [this, unit](const auto&) {
            return std::make_shared<RewardedAdPriceController>(unit, ads_, bus_);
        });
    for (const auto& product : free_products_.FreeProductControllers())
        factory.Add(product->DataModel().product_id,
                    [this, product](const auto&) { return std::make_shared<FreePriceController>(*product, texts_); });
    for (const InAppProductWithMetaModel& product : in_apps_.AvailableProducts())
        factory.Add(IapPriceController::PriceTypeOf(product.product.purchase_id),
                    [this, product](const auto&) { return std::make_shared<IapPriceController>(product, record_); });
    return factory;
}

void StoreFacade::InitializeStore(InAppPlatformConfigModel in_app_config, StoreConfigModel config,
                                  StoreLayoutModel layout, std::vector<StoreProductModel> withdrawn) {
    // Emplacing again would destroy the manager that the waiting task still uses.
    if (manager_) return;
    in_apps_.Initialize(std::move(in_app_config));
    manager_.emplace(*rewards_, std::move(config), std::move(withdrawn));
    layout_.emplace(std::move(layout));
    // Before anybody else can listen, so that all find the record up to date.
    purchases_ = manager_->PurchaseDone.Subscribe(&record_, &PurchaseRecord::Add);
    InitializeStoreManager().Detach();
    StoreReady.Raise();
    Initialized.Raise();
}

engine::Task<> StoreFacade::InitializeStoreManager() {
    if (!in_apps_.IsReady()) manager_->Init(prices_->MakeFactory());
    while (!in_apps_.IsReady()) co_await engine::Seconds(1);
    // Needs a new factory, as the one above was made before in-app purchases were ready.
    manager_->Init(prices_->MakeFactory());
    badges_->Follow(*manager_, *layout_);
    // Set before the event, so that its listeners already find `IsInAppsReady` true.
    is_in_apps_ready_ = true;
    InAppsInitialized.Raise();
}

} // namespace shop
