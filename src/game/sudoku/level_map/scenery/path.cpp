#include "game/sudoku/level_map/scenery/path.h"

namespace sudoku::level_map {

static constexpr float width = 0.5f, edge_width = 0.06f, paved_width = 0.86f;

void Path::Awake() {
    // An additional point beyond each end determines the direction there. The curves to these two points are removed
    // again.
    Line stops{from, from};
    for (const auto& button : location_->Buttons()) stops.push_back(button->GetObject().LocalPosition().XY());
    const auto mirrored = [](Vector2 neighbour, Vector2 end) { return Vector2{neighbour.x, 2 * end.y - neighbour.y}; };
    stops.push_back(to);
    stops.front() = mirrored(stops[2], from);
    stops.push_back(mirrored(stops[stops.size() - 2], to));
    const Line curve = CurveAlong(stops);
    Line way(curve.begin() + pieces_per_bend, curve.end() - pieces_per_bend);

    // The fill is a little longer than the edge. Otherwise a thin line would show where two locations meet.
    Line fill = way;
    fill.insert(fill.begin(), from - Vector2{0, 0.04f});
    fill.push_back(to + Vector2{0, 0.04f});
    Stroke(way, width + 2 * edge_width, edge_, Ends::Cut);
    Stroke(fill, width, color_, Ends::Cut);
    for (const Line& dash : Dashes(way, 0.1f, 0.26f)) Stroke(dash, 0.06f, Color{1, 1, 1, 0.9f});
    for (const Paving& paving : pavings_) Pave(way, paving);
}

void Path::Pave(const Line& way, const Paving& paving) {
    const auto point = [&](float level) {
        return way.begin() + std::clamp<std::ptrdiff_t>(std::lround(level * pieces_per_bend), 0, std::ssize(way) - 1);
    };
    if (point(paving.from) >= point(paving.to)) return;
    const Line stretch(point(paving.from), point(paving.to) + 1);
    Stroke(stretch, paved_width, paving.edge, Ends::Cut);
    for (const Line& plank : Dashes(stretch, 0.16f, 0.05f)) Stroke(plank, paved_width, paving.color, Ends::Cut);
    for (const float side : {-paved_width / 2, paved_width / 2}) Stroke(Beside(stretch, side), 0.09f, paving.edge);
}

} // namespace sudoku::level_map
