/*
 * Looks up templates by id in the lists of two data assets, and throws for an id that is not
 * listed. The references returned point into those lists, so they hold only while the list is
 * unchanged.
 */
#include "game/window_layer/reward_views/reward_templates.h"

#include "engine/base/errors.h"
#include "engine/base/first_with.h"

namespace window_layer::reward_views {

using engine::scene::Template;

const std::shared_ptr<Template>& RewardTemplateProvider::GetRewardTemplate(const std::string& visual_id) const {
    const auto* const found = engine::FirstWith(templates, &RewardTemplateDataModel::reward_visual_id, visual_id);
    if (!found)
        throw engine::ArgumentError("Reward template with id: " + visual_id + " not found in provider: " + name);
    // A separate message tells an entry left without its template from an id that is not listed.
    if (!found->reward_template)
        throw engine::ArgumentError("Invalid template with id: " + visual_id + " in provider: " + name);
    return found->reward_template;
}

const std::shared_ptr<Template>& OfferMainRewardTemplatesProvider::GetTemplate(const std::string& id) const {
    const auto* const found = engine::FirstWith(templates, &OfferMainRewardTemplateData::id, id);
    if (!found) throw engine::KeyError("Invalid template id: " + id);
    // Unlike the reward lookup this passes an empty template on, so the caller has to check for
    // null.
    return found->offer_template;
}

} // namespace window_layer::reward_views
