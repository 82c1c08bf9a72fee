// The land of a location: hills one behind the other, and on them water, fields, walls and whatever else lies flat.
#pragma once

#include "game/sudoku/level_map/scenery/painting.h"

namespace sudoku::level_map {

// A band from the left to the right edge, down to the hill in front of it.
struct Hill {
    std::vector<float> crest; // heights at even distances, from the left edge to the right
    Color color;
    Color foot{0, 0, 0, 0}; // the colour at the lower end; `color` if this is transparent

    static void Describe(auto& type) {
        type.Field("crest", &Hill::crest);
        type.Field("color", &Hill::color);
        type.Field("foot", &Hill::foot);
    }
};

// A shape on the ground. It uses one of the three lists of points.
struct GroundShape {
    Color color;
    Line around;  // a round patch
    Line corners; // a patch with straight sides
    Line along;   // a line
    // The width of a line. A patch with a width is drawn as an outline.
    float width = 0;
    float dash = 0, gap = 0;

    static void Describe(auto& type) {
        type.Field("color", &GroundShape::color);
        type.Field("around", &GroundShape::around);
        type.Field("corners", &GroundShape::corners);
        type.Field("along", &GroundShape::along);
        type.Field("width", &GroundShape::width);
        type.Field("dash", &GroundShape::dash);
        type.Field("gap", &GroundShape::gap);
    }
};

class Ground final : public Painting {
public:
    void Awake() override;

    static void Describe(auto& type) {
        type.template Base<Painting>();
        type.Field("hills", &Ground::hills_);
        type.Field("shapes", &Ground::shapes_);
    }

private:
    void PaintHill(const Hill& hill, float foot);
    void PaintShape(const GroundShape& shape);

    // The hills from back to front. The crest of the first one lies above the location's upper edge and covers the
    // lower end of the next location.
    std::vector<Hill> hills_;
    std::vector<GroundShape> shapes_;
};

} // namespace sudoku::level_map
