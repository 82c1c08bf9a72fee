#pragma once

#include <string>

#include "engine/base/enumeration.h"
#include "library/core/serialize/saved_record.h"

namespace shop {

NAMED_ENUM(ShopCardType, std::int32_t, GemsProduct, Pack, Offer, AdsProduct, Lootbox, CoinsProduct)
NAMED_ENUM(ProductAnalyticsType, std::int32_t, Unknown, NoAds, Gems, Lootbox, Coins, Offer)

// How a product looks on its card, and what the statistics call it.
struct StoreProductMetaModel : core::serialize::SavedRecord<StoreProductMetaModel> {
    ShopCardType card_type = ShopCardType::GemsProduct;
    std::string icon_id;
    std::string visual_id;
    // Empty for a product that is not on sale.
    std::string sale_value;
    bool is_popular = false;
    bool is_best_value = false;
    // The caption and the description are terms of this group.
    std::string localization_group;
    std::string caption_key;
    std::string description_key;
    ProductAnalyticsType analytics_type = ProductAnalyticsType::Unknown;

    static void Keys(auto& key, auto& model) {
        key("card_type", model.card_type);
        key("icon_id", model.icon_id);
        key("visual_id", model.visual_id);
        key("sale_value", model.sale_value);
        key("is_popular", model.is_popular);
        key("is_best_value", model.is_best_value);
        key("localization_group", model.localization_group);
        key("caption", model.caption_key);
        key("description", model.description_key);
        key("analytics_type", model.analytics_type);
    }
};

} // namespace shop
