// How an object of the world hears that it is touched.
#pragma once

#include "engine/base/event.h"
#include "engine/data/calls.h"
#include "engine/scene/component.h"

namespace game_foundation::touches {

// Stands beside a collider. A tap is down, click and up; a finger that moves on drags, and does not click.
class ColliderEventListener final : public engine::scene::Component {
public:
    // Raised with the position of the touch in the world.
    engine::Event<engine::Vector3> MouseDown, MouseDrag, MouseUp, MouseClick;

    void TouchDown(engine::Vector3 position) { Tell(MouseDown, on_mouse_down_, position); }
    void TouchDrag(engine::Vector3 position) { Tell(MouseDrag, on_mouse_drag_, position); }
    void TouchUp(engine::Vector3 position) { Tell(MouseUp, on_mouse_up_, position); }
    void TouchClick(engine::Vector3 position) { Tell(MouseClick, on_mouse_click_, position); }

    static void Describe(auto& type) {
        type.Field("on_mouse_down", &ColliderEventListener::on_mouse_down_);
        type.Field("on_mouse_drag", &ColliderEventListener::on_mouse_drag_);
        type.Field("on_mouse_up", &ColliderEventListener::on_mouse_up_);
        type.Field("on_mouse_click", &ColliderEventListener::on_mouse_click_);
    }

private:
    static void Tell(const engine::Event<engine::Vector3>& event, const engine::Calls& calls, engine::Vector3 position);

    engine::Calls on_mouse_down_, on_mouse_drag_, on_mouse_up_, on_mouse_click_;
};

// Marks an object whose collider hides everything else that lies under the same finger.
struct TouchBlockObjectMarkup final : engine::scene::Component {};

} // namespace game_foundation::touches
