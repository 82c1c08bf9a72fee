#pragma once

#include "engine/graphics/camera.h"
#include "engine/ui/rect_transform.h"

namespace screens::puzzle {

// Converts a rectangle from the world of the camera `from` to the world of `to`, so that both cover the same part of
// the screen.
inline engine::Rectangle SeenBy(const engine::graphics::Camera& to, const engine::graphics::Camera& from,
                                const engine::Rectangle& area) {
    const auto carry = [&](engine::Vector2 place) { return to.ViewportToWorld(from.WorldToViewport(place)).XY(); };
    const engine::Vector2 low = carry(area.Corner()), high = carry(area.Corner() + area.Size());
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

inline engine::Rectangle InWorld(const engine::ui::RectTransform& rect) {
    const auto corners = rect.WorldCorners();
    return {corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y};
}

// The factor from world units to the object's local units. 100 on a canvas of 16:9, and more on a longer screen.
inline float OwnUnitsPerWorldUnit(const engine::scene::SceneObject& object) {
    const auto to_world = object.ToWorld();
    return 1 / (to_world * engine::Vector3(1, 0) - to_world * engine::Vector3()).Length();
}

} // namespace screens::puzzle
