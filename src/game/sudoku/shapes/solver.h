// Completes boards of any shape, in a fraction of a millisecond.
#pragma once

#include <cstdint>
#include <vector>

#include "game/sudoku/shapes/shapes.h"

namespace sudoku::shapes {

// One number a cell in board order; 0 is an empty cell.
using Numbers = std::vector<int>;

// How many ways there are to fill the empty cells. Stops counting at the limit.
int CountSolutions(const BoardShape&, const Numbers&, int limit = 2);

// A full board that keeps every rule; another one for every seed.
Numbers FillAtRandom(const BoardShape&, std::uint32_t seed);

} // namespace sudoku::shapes
