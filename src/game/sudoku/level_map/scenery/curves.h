// Smooth curves through a few points, as lines of many short pieces.
#pragma once

#include <span>
#include <vector>

#include "engine/base/geometry.h"

namespace sudoku::level_map {

using engine::Vector2;
using Line = std::vector<Vector2>;

// So many pieces lie between two of the given points.
constexpr int pieces_per_bend = 12;

// From the first point to the last.
Line CurveAlong(std::span<const Vector2> points);
// Back to the first, which is not repeated.
Line CurveAround(std::span<const Vector2> points);

// Of length 1, to the left of the line's direction at this point.
Vector2 LeftOf(const Line& line, std::size_t point);
// The same line, so far to its left.
Line Beside(const Line& line, float distance);
// Pieces of one length with gaps between, evened out so that half a gap is left at both ends.
std::vector<Line> Dashes(const Line& line, float dash, float gap);

} // namespace sudoku::level_map
