#pragma once

#include "game/window_layer/api/action_type.h"
#include "library/ui_framework/custom_objects/custom_object.h"

namespace window_layer {

// An action of a view that belongs to no window, such as the message boxes of the tutorial.
struct UiActionArgs {
    UiElementActionType action_type = UiElementActionType::Unknown;
    ui_framework::custom_objects::ICustomObject data;
};

} // namespace window_layer
