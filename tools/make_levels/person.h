// Solves a board the way a person does, always with the easiest step in sight, and so tells how hard it is.
#pragma once

#include "game/sudoku/shapes/solver.h"

namespace make_levels {

// The steps by which people solve a board, from the easiest to the hardest.
enum class Technique {
    LastCell,     // one cell is empty in a group
    PlaceInBox,   // a number has one place left in its box
    PlaceInLine,  // a number has one place left in its row or column
    OnlyNumber,   // one number is left for a cell
    LockedPlaces, // the places of a number in one group all lie in another group, too
    Pair,         // two cells of a group hold two numbers between them
    Triple,       // three cells hold three
    TwoLinks,     // a number has two places in each of two groups that touch: X-wing, skyscraper, kite
};

// Whether the board can be solved by the allowed techniques. `givens` must have a solution.
bool CanSolve(const sudoku::shapes::BoardShape&, const sudoku::shapes::Numbers& givens, Technique allowed);

// How long an average player needs. `givens` must be solvable by these techniques.
double SecondsToSolve(const sudoku::shapes::BoardShape&, const sudoku::shapes::Numbers& givens);

} // namespace make_levels
