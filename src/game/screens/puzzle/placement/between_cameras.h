#pragma once

#include "engine/graphics/camera.h"
#include "engine/ui/rect_transform.h"

namespace screens::puzzle {

// The rectangle of one camera's world that covers, on the screen, this one of another's.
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

// A hundred on a canvas of 16:9, and more on that of a longer screen.
inline float OwnUnitsPerWorldUnit(const engine::scene::SceneObject& object) {
    const auto to_world = object.ToWorld();
    return 1 / (to_world * engine::Vector3(1, 0) - to_world * engine::Vector3()).Length();
}

} // namespace screens::puzzle
