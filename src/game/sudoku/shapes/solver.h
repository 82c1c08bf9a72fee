// Solves and fills boards of any shape, in a fraction of a millisecond.
#pragma once

#include <cstdint>
#include <vector>

#include "game/sudoku/shapes/shapes.h"

namespace sudoku::shapes {

// One number for each cell, in the order of the board; 0 is an empty cell.
using Numbers = std::vector<int>;

// Counts the solutions of a puzzle, up to the limit.
int CountSolutions(const BoardShape&, const Numbers&, int limit = 2);

// Returns a full board that follows the rules. Each seed gives another one.
Numbers FillAtRandom(const BoardShape&, std::uint32_t seed);

} // namespace sudoku::shapes
