// Smooth curves through a few points, as lines of many short pieces.
#pragma once

#include <span>
#include <vector>

#include "engine/base/geometry.h"

namespace sudoku::level_map {

using engine::Vector2;
using Line = std::vector<Vector2>;

// The number of straight pieces between two of the given points.
constexpr int pieces_per_bend = 12;

// An open curve from the first point to the last.
Line CurveAlong(std::span<const Vector2> points);
// A closed curve. The first point is not repeated at the end.
Line CurveAround(std::span<const Vector2> points);

// The normal of the line at this point: a vector of length 1 that points to the left.
Vector2 LeftOf(const Line& line, std::size_t point);
// A parallel line at this distance to the left.
Line Beside(const Line& line, float distance);
// Cuts the line into dashes of equal length. The gaps are evened out so that half a gap is left at both ends.
std::vector<Line> Dashes(const Line& line, float dash, float gap);

} // namespace sudoku::level_map
