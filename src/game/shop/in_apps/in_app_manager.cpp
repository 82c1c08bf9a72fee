/*
 * Joins the config's list of what is sold for money to the items that the platform's store
 * reports. The store library's events drive the state: `Initialize` goes to Loading, a fetch then
 * leads to Ready, and a missing library or a failed start to Failed. A restore leaves Ready for
 * Restore and comes back whatever its outcome. Both lookups read the list that the latest fetch
 * built, so they find nothing before the first one.
 */
#include "game/shop/in_apps/in_app_manager.h"

#include "game/game_foundation/logger/project_logger.h"

namespace shop {

using game_foundation::logger::ProjectLogger;

std::vector<store_library::ProductInitData> ProductsProvider::ProductModels() {
    if (models_) return *models_;
    const auto entry = configs_.GetConfig<InAppConfigModel>(InAppConfigModel::config_name).ForPlatform(platform_name_);
    // Set before the check, so that a platform without a list is remembered as an empty one and
    // the config is not read again.
    models_.emplace();
    if (entry)
        for (const InAppProductModel& product : entry->products)
            models_->push_back({product.sku, product.product_type});
    return *models_;
}

void InAppManager::Initialize(InAppPlatformConfigModel config) {
    if (state_ != InAppStateTypes::NoInitialize) return;
    config_ = std::move(config);
    SetState(InAppStateTypes::Loading);
    library_ = app::library_modules::FindModule<store_library::IStoreService>(modules_);
    if (!library_) {
        ProjectLogger::LogError("The store library is not there: nothing can be bought for money.");
        return SetState(InAppStateTypes::Failed);
    }
    // All three subscriptions come before `Init`, so that an answer given inside that call is not
    // missed.
    library_events_ += library_->ProductsFetched.Subscribe(this, &InAppManager::OnProductsFetched);
    library_events_ +=
        library_->InitFailed.Subscribe([this](const std::string&) { SetState(InAppStateTypes::Failed); });
    library_events_ += library_->RestoreFinished.Subscribe(this, &InAppManager::OnRestoreFinished);
    library_->Init();
}

void InAppManager::SetState(InAppStateTypes state) {
    // The new state is stored before the event, so a listener that asks `State` already gets it.
    // Setting the same state again raises nothing.
    if (std::exchange(state_, state) != state) StateChanged.Raise();
}

void InAppManager::OnProductsFetched() {
    products_.clear();
    for (const InAppProductModel& product : config_.products) {
        store_library::Product* const store_item = library_->GetProduct(product.sku);
        // The lookups search what this loop has added so far, so the first of two entries with a
        // common id or sku wins: after a/x, an entry b/x is logged and left out.
        if (store_item && !GetProduct(product.purchase_id) && !GetBySku(product.sku))
            products_.push_back({product, *store_item});
        else
            ProjectLogger::LogError("Warning! Can not register in app with id " + product.purchase_id + " and sku " +
                                    product.sku + "!");
    }
    SetState(InAppStateTypes::Ready);
}

const InAppProductWithMetaModel* InAppManager::GetProduct(std::string_view purchase_id) const {
    for (const InAppProductWithMetaModel& each : products_)
        if (each.product.purchase_id == purchase_id) return &each;
    return nullptr;
}

const InAppProductWithMetaModel* InAppManager::GetBySku(std::string_view sku) const {
    for (const InAppProductWithMetaModel& each : products_)
        if (each.product.sku == sku) return &each;
    return nullptr;
}

void InAppManager::RestoreTransactions() {
    if (!IsReady()) return RestoreTransactionsCompleted.Raise(false);
    SetState(InAppStateTypes::Restore);
    // A restore that does not start is finished here, or the state would stay at Restore.
    if (!library_->Restore()) OnRestoreFinished(false);
}

void InAppManager::OnRestoreFinished(bool is_restored) {
    SetState(InAppStateTypes::Ready);
    RestoreTransactionsCompleted.Raise(is_restored);
}

} // namespace shop
