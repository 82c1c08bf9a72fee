#pragma once

namespace sudoku::level_map {

// What lies higher on the map is farther away: a tree hides those behind it, a hill the foot of the next location.
constexpr float DepthAt(float height) { return height * 0.01f; }

} // namespace sudoku::level_map
