// Where the shop shows its products: in categories, on tabs. It comes from the config "store_layout_config".
#pragma once

#include <optional>

#include "game/economy/api/boosters.h"
#include "game/game_foundation/user_data/currencies.h"
#include "library/core/serialize/saved_record.h"

namespace shop {

namespace layout {

struct StoreProductModel : core::serialize::SavedRecord<StoreProductModel> {
    std::string id;
    // With the id of an offer, the product is shown only while that offer is active.
    std::string offer_id;

    static void Keys(auto& key, auto& model) {
        key("id", model.id);
        key("offerId", model.offer_id);
    }
};

} // namespace layout

struct StoreCategoryDataModel : core::serialize::SavedRecord<StoreCategoryDataModel> {
    std::string id;
    // The localisation term of the category's title.
    std::string localization_key_name;
    std::vector<layout::StoreProductModel> products;

    static void Keys(auto& key, auto& model) {
        key("id", model.id);
        key("localization_name", model.localization_key_name);
        key("products", model.products);
    }
};

struct StoreTabModel : core::serialize::SavedRecord<StoreTabModel> {
    std::string id;
    // The localisation term of the tab's caption.
    std::string caption;
    std::vector<StoreCategoryDataModel> categories;

    static void Keys(auto& key, auto& model) {
        key("id", model.id);
        key("categories", model.categories);
        key("caption", model.caption);
    }
};

class IStoreLayoutProvider {
public:
    using ItemType = game_foundation::user_data::UserProfileItemType;

    virtual ~IStoreLayoutProvider() = default;

    virtual const std::vector<StoreTabModel>& Tabs() const = 0;
    // Each gives an id; none when the config relates nothing.
    virtual std::optional<std::string> GetTabAccordingToProfileItemType(ItemType type) const = 0;
    virtual std::optional<std::string> GetCategoryAccordingToProfileItemType(ItemType type) const = 0;
    virtual std::optional<std::string> GetTabAccordingToPriceType(std::string_view price_type) const = 0;
    virtual std::optional<std::string> GetProductIdAccordingToBoosterType(
        economy::boosters::BoosterType type) const = 0;
    virtual float ResponseTimeMax() const = 0;
    virtual const std::string& NoAdsProductId() const = 0;
};

} // namespace shop
