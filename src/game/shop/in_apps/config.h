// The config "in_app_config": what is sold for money, a list for each store.
#pragma once

#include "engine/outside/purchasing.h"
#include "library/core/serialize/saved_record.h"

namespace shop {

struct InAppProductModel : core::serialize::SavedRecord<InAppProductModel> {
    // The product's id in the game, as in the price type "iap.<purchase id>", and its id in the platform's store.
    std::string purchase_id, sku;
    std::int32_t base_price_in_cents = 0;
    engine::outside::ProductType product_type = engine::outside::ProductType::Consumable;

    static void Keys(auto& key, auto& model) {
        key("purchase_id", model.purchase_id);
        key("sku", model.sku);
        key("base_price_in_cents", model.base_price_in_cents);
        key.AsNumber("type", model.product_type);
    }
};

struct InAppPlatformConfigModel : core::serialize::SavedRecord<InAppPlatformConfigModel> {
    std::vector<InAppProductModel> products;
    std::string platform;

    static void Keys(auto& key, auto& model) {
        key("products", model.products);
        key("platform", model.platform);
    }
};

struct InAppConfigModel : core::serialize::SavedRecord<InAppConfigModel> {
    static constexpr const char* config_name = "in_app_config";

    std::vector<InAppPlatformConfigModel> platforms;

    // The first list for the store of exactly this name; none when there is none.
    std::optional<InAppPlatformConfigModel> ForPlatform(std::string_view name) const {
        for (const InAppPlatformConfigModel& entry : platforms)
            if (entry.platform == name) return entry;
        return std::nullopt;
    }
    static void Keys(auto& key, auto& model) { key("platforms", model.platforms); }
};

} // namespace shop
