#include "game/sudoku/level_map/scenery/props.h"

#include "game/sudoku/level_map/scenery/depth.h"

namespace sudoku::level_map {

void Props::Awake() {
    for (const Prop& prop : props_) {
        for (const auto [x, y, size] : prop.at) {
            engine::scene::SceneObject& object = GetObject().NewChild("Prop");
            object.SetLayer(GetObject().Layer());
            object.SetLocalPosition({x, y, DepthAt(y)});
            object.SetLocalScale({size, std::abs(size), 1});
            auto& renderer = object.Add<engine::graphics::SpriteRenderer>();
            renderer.sprite = prop.sprite;
            renderer.color = prop.color;
            renderer.sorting_order = prop.order;
        }
    }
}

} // namespace sudoku::level_map
