// The configs "store_config" and "store_layout_config".
#pragma once

#include "game/economy/api/rewards.h"
#include "game/shop/api/product_meta.h"
#include "game/shop/api/store_layout.h"

namespace shop {

// --- what is sold ---

struct PriceModel : core::serialize::SavedRecord<PriceModel> {
    // "profile.coins", "profile.gems", "ad.<unit>", "iap.<purchase id>", or the id of a free product.
    std::string price_type;
    // How many coins or gems it costs.
    std::int32_t amount = 0;

    // Because `model` is deduced, the same list of keys accepts a const record and one that can be
    // changed. The strings are the names in the config, so a renamed member needs no new key, but
    // a renamed key no longer finds the old data.
    static void Keys(auto& key, auto& model) {
        key("price_type", model.price_type);
        key("amount", model.amount);
    }
};

struct StoreProductModel : core::serialize::SavedRecord<StoreProductModel> {
    std::string id;
    PriceModel price;
    // Other ways to pay for the same product. `ForEachPriceInMoney` visits these before `price`,
    // so the main price has the last word when both have the same type.
    std::vector<PriceModel> extra_price_variants;
    economy::rewards::RewardsModel rewards;
    StoreProductMetaModel meta;

    static void Keys(auto& key, auto& model) {
        key("rewards", model.rewards);
        key("id", model.id);
        key("price", model.price);
        key("extra_price_variants", model.extra_price_variants);
        key("meta", model.meta);
    }
};

struct StoreConfigModel : core::serialize::SavedRecord<StoreConfigModel> {
    // Order matters where two products share a price in money: `RememberSoldForMoney` keeps the
    // later one.
    std::vector<StoreProductModel> products;

    static void Keys(auto& key, auto& model) { key("products", model.products); }
};

// --- where it is shown; each relation leads from something to an id ---

struct StorePriceToTabRelationModel : core::serialize::SavedRecord<StorePriceToTabRelationModel> {
    // The relations all call their two sides `from` and `id`, whatever their keys are, because
    // `LastRelated` reads these names from each of them.
    std::string from, id;

    static void Keys(auto& key, auto& model) {
        key("price_type", model.from);
        key("tab_id", model.id);
    }
};

struct StoreProfileItemToTabRelationModel : core::serialize::SavedRecord<StoreProfileItemToTabRelationModel> {
    // The braces give a new record a definite value; without them an enum would start out
    // indeterminate.
    IStoreLayoutProvider::ItemType from{};
    std::string id;

    static void Keys(auto& key, auto& model) {
        key("profile_item", model.from);
        key("tab_id", model.id);
    }
};

struct StoreProfileItemToCategoryRelationModel : core::serialize::SavedRecord<StoreProfileItemToCategoryRelationModel> {
    IStoreLayoutProvider::ItemType from{};
    std::string id;

    static void Keys(auto& key, auto& model) {
        key("profile_item", model.from);
        key("category_id", model.id);
    }
};

struct BoosterTypeToProductIdRelationModel : core::serialize::SavedRecord<BoosterTypeToProductIdRelationModel> {
    economy::boosters::BoosterType from{};
    std::string id;

    static void Keys(auto& key, auto& model) {
        key("booster_type", model.from);
        key("product_id", model.id);
    }
};

struct StoreLayoutModel : core::serialize::SavedRecord<StoreLayoutModel> {
    std::vector<StoreTabModel> tabs;
    std::vector<StorePriceToTabRelationModel> price_to_tab_relations;
    std::vector<StoreProfileItemToTabRelationModel> profile_item_to_tab_relations;
    std::vector<StoreProfileItemToCategoryRelationModel> profile_item_to_category_relations;
    std::vector<BoosterTypeToProductIdRelationModel> booster_type_to_product_relations;
    float response_time_max = 30;
    std::string no_ads_product_id;

    static void Keys(auto& key, auto& model) {
        key("tabs", model.tabs);
        key("price_to_tab_relations", model.price_to_tab_relations);
        // This key differs from the member's name. The entries lead from a profile item to a tab,
        // and changing the string to match would make it miss the list in configs that use the
        // present key.
        key("price_to_profile_item_relations", model.profile_item_to_tab_relations);
        key("profile_item_to_category_relations", model.profile_item_to_category_relations);
        key("booster_type_to_product_relations", model.booster_type_to_product_relations);
        key("response_time_max", model.response_time_max, 0);
        key("no_ads_product_id", model.no_ads_product_id);
    }
};

// Answers questions about the layout from its own unchanging copy. Each lookup walks a list of
// relations, and an empty optional means that the config has no relation for what was asked.
class StoreLayoutProvider final : public IStoreLayoutProvider {
public:
    explicit StoreLayoutProvider(StoreLayoutModel layout) : layout_(std::move(layout)) {}

    // Refers into `layout_`, so it must not outlive this provider. The same holds for
    // `NoAdsProductId`.
    const std::vector<StoreTabModel>& Tabs() const override { return layout_.tabs; }
    std::optional<std::string> GetTabAccordingToProfileItemType(ItemType type) const override {
        return LastRelated(layout_.profile_item_to_tab_relations, type);
    }
    std::optional<std::string> GetCategoryAccordingToProfileItemType(ItemType type) const override {
        return LastRelated(layout_.profile_item_to_category_relations, type);
    }
    // The whole price type must match, not just its beginning: a relation from "ad." does not
    // cover "ad.shop", which needs one of its own.
    std::optional<std::string> GetTabAccordingToPriceType(std::string_view price_type) const override {
        return LastRelated(layout_.price_to_tab_relations, price_type);
    }
    // The id comes straight from the relation. Whether the store config has such a product is not
    // checked here.
    std::optional<std::string> GetProductIdAccordingToBoosterType(economy::boosters::BoosterType type) const override {
        return LastRelated(layout_.booster_type_to_product_relations, type);
    }
    float ResponseTimeMax() const override { return layout_.response_time_max; }
    const std::string& NoAdsProductId() const override { return layout_.no_ads_product_id; }

private:
    // Goes through the whole list without stopping, so the last match wins: with coins to "a",
    // gems to "b" and coins to "c", coins give "c". Returning at the first match would change
    // which of two duplicates counts.
    static std::optional<std::string> LastRelated(const auto& relations, auto from) {
        std::optional<std::string> id;
        for (const auto& relation : relations)
            if (relation.from == from) id = relation.id;
        return id;
    }

    // Being const, it keeps the references that were handed out steady for the provider's whole
    // life.
    const StoreLayoutModel layout_;
};

} // namespace shop
