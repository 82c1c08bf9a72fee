// Buttons that need no code. Each of these stands beside a button, and the nearest view around it sends its action:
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

// Does what the back key does.
struct CloseButton final : engine::scene::Component {};

} // namespace window_layer
