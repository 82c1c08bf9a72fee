// Objects that stand in a location: trees, houses, animals.
#pragma once

#include "engine/graphics/renderer.h"

namespace sudoku::level_map {

// A sprite and all positions at which it stands.
struct Prop {
    std::shared_ptr<engine::graphics::Sprite> sprite;
    engine::Color color;
    // -1 is for flat things under all others, 1 for things in front. Props of the same order hide those behind them.
    int order = 0;
    // How far the top of the sprite sways in the wind.
    float sway = 0;
    // x, y and size. A negative size mirrors the sprite.
    std::vector<engine::Vector3> at;

    static void Describe(auto& type) {
        type.Field("sprite", &Prop::sprite);
        type.Field("color", &Prop::color);
        type.Field("order", &Prop::order);
        type.Field("sway", &Prop::sway);
        type.Field("at", &Prop::at);
    }
};

// Creates a child object for each prop, with its origin at the foot of the sprite.
class Props final : public engine::scene::Component {
public:
    void Awake() override;

    static void Describe(auto& type) { type.Field("props", &Props::props_); }

private:
    std::vector<Prop> props_;
};

} // namespace sudoku::level_map
