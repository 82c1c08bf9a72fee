// A table of the animation that belongs to each action.
#pragma once

#include "engine/data/type.h"
#include "game/window_layer/api/action_type.h"

namespace window_layer::motion {

struct UiElementAnimationModel {
    UiElementActionType action_type{};
    std::string animation_name;

    static void Describe(auto& type) {
        type.Field("action_type", &UiElementAnimationModel::action_type);
        type.Field("animation_name", &UiElementAnimationModel::animation_name);
    }
};

struct UiElementAnimationsModel {
    std::vector<UiElementAnimationModel> animation_models;

    bool HasAction(UiElementActionType action) const;
    // The first match in the table. Returns "" and logs an error when there is none.
    std::string GetAnimationByAction(UiElementActionType action) const;

    static void Describe(auto& type) { type.Field("animation_models", &UiElementAnimationsModel::animation_models); }
};

} // namespace window_layer::motion
