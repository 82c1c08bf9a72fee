// Components that make a button send an action without any code. They go on the button's own object, and the nearest
// view above it sends the action:
//
//     Quit: { use: looks/main_button, window_layer.ActionButton: { action: QuitWindowQuitButtonClicked } }
#pragma once

#include "engine/scene/component.h"
#include "game/window_layer/api/action_type.h"

namespace window_layer {

struct ActionButton final : engine::scene::Component {
    UiElementActionType action = UiElementActionType::Unknown;
    static void Describe(auto& type) { type.Field("action", &ActionButton::action); }
};

// Makes the button do what the device's back key does.
struct CloseButton final : engine::scene::Component {};

} // namespace window_layer
