/*
 * Turns outlines, crests and lines into coloured triangles and hands them to the renderer. Each
 * shape adds its body first and then a narrow band that fades out along its edge. The triangles
 * collect in coats, which are kept in the order of painting, and a new coat begins whenever the
 * kind of paint changes. The order of the calls therefore decides what covers what, and also how
 * many items are drawn.
 */
#include "game/sudoku/level_map/scenery/painting.h"

#include <numbers>

namespace sudoku::level_map {

using engine::Vector3;
using engine::graphics::Mesh;

namespace {

constexpr float soft_edge = 0.014f;
// Thinner lines are drawn together with the transparent shapes, to save a draw call.
constexpr float thinnest_covering = 0.45f;

std::uint32_t AddPoint(Mesh& mesh, Vector2 place, Color color) {
    mesh.positions.push_back(Vector3(place));
    mesh.colors.push_back(color);
    return std::uint32_t(mesh.positions.size() - 1);
}

// Fills the area between two lines that have the same number of points.
void AddStrip(Mesh& mesh, const Line& one, Color one_color, const Line& other, Color other_color) {
    for (std::size_t i = 0; i < one.size(); ++i) {
        const std::uint32_t at = AddPoint(mesh, one[i], one_color);
        AddPoint(mesh, other[i], other_color);
        // Each step adds two points, so `at - 2` and `at - 1` are the previous pair. The second
        // step has `at` = 2 and adds the triangles 0, 1, 2 and 1, 3, 2.
        if (i > 0) mesh.indices.insert(mesh.indices.end(), {at - 2, at - 1, at, at - 1, at + 1, at});
    }
}

// Negative when the way over the three points turns to the right.
float Turn(Vector2 from, Vector2 over, Vector2 to) {
    return (over.x - from.x) * (to.y - from.y) - (over.y - from.y) * (to.x - from.x);
}

bool IsClockwise(const Line& outline) {
    float area = 0;
    // Sums twice the signed areas of a fan from the first point. In a hollow outline the surplus
    // triangles cancel out. The square (0,0), (0,1), (1,1), (1,0) gives -1 - 1 = -2, which is
    // clockwise.
    for (std::size_t i = 2; i < outline.size(); ++i) area += Turn(outline[0], outline[i - 1], outline[i]);
    return area < 0;
}

// Triangulates a polygon by ear clipping: it cuts off one corner after another in which no other point lies.
void AddInside(Mesh& mesh, const Line& clockwise_outline, Color color) {
    std::vector<std::uint32_t> left;
    for (const Vector2 point : clockwise_outline) left.push_back(AddPoint(mesh, point, color));
    const auto place = [&](std::uint32_t point) { return mesh.positions[point].XY(); };
    // `refused` counts the corners rejected in a row; after a full round without a cut the loop
    // gives up instead of running forever. After a cut, `++at` skips the next corner, which
    // spreads the cuts: a convex hexagon loses the points 0, 2, 4 and then 1, which gives four
    // triangles.
    for (std::size_t at = 0, refused = 0; left.size() >= 3 && refused < left.size(); ++at) {
        at %= left.size();
        const std::array corner{left[(at + left.size() - 1) % left.size()], left[at], left[(at + 1) % left.size()]};
        const Vector2 a = place(corner[0]), b = place(corner[1]), c = place(corner[2]);
        // The comparisons are strict, so the corner's own three points never count as inside, and
        // `any_of` can run over all of `left`.
        const auto is_inside = [&](std::uint32_t point) {
            return Turn(c, a, place(point)) < 0 && Turn(a, b, place(point)) < 0 && Turn(b, c, place(point)) < 0;
        };
        if (Turn(a, b, c) > 0 || std::ranges::any_of(left, is_inside)) {
            ++refused;
            continue;
        }
        mesh.indices.insert(mesh.indices.end(), corner.begin(), corner.end());
        left.erase(left.begin() + std::ptrdiff_t(at));
        refused = 0;
    }
}

} // namespace

void Painting::Fill(Line outline, Color color) {
    if (outline.size() < 3) return;
    // `AddInside` takes only right turns for corners to cut, and the soft edge goes to the left of
    // the line, which is the outside only when the outline runs clockwise.
    if (!IsClockwise(outline)) std::ranges::reverse(outline);
    AddInside(MeshFor(color.a < 1 ? Paint::Blending : Paint::Covering), outline, color);
    SoftenAround(std::move(outline), color);
}

void Painting::FillBelow(const Line& crest, float foot, Color crest_color, Color foot_color) {
    Line bottom = crest;
    for (Vector2& point : bottom) point.y = foot;
    AddStrip(MeshFor(Paint::Covering), crest, crest_color, bottom, foot_color);
    Soften(crest, crest_color);
}

void Painting::Stroke(const Line& line, float width, Color color, Ends ends) {
    if (line.size() < 2) return;
    const float radius = width / 2;
    Line left = Beside(line, radius), right = Beside(line, -radius);
    const int steps = ends == Ends::Cut ? 0 : radius > 0.1f ? 8 : 3;
    const Vector2 first = LeftOf(line, 0) * radius, last = LeftOf(line, line.size() - 1) * radius;
    for (int step = 1; step <= steps; ++step) {
        // The half step keeps the last angle below 90 degrees. With 3 steps it is 77.1, and the
        // piece across the tip, from 77.1 to 102.9, is as long as the others. Both sides gain a
        // point at each end per step, so they still pair up for `AddStrip`.
        const float angle = (float(step) / (float(steps) + 0.5f)) * std::numbers::pi_v<float> / 2;
        const Vector2 before = line.front() + Vector2{-first.y, first.x} * std::sin(angle);
        const Vector2 after = line.back() + Vector2{last.y, -last.x} * std::sin(angle);
        left.insert(left.begin(), before + first * std::cos(angle));
        right.insert(right.begin(), before - first * std::cos(angle));
        left.push_back(after + last * std::cos(angle));
        right.push_back(after - last * std::cos(angle));
    }
    // Every soft edge is blended, so a short dash or plank with a covering body would open two new
    // coats. Blended, a whole row of them shares one.
    const bool is_covering = color.a >= 1 && width >= thinnest_covering && line.size() > pieces_per_bend;
    AddStrip(MeshFor(is_covering ? Paint::Covering : Paint::Blending), left, color, right, color);
    // Forward along the left side and back along the right makes a clockwise outline.
    left.insert(left.end(), right.rbegin(), right.rend());
    SoftenAround(std::move(left), color);
}

void Painting::Soften(const Line& edge, Color color) {
    // Only the alpha falls to 0. The colour stays the same, so the edge doesn't darken as it
    // fades.
    AddStrip(MeshFor(Paint::Blending), edge, color, Beside(edge, soft_edge), {color.r, color.g, color.b, 0});
}

void Painting::SoftenAround(Line clockwise_outline, Color color) {
    clockwise_outline.push_back(clockwise_outline.front());
    Soften(clockwise_outline, color);
}

Mesh& Painting::MeshFor(Paint paint) {
    // Only the last coat is ever continued; adding to an earlier one would put the shape under
    // what was painted since. A new coat can move the others in memory, so use the returned
    // reference before the next call.
    if (coats_.empty() || coats_.back().paint != paint) coats_.push_back({paint, {}});
    return coats_.back().mesh;
}

std::pair<Vector3, Vector3> Painting::Bounds() const {
    Mesh all;
    for (const Coat& coat : coats_) all.Add(coat.mesh, GetObject().ToWorld());
    return all.Bounds();
}

void Painting::Draw(engine::graphics::DrawList& list, float distance) {
    for (const Coat& coat : coats_) {
        engine::graphics::DrawItem item = Item(coat.mesh, distance);
        if (coat.paint == Paint::Blending) item.material = nullptr;
        list.Add(item);
    }
}

} // namespace sudoku::level_map
