#include "game/sudoku/level_map/scenery/ground.h"

namespace sudoku::level_map {

// Half the width of the ground, which is a little wider than the screen.
static constexpr float half_width = 5.5f;
// The curve of a crest can be this much lower than its lowest given point.
static constexpr float swing = 0.4f;

void Ground::Awake() {
    std::erase_if(hills_, [](const Hill& hill) { return hill.crest.size() < 2; });
    for (std::size_t i = 0; i < hills_.size(); ++i)
        PaintHill(hills_[i], i + 1 < hills_.size() ? std::ranges::min(hills_[i + 1].crest) - swing : -swing);
    for (const GroundShape& shape : shapes_) PaintShape(shape);
}

void Ground::PaintHill(const Hill& hill, float foot) {
    Line points;
    for (const float height : hill.crest)
        points.push_back(
            {std::lerp(-half_width, half_width, float(points.size()) / float(hill.crest.size() - 1)), height});
    FillBelow(CurveAlong(points), foot, hill.color, hill.foot.a > 0 ? hill.foot : hill.color);
}

void Ground::PaintShape(const GroundShape& shape) {
    Line line = shape.around.empty() ? shape.corners : CurveAround(shape.around);
    if (shape.width <= 0) return Fill(std::move(line), shape.color);
    if (line.empty())
        line = CurveAlong(shape.along);
    else
        line.push_back(line.front());
    for (const Line& piece : Dashes(line, shape.dash, shape.gap)) Stroke(piece, shape.width, shape.color);
}

} // namespace sudoku::level_map
