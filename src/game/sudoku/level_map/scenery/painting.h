// Flat colours with soft edges, made of triangles. A picture of a whole location would take ten megabytes; this takes
// less than half of one, is sharp on every screen and quick to fill.
#pragma once

#include "engine/graphics/renderer.h"
#include "game/sudoku/level_map/scenery/curves.h"

namespace sudoku::level_map {

using engine::Color;

// Its material draws the inside of large opaque shapes.
class Painting : public engine::graphics::Renderer {
public:
    std::pair<engine::Vector3, engine::Vector3> Bounds() const override;
    void Draw(engine::graphics::DrawList& list, float distance) override;

    static void Describe(auto& type) { type.template Base<Renderer>(); }

protected:
    // Each shape covers what was painted before it. An outline must not cross itself.
    void Fill(Line outline, Color color);
    // Fills the area from the crest, a line that runs to the right, down to the height `foot`, with a gradient.
    void FillBelow(const Line& crest, float foot, Color crest_color, Color foot_color);
    enum class Ends { Round, Cut };
    void Stroke(const Line& line, float width, Color color, Ends ends = Ends::Round);

private:
    enum class Paint { Covering, Blending };
    struct Coat {
        Paint paint;
        engine::graphics::Mesh mesh;
    };
    engine::graphics::Mesh& MeshFor(Paint paint);
    // Adds a soft edge to the left of the line.
    void Soften(const Line& edge, Color color);
    void SoftenAround(Line clockwise_outline, Color color);

    std::vector<Coat> coats_;
};

} // namespace sudoku::level_map
