/*
 * Turns a few given points into lines of short straight pieces, and derives normals, parallels and
 * dashes from such lines. Both curve functions string together cubic bends from `AddBend`, each
 * shaped by four neighbouring points. `Dashes` measures along the line, so that its pieces keep
 * the bends.
 */
#include "game/sudoku/level_map/scenery/curves.h"

namespace sudoku::level_map {

namespace {

// A step of length 0 stays 0 instead of being divided by 0. `CurveAlong` relies on this: it passes
// the first point twice, and the curve then starts straight towards the second.
Vector2 Direction(Vector2 step) { return step.Length() > 0 ? step / step.Length() : step; }

// Adds a Bézier curve from `from` to `to`. Its directions at both ends depend on the neighbouring points, and the
// length of its handles on the curve's own length, so that a short curve beside a long one makes no loop.
void AddBend(Line& line, Vector2 before, Vector2 from, Vector2 to, Vector2 after) {
    const float reach = (to - from).Length() * 0.37f;
    const Vector2 along = Direction(to - from);
    const Vector2 first = from + Direction(Direction(from - before) + along) * reach;
    const Vector2 second = to - Direction(along + Direction(after - to)) * reach;
    // `to` is left out, because the next bend begins with it. Four points give 3 * 12 + 1 = 37 in
    // `CurveAlong`, which adds the last one itself, and 48 in `CurveAround`.
    for (int piece = 0; piece < pieces_per_bend; ++piece) {
        const float done = float(piece) / pieces_per_bend, left = 1 - done;
        line.push_back(from * (left * left * left) + first * (3 * left * left * done) +
                       second * (3 * left * done * done) + to * (done * done * done));
    }
}

} // namespace

Line CurveAlong(std::span<const Vector2> points) {
    if (points.size() < 3) return {points.begin(), points.end()};
    Line line;
    const std::size_t last = points.size() - 1;
    for (std::size_t i = 0; i < last; ++i)
        AddBend(line, points[i > 0 ? i - 1 : 0], points[i], points[i + 1], points[std::min(i + 2, last)]);
    line.push_back(points.back());
    return line;
}

Line CurveAround(std::span<const Vector2> points) {
    Line line;
    const std::size_t count = points.size();
    for (std::size_t i = 0; i < count; ++i)
        AddBend(line, points[(i + count - 1) % count], points[i], points[(i + 1) % count], points[(i + 2) % count]);
    return line;
}

Vector2 LeftOf(const Line& line, std::size_t point) {
    // The direction is taken from the neighbour before to the one after. At an end the point
    // itself replaces the missing neighbour. The line must not be empty.
    const Vector2 along = Direction(line[std::min(point + 1, line.size() - 1)] - line[point > 0 ? point - 1 : 0]);
    return {-along.y, along.x};
}

Line Beside(const Line& line, float distance) {
    Line beside;
    for (std::size_t i = 0; i < line.size(); ++i) beside.push_back(line[i] + LeftOf(line, i) * distance);
    return beside;
}

std::vector<Line> Dashes(const Line& line, float dash, float gap) {
    if (line.size() < 2 || dash <= 0 || gap <= 0) return {line};
    std::vector<float> way{0};
    for (std::size_t i = 1; i < line.size(); ++i) way.push_back(way.back() + (line[i] - line[i - 1]).Length());
    const auto point_after = [&](float distance) {
        // The last point is left out of the search, so that the result is a valid index even at
        // the very end of the line.
        return std::size_t(std::upper_bound(way.begin(), way.end() - 1, distance) - way.begin());
    };
    const auto place_at = [&](float distance) {
        const std::size_t next = point_after(distance);
        return Lerp(line[next - 1], line[next], (distance - way[next - 1]) / (way[next] - way[next - 1]));
    };

    std::vector<Line> dashes;
    // A length of 3.7 with dash 0.1 and gap 0.26 gives 10.28, so 10 dashes, one every 0.37. A line
    // shorter than half of dash and gap together gets none.
    const int count = int(std::lround(way.back() / (dash + gap)));
    for (int i = 0; i < count; ++i) {
        const float middle = (float(i) + 0.5f) * way.back() / float(count);
        // With dash 0.16 and gap 0.05, a line of 0.12 would start its dash at -0.02. `point_after`
        // would then return 0, and `next - 1` would wrap around.
        const float from = std::max(middle - dash / 2, 0.f), to = middle + dash / 2;
        Line& piece = dashes.emplace_back(Line{place_at(from)});
        for (std::size_t point = point_after(from); point < point_after(to); ++point) piece.push_back(line[point]);
        piece.push_back(place_at(to));
    }
    return dashes;
}

} // namespace sudoku::level_map
