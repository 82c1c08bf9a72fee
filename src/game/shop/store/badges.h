// Marks the way to whatever can be had for nothing or for an advertisement: the shop, its tab, category and card.
#pragma once

#include "game/shop/api/store_layout.h"
#include "game/shop/api/store_manager.h"
#include "game/window_layer/badges/notifications.h"

namespace shop {

class StoreBadges {
public:
    explicit StoreBadges(window_layer::badges::INotificationsManager& badges) : badges_(badges) {}

    // Called once, when the products are final.
    void Follow(const IStoreManager& store, const IStoreLayoutProvider& layout);

private:
    void Check(const IStoreProductRuntimeReadonly& product);
    void SetLit(const std::string& id, bool is_lit);

    window_layer::badges::INotificationsManager& badges_;
    engine::Subscriptions availability_;
};

} // namespace shop
