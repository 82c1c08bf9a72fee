#pragma once

#include "engine/ui/graphic.h"

namespace screens::wheel {

// Draws the disc of the wheel, with a sector for each prize: the first at the top, the others clockwise. Its edge is
// jagged, and hidden by the rim in the template.
class WheelFace final : public engine::ui::Graphic {
public:
    void SetSectorsCount(int count);
    // Moves and turns a child object to the place for the sector's prize, and shrinks it when the sectors are narrow.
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
    // Unit vector from the hub to the middle of a sector. Add 0.5 for the border to the next one.
    engine::Vector2 Direction(float sector) const;

    engine::Color first_color_, line_color_;
    // The colours of the other sectors, used in turn.
    std::vector<engine::Color> other_colors_;
    int sectors_count_ = 0;
};

} // namespace screens::wheel
