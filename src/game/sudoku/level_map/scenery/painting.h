// Flat colours with soft edges, made of triangles. A picture of a whole location would take ten megabytes; this takes
// less than half of one, is sharp on every screen and quick to fill.
#pragma once

#include "engine/graphics/renderer.h"
#include "game/sudoku/level_map/scenery/curves.h"

namespace sudoku::level_map {

using engine::Color;

// Its material is for the insides of large shapes, which hide what lies under them.
class Painting : public engine::graphics::Renderer {
public:
    std::pair<engine::Vector3, engine::Vector3> Bounds() const override;
    void Draw(engine::graphics::DrawList& list, float distance) override;

    static void Describe(auto& type) { type.template Base<Renderer>(); }

protected:
    // Each covers what was painted before.
    // The outline must not cross itself.
    void Fill(Line outline, Color color);
    // From a line that runs to the right down to a height, changing its colour on the way.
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
    // To the left of the line.
    void Soften(const Line& edge, Color color);
    void SoftenAround(Line clockwise_outline, Color color);

    std::vector<Coat> coats_;
};

} // namespace sudoku::level_map
