/*
 * Searches a small table for the animation of an action; `HasAction` lets a caller ask first,
 * since a miss in `GetAnimationByAction` is logged as an error.
 */
#include "game/window_layer/motion/element_animations.h"

#include "engine/base/first_with.h"
#include "game/game_foundation/logger/project_logger.h"

namespace window_layer::motion {

bool UiElementAnimationsModel::HasAction(UiElementActionType action) const {
    return std::ranges::count(animation_models, action, &UiElementAnimationModel::action_type) > 0;
}

std::string UiElementAnimationsModel::GetAnimationByAction(UiElementActionType action) const {
    if (const auto* const found = engine::FirstWith(animation_models, &UiElementAnimationModel::action_type, action))
        return found->animation_name;
    game_foundation::logger::ProjectLogger::LogError("There is no animations for action: " + engine::ToText(action));
    // The error does not stop the caller, which has to cope with the empty name.
    return "";
}

} // namespace window_layer::motion
