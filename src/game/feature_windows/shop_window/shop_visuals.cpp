#include "game/feature_windows/shop_window/shop_visuals.h"

namespace feature_windows::shop_window {

const SceneObjectReference& ShopItemViewsProvider::GetShopItemTemplate(shop::ShopCardType type,
                                                                       const std::string& visual_id) const {
    const auto group = std::ranges::find(item_templates, type, &ShopItemTemplatesModel::card_type);
    if (group == item_templates.end()) throw engine::ArgumentError("Invalid shop card type: " + engine::ToText(type));
    const auto found = std::ranges::find(group->template_models, visual_id, &ShopItemTemplateModel::visual_id);
    if (found == group->template_models.end()) throw engine::ArgumentError("Invalid visual id: " + visual_id);
    return found->card_template;
}

const SceneObjectReference& ShopRewardViewsProvider::GetRewardTemplate(const std::string& reward_type) const {
    const auto found = std::ranges::find(templates, reward_type, &ShopRewardsTemplateModel::reward_type);
    return found == templates.end() ? default_template : found->template_reference;
}

} // namespace feature_windows::shop_window
