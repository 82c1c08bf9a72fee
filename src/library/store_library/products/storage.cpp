/*
 * Builds the products from the provider's list and the store's answers, and connects each to its
 * sources of news. ProductsStorage owns them and finds them by a linear search; ProductsUpdater
 * connects them and hands them the store's data. The storage's Init has to run before the
 * updater's, which connects just the products held at that moment. Products are added but not
 * removed, so the plain pointers handed out stay valid as long as the storage lives.
 */
#include "library/store_library/products/storage.h"

namespace store_library {

void ProductsStorage::Init() {
    if (std::exchange(is_initialized_, true)) return;
    for (const auto& [id, type] : provider_.ProductModels()) {
        log_.Debug("Creating product {0} with type {1}", id, type);
        AddProduct(Product::Create(id, type));
    }
    // Relations come after the loop because a parent may be listed later than its child, and both
    // have to exist to be linked.
    if (platform_ == Platform::Amazon) RelateAmazonSubscriptions();
}

void ProductsStorage::RelateAmazonSubscriptions() {
    if (!relations_) return log_.Debug("Subscription relations provider was not found.");
    const auto relations = relations_->SubscriptionRelations();
    if (!relations) return log_.Debug("Subscription relations are null.");
    for (const auto& [parent_id, children] : *relations) {
        Subscription* const parent = GetSubscription(parent_id);
        if (!parent) {
            log_.Debug("Parent subscription {0} was not found", parent_id);
            continue;
        }
        for (const std::string& child_id : children) {
            log_.Debug("Setting up {0} as a parent subscription for {1}", parent_id, child_id);
            // A child that is unknown or no subscription is passed over, and the others of the
            // same parent are still linked.
            if (Subscription* const child = GetSubscription(child_id)) child->SetParentId(*parent);
        }
    }
}

// The first product with an id stays. A null or a second one with that id is destroyed on return,
// as this method owns it.
void ProductsStorage::AddProduct(std::unique_ptr<Product> product) {
    if (product && !GetProductBySku(product->Id())) products_.push_back(std::move(product));
}

std::vector<Product*> ProductsStorage::CurrentProducts() const {
    std::vector<Product*> all;
    for (const auto& product : products_) all.push_back(product.get());
    return all;
}

Product* ProductsStorage::GetProductBySku(std::string_view id) const {
    for (const auto& product : products_)
        if (product->Id() == id) return product.get();
    return nullptr;
}

Product* ProductsStorage::GetProductByUid(std::string_view uid) const {
    for (const auto& product : products_)
        if (product->Uid() == uid) return product.get();
    return nullptr;
}

// --- the updater ---

void ProductsUpdater::Init() {
    if (std::exchange(is_initialized_, true)) return;
    for (Product* const product : storage_.CurrentProducts()) Connect(*product);
}

// Notify has to follow Subscribe, or the product would miss this first notice. Call this once for
// each product, since every call subscribes it again.
void ProductsUpdater::Connect(Product& product) {
    product.Init(transactions_, consume_service_);
    server_info_.SubscribeBySku(product.Id(), product.ServerInfo());
    transaction_updates_.Subscribe(product.Id(), product);
    transaction_updates_.Notify(product.Id());
}

void ProductsUpdater::UpdateProducts(const std::vector<StoreProductModel>& store_products) {
    log_.Debug("Updating products from store meta...");
    for (const StoreProductModel& sold : store_products) {
        const auto& [id, type] = sold.definition;
        Product* product = storage_.GetProductBySku(id);
        if (!product) {
            log_.Debug("Product '{0}' is not presented in the current list. Creating new.", id);
            storage_.AddProduct(Product::Create(id, type));
            // The new product was moved into the storage, so it is looked up again. Null means
            // that nothing was added, and the entry is skipped.
            product = storage_.GetProductBySku(id);
            if (!product) continue;
            Connect(*product);
        }
        log_.Debug("Product '{0}' was updated with store meta.", id);
        // The values go by position, in the order of the fields of ProductStoreMetaInfo. Five of
        // the six are strings, so two that are swapped would still compile.
        product->MetaInfo().UpdateStoreMetaInfo(
            {sold.currency_code, sold.description, sold.price, sold.price_text, sold.title, sold.receipt});
        log_.Debug("Is product '{0}' available to purchase? -> {1}", id, sold.available_to_purchase);
        log_.Debug("Does product '{0}' have a receipt in meta? -> {1}", id, !sold.receipt.empty());
        log_.Debug("Product '{0}' state set to {1}", id, ProductState::Inited);
        // The state follows the meta, so that whoever reacts to it finds the new price and title
        // in place.
        product->UpdateStateInfo(ProductState::Inited, sold.available_to_purchase);
    }
    ProductsUpdated.Raise();
}

} // namespace store_library
