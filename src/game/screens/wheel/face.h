#pragma once

#include "engine/ui/graphic.h"

namespace screens::wheel {

// The disc of the wheel, with a sector for each prize: the first at the top, then clockwise. The rim hides its edge.
class WheelFace final : public engine::ui::Graphic {
public:
    void SetSectorsCount(int count);
    // Puts a child where that sector's prize belongs, upright when it is at the top, and smaller in a narrow sector.
    void PutOnSector(engine::scene::SceneObject& child, int sector) const;

    static void Describe(auto& type) {
        type.template Base<Graphic>();
        type.Field("first_color", &WheelFace::first_color_);
        type.Field("other_colors", &WheelFace::other_colors_);
        type.Field("line_color", &WheelFace::line_color_);
    }

private:
    void FillMesh(engine::graphics::Mesh& mesh) override;
    std::shared_ptr<const engine::graphics::Material> RenderingMaterial() override;
    float Radius() const { return Rect().Size().x / 2; }
    // From the hub to the middle of a sector; halfway between two is their border.
    engine::Vector2 Direction(float sector) const;

    engine::Color first_color_, line_color_;
    // In turn.
    std::vector<engine::Color> other_colors_;
    int sectors_count_ = 0;
};

} // namespace screens::wheel
