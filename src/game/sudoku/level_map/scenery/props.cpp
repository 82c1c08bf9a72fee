/*
 * Builds the standing objects of a location when it wakes: each position of each prop becomes a
 * child object with its own sprite renderer, and those that sway also get a wind component.
 */
#include "game/sudoku/level_map/scenery/props.h"

#include "game/sudoku/level_map/scenery/depth.h"
#include "library/shader_effects/sprites/wind_sway.h"

namespace sudoku::level_map {

namespace {

void LetSway(engine::scene::SceneObject& prop, float reach) {
    auto& wind = prop.Add<shader_effects::SpriteWindSway>();
    wind.SetForce(reach);
    // The speed depends on the position, so that the trees don't sway in step.
    const engine::Vector3 place = prop.LocalPosition();
    // The speed stays between 19 and 33 and is the same at each start: a prop at (1, 2) gets about
    // 19, one at (2, 2) about 24.
    wind.SetSpeed(26 + 7 * std::sin(place.x * 5 + place.y * 3));
}

} // namespace

void Props::Awake() {
    for (const Prop& prop : props_) {
        for (const auto [x, y, size] : prop.at) {
            engine::scene::SceneObject& object = GetObject().NewChild("Prop");
            object.SetLayer(GetObject().Layer());
            object.SetLocalPosition({x, y, DepthAt(y)});
            // Only the width keeps the sign: a size of -1.2 mirrors the sprite but leaves it
            // upright.
            object.SetLocalScale({size, std::abs(size), 1});
            auto& renderer = object.Add<engine::graphics::SpriteRenderer>();
            renderer.sprite = prop.sprite;
            renderer.color = prop.color;
            renderer.sorting_order = prop.order;
            // This comes after the position is set, because `LetSway` computes the speed from it.
            // The reach grows with the size.
            if (prop.sway > 0) LetSway(object, prop.sway * std::abs(size));
        }
    }
}

} // namespace sudoku::level_map
