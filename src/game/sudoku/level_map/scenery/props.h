// What stands about in a location: trees, houses, animals.
#pragma once

#include "engine/graphics/renderer.h"

namespace sudoku::level_map {

// One picture, and all its places.
struct Prop {
    std::shared_ptr<engine::graphics::Sprite> sprite;
    engine::Color color;
    // -1 lies flat under all that stands, 1 is in front of it. What has the same order hides what stands behind it.
    int order = 0;
    // How far its top sways in the wind.
    float sway = 0;
    // x, y and size; a size below 0 looks the other way.
    std::vector<engine::Vector3> at;

    static void Describe(auto& type) {
        type.Field("sprite", &Prop::sprite);
        type.Field("color", &Prop::color);
        type.Field("order", &Prop::order);
        type.Field("sway", &Prop::sway);
        type.Field("at", &Prop::at);
    }
};

// Each becomes an object of its own below this one, held at its foot, so that it can be moved.
class Props final : public engine::scene::Component {
public:
    void Awake() override;

    static void Describe(auto& type) { type.Field("props", &Props::props_); }

private:
    std::vector<Prop> props_;
};

} // namespace sudoku::level_map
