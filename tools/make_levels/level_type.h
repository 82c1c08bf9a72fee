// A level type is a board shape and a difficulty, such as "6+6 easy", with the puzzles that belong to it.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "tools/make_levels/person.h"

namespace make_levels {

// In seconds. The daily puzzle borrows levels with such a time limit.
constexpr int longest_short_level = 600;

struct Difficulty {
    std::string_view name;
    Technique needed;  // puzzles that can do without are too easy
    Technique allowed; // ... and those that need more are too hard
    double given;      // share of the cells that is given at least
    double lost;       // share of the games that the clock may win
    int points_per_cell;
};

struct Puzzle {
    sudoku::shapes::Numbers givens, solution;
    double seconds; // that an average player needs

    std::string LayoutText(const sudoku::shapes::BoardShape&) const; // as the game reads it
};

// The share of games that take longer. The puzzles are equally frequent.
double ShareAbove(double seconds, const std::vector<Puzzle>&);

struct LevelType {
    std::string name;
    const sudoku::shapes::BoardShape& shape;
    const Difficulty& difficulty;
    size_t levels;               // of the campaign that have this type
    std::vector<Puzzle> puzzles; // quick ones first

    int GivenCells() const; // as the middle puzzle has them
    int MaxTime() const;    // in seconds: the shortest limit with which few enough games are lost
    // The puzzles for one level of this type, counted from 0. No two levels share a puzzle.
    std::vector<Puzzle> PuzzlesOfLevel(size_t level) const;
};

// The time limit of a level, counted from 1. Who is learning the rules gets almost twice the limit of its type; the
// extra time halves every ten levels.
int TimeLimit(int limit_of_type, size_t level_number);

// The type of each level of the campaign, in order.
std::vector<std::string> CampaignTypes();

// Makes the puzzles for all levels of a type on all cores, always the same ones. Throws when there is no such type.
LevelType MakeLevelType(const std::string& name);

} // namespace make_levels
