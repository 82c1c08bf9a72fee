// The path through a location. It follows the buttons of the levels, wherever they are placed.
#pragma once

#include "game/sudoku/level_map/location_view.h"
#include "game/sudoku/level_map/scenery/painting.h"

namespace sudoku::level_map {

// A part of the path that is paved with planks or steps. Positions are counted in levels: 2.5 is half way from the
// second to the third.
struct Paving {
    float from = 0, to = 0;
    Color color, edge;

    static void Describe(auto& type) {
        type.Field("from", &Paving::from);
        type.Field("to", &Paving::to);
        type.Field("color", &Paving::color);
        type.Field("edge", &Paving::edge);
    }
};

// Both ends are vertical, so that the path continues that of the next location without a bend.
class Path final : public Painting {
public:
    Vector2 from, to;

    void Awake() override;

    static void Describe(auto& type) {
        type.template Base<Painting>();
        type.Field("location", &Path::location_);
        type.Field("from", &Path::from);
        type.Field("to", &Path::to);
        type.Field("color", &Path::color_);
        type.Field("edge", &Path::edge_);
        type.Field("pavings", &Path::pavings_);
    }

private:
    void Pave(const Line& way, const Paving& paving);

    Ref<SagaMapLocationView> location_;
    Color color_, edge_;
    std::vector<Paving> pavings_;
};

} // namespace sudoku::level_map
