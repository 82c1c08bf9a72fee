// The texts that prices, badges and the shop's views share.
#pragma once

#include "game/game_foundation/user_data/currencies.h"

namespace shop {

struct StoreNamesHelper {
    // --- `IPriceController::Type` ---

    static constexpr const char* HardPurchaseType = "hard";
    static constexpr const char* SoftPurchaseType = "soft";
    static constexpr const char* AdPurchaseType = "ad";
    static constexpr const char* FreePurchaseType = "free";

    // --- what a price in money answers to `GetCustomString`; the price also to `GetCustomNumber` ---

    static constexpr const char* StoreCurrencyKey = "store_currency_key";
    static constexpr const char* StorePriceKey = "store_price_key";
    static constexpr const char* SkuKey = "sku";

    // --- `GetCustomNumber` is 1 for the reason why the last payment in money failed, until the next one begins ---

    // The store turned it down, or the player did.
    static constexpr const char* PurchaseResultKey = "purchase_result_key";
    static constexpr const char* PurchaseTimeoutKey = "purchase_timeout_key";
    // The store has taken the order, and waits for its payment.
    static constexpr const char* PurchaseDeferredKey = "purchase_deferred_key";
    static constexpr const char* NetworkResultKey = "network_result_key";
    // An earlier purchase of the product is not finished.
    static constexpr const char* ServerResultKey = "server_result_key";

    // --- badges ---

    static constexpr const char* StoreNotificationId = "store";
    static std::string GetPurchaseTypeNotificationId(const std::string& kind) { return "store_product." + kind; }
    static std::string GetProductNotificationId(const std::string& product_id, const std::string& kind) {
        return "store_product." + product_id + "." + kind;
    }
    static std::string GetTCategoryNotificationId(const std::string& category_id) {
        return "store_category." + category_id;
    }
    static std::string GetTabNotificationId(const std::string& tab_id) { return "store_tab." + tab_id; }

    // --- registered elements of the UI ---

    static std::string GetHudRegisteredElementId(const std::string& item_type) { return "hud_element." + item_type; }
    static std::string GetProductRegisteredElementId(const std::string& product_id) { return "product." + product_id; }

    // Gems for "Gems" and for "product.gems"; Unknown for what names no currency.
    static game_foundation::user_data::UserProfileItemType GetProfileItemType(std::string name) {
        using game_foundation::user_data::UserProfileItemType;
        constexpr std::string_view prefix = "product.";
        for (std::size_t at; (at = name.find(prefix)) != std::string::npos;) name.erase(at, prefix.size());
        return engine::ParseEnum<UserProfileItemType>(name, engine::Enumeration::Letters::AnyCase)
            .value_or(UserProfileItemType::Unknown);
    }
};

} // namespace shop
