/*
 * Builds the tree of notifications for the shop from its layout, and lights or clears the leaves
 * as prices become available. The tree is added once; after that each change of an advertisement
 * or free price leads to a check of its product. A leaf is named after the product and the kind of
 * price, which is how the tree and the later checks meet.
 */
#include "game/shop/store/badges.h"

#include <algorithm>

#include "game/shop/api/store_names.h"

namespace shop {
namespace {

using window_layer::badges::NotificationGroupModel;
using window_layer::badges::NotificationPackModel;
using Names = StoreNamesHelper;

// A price for a unit that the ad manager does not have is an empty one, without a kind.
bool HasBadge(const IPriceController& price) {
    return price.Type() == Names::AdPurchaseType || price.Type() == Names::FreePurchaseType;
}

NotificationGroupModel GroupOf(const StoreCategoryDataModel& category, const IStoreManager& store) {
    NotificationGroupModel group{Names::GetTCategoryNotificationId(category.id)};
    for (const layout::StoreProductModel& entry : category.products) {
        const auto product = store.Get(entry.id);
        // The layout may name a product that the store does not have. It gets no leaf.
        if (!product) continue;
        for (const std::string kind : {Names::SoftPurchaseType, Names::AdPurchaseType, Names::FreePurchaseType})
            if (std::ranges::count(product->PurchaseMethods(), kind, &IPriceController::Type) > 0)
                group.children.push_back(Names::GetProductNotificationId(entry.id, kind));
    }
    return group;
}

NotificationPackModel PackOf(const IStoreLayoutProvider& layout, const IStoreManager& store) {
    std::vector<NotificationGroupModel> groups;
    for (const StoreTabModel& tab : layout.Tabs()) {
        // An index and not a reference, because the `push_back` calls below may move the elements
        // of the vector.
        const std::size_t tab_group = groups.size();
        groups.push_back({Names::GetTabNotificationId(tab.id)});
        for (const StoreCategoryDataModel& category : tab.categories) {
            groups.push_back(GroupOf(category, store));
            groups[tab_group].children.push_back(groups.back().group_id);
        }
    }
    NotificationGroupModel root{Names::StoreNotificationId};
    // The root lists the tabs and the categories alike: one tab with two categories gives it three
    // children. It joins the vector only after this loop, and so does not become its own child.
    for (const NotificationGroupModel& group : groups) root.children.push_back(group.group_id);
    groups.insert(groups.begin(), std::move(root));
    return {std::move(groups)};
}

} // namespace

void StoreBadges::Follow(const IStoreManager& store, const IStoreLayoutProvider& layout) {
    badges_.AddPack(PackOf(layout, store));
    for (const auto& product : store.AvailableProducts()) {
        for (const auto& price : product->PurchaseMethods())
            if (HasBadge(*price))
                availability_ += price->AvailabilityChanged.Subscribe([this, &product = *product] { Check(product); });
        // The events tell of changes only, so what is available from the start needs this first
        // check.
        Check(*product);
    }
}

void StoreBadges::Check(const IStoreProductRuntimeReadonly& product) {
    for (const auto& price : product.PurchaseMethods()) {
        const bool is_lit = HasBadge(*price) && price->IsReadyForPurchase() && price->IsEnoughResourcesForPurchase();
        SetLit(Names::GetProductNotificationId(product.Id(), price->Type()), is_lit);
        if (is_lit) SetLit(Names::GetPurchaseTypeNotificationId(price->Type()), true);
    }
}

// A price for an advertisement is checked once a second, and that must not save the profile each time.
void StoreBadges::SetLit(const std::string& id, bool is_lit) {
    if (badges_.HasNotification(id) == is_lit) return;
    if (is_lit)
        badges_.AddNotification(id);
    else
        badges_.ClearNotification(id);
}

} // namespace shop
