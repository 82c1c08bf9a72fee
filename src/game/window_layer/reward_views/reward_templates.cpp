#include "game/window_layer/reward_views/reward_templates.h"

#include "engine/base/errors.h"

namespace window_layer::reward_views {

using engine::scene::Template;

const std::shared_ptr<Template>& RewardTemplateProvider::GetRewardTemplate(const std::string& visual_id) const {
    const auto found = std::ranges::find(templates, visual_id, &RewardTemplateDataModel::reward_visual_id);
    if (found == templates.end())
        throw engine::ArgumentError("Reward template with id: " + visual_id + " not found in provider: " + name);
    if (!found->reward_template)
        throw engine::ArgumentError("Invalid template with id: " + visual_id + " in provider: " + name);
    return found->reward_template;
}

const std::shared_ptr<Template>& OfferMainRewardTemplatesProvider::GetTemplate(const std::string& id) const {
    const auto found = std::ranges::find(templates, id, &OfferMainRewardTemplateData::id);
    if (found == templates.end()) throw engine::KeyError("Invalid template id: " + id);
    return found->offer_template;
}

} // namespace window_layer::reward_views
