/*
 * Adds the reward template view and the two template providers to the engine's list of types.
 */
#include "game/window_layer/reward_views/room.h"

#include "game/window_layer/reward_views/reward_templates.h"

namespace window_layer::reward_views {

void RegisterTypes(engine::TypeList& types) {
    types.Add<RewardTemplateView, RewardTemplateProvider, OfferMainRewardTemplatesProvider>();
}

} // namespace window_layer::reward_views
