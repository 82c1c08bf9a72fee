/*
 * Finds the template for a card or a reward in the lists of the data assets. The returned
 * references point into the asset, so they hold only while it lives and its lists stay unchanged.
 */
#include "game/feature_windows/shop_window/shop_visuals.h"

#include "engine/base/first_with.h"

namespace feature_windows::shop_window {

const SceneObjectReference& ShopItemViewsProvider::GetShopItemTemplate(shop::ShopCardType type,
                                                                       const std::string& visual_id) const {
    // The search has two steps, so the same visual id may appear under several card types with
    // different templates.
    const auto* const group = engine::FirstWith(item_templates, &ShopItemTemplatesModel::card_type, type);
    if (!group) throw engine::ArgumentError("Invalid shop card type: " + engine::ToText(type));
    const auto* const found = engine::FirstWith(group->template_models, &ShopItemTemplateModel::visual_id, visual_id);
    if (!found) throw engine::ArgumentError("Invalid visual id: " + visual_id);
    return found->card_template;
}

const SceneObjectReference& ShopRewardViewsProvider::GetRewardTemplate(const std::string& reward_type) const {
    const auto* const found = engine::FirstWith(templates, &ShopRewardsTemplateModel::reward_type, reward_type);
    // The default serves unlisted types only. A listed type with an empty reference gets that
    // empty reference, which leaves the reward out.
    return found ? found->template_reference : default_template;
}

} // namespace feature_windows::shop_window
