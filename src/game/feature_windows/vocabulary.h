// The names that the windows of the shop, the rewards and the offers have in common.
#pragma once

#include "engine/animation/animator.h"
#include "engine/scene/world.h"
#include "engine/texts/localized_text.h"
#include "engine/ui/text.h"
#include "game/game_foundation/user_data/currencies.h"
#include "game/window_layer/pictures/sprite_views.h"
#include "game/window_layer/reward_views/rewards_preview.h"
#include "game/window_layer/views/bound_view.h"

namespace feature_windows {

using namespace window_layer;

using bundles::references::SceneObjectReference;
using economy::rewards::RewardModel;
using engine::Routine;
using engine::animation::Animator;
using engine::texts::LocalizedText;
using engine::ui::Text;
using game_foundation::user_data::UserProfileItemType;

// Whom a window asks what a reward looks like.
using RewardServices = reward_views::RewardPreviewServices;

using PictureView = pictures::ImageFromSpriteDictionaryView;
inline auto PictureOf(std::string id) {
    return std::make_shared<pictures::ImageByIdWithFallbackViewModel>(std::move(id));
}

} // namespace feature_windows
