#pragma once

namespace sudoku::level_map {

// The depth of an object at this height of the map. What is higher up is farther away: a tree hides those behind it, a
// hill the lower edge of the next location.
constexpr float DepthAt(float height) { return height * 0.01f; }

} // namespace sudoku::level_map
