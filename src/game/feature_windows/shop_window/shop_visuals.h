// Which template the shop uses for what.
#pragma once

#include "game/feature_windows/vocabulary.h"
#include "game/shop/api/product_meta.h"

namespace feature_windows::shop_window {

struct ShopItemTemplateModel {
    std::string visual_id;
    SceneObjectReference card_template;

    static void Describe(auto& type) {
        type.Field("visual_id", &ShopItemTemplateModel::visual_id);
        type.Field("template", &ShopItemTemplateModel::card_template);
    }
};

struct ShopItemTemplatesModel {
    shop::ShopCardType card_type{};
    std::vector<ShopItemTemplateModel> template_models;

    static void Describe(auto& type) {
        type.Field("type", &ShopItemTemplatesModel::card_type);
        type.Field("template_models", &ShopItemTemplatesModel::template_models);
    }
};

// The data asset "Configs/Shop/ShopTemplatesConfig".
struct ShopItemViewsProvider final : engine::Asset {
    // Seconds between the start animations of two cards.
    float wait_time_before_animation = 0;
    SceneObjectReference category_template, more_offers_template, item_parent_template;
    std::vector<ShopItemTemplatesModel> item_templates;

    // Throws `ArgumentError` when the card type or the visual id is not listed.
    const SceneObjectReference& GetShopItemTemplate(shop::ShopCardType type, const std::string& visual_id) const;

    static void Describe(auto& type) {
        type.Field("wait_time_before_animation", &ShopItemViewsProvider::wait_time_before_animation);
        type.Field("category_template", &ShopItemViewsProvider::category_template);
        type.Field("more_offers_template", &ShopItemViewsProvider::more_offers_template);
        type.Field("item_parent_template", &ShopItemViewsProvider::item_parent_template);
        type.Field("item_templates", &ShopItemViewsProvider::item_templates);
    }
};

struct ShopRewardsTemplateModel {
    std::string reward_type;
    // Empty to leave such rewards out.
    SceneObjectReference template_reference;

    static void Describe(auto& type) {
        type.Field("reward_type", &ShopRewardsTemplateModel::reward_type);
        type.Field("template_reference", &ShopRewardsTemplateModel::template_reference);
    }
};

// A data asset: how a card lists its rewards, by their ids.
struct ShopRewardViewsProvider final : engine::Asset {
    SceneObjectReference default_template;
    std::vector<ShopRewardsTemplateModel> templates;

    const SceneObjectReference& GetRewardTemplate(const std::string& reward_type) const;

    static void Describe(auto& type) {
        type.Field("default_template", &ShopRewardViewsProvider::default_template);
        type.Field("templates", &ShopRewardViewsProvider::templates);
    }
};

} // namespace feature_windows::shop_window
