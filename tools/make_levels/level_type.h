// A level type is a board shape and a difficulty, such as "6+6 easy", with the puzzles that belong to it.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "tools/make_levels/person.h"

namespace make_levels {

struct Difficulty {
    std::string_view name;
    Technique needed;  // puzzles that can do without are too easy
    Technique allowed; // ... and those that need more are too hard
    double given;      // share of the cells that is given at least
    int points_per_cell;
};

struct Puzzle {
    sudoku::shapes::Numbers givens, solution;
    Grade grade;

    std::string LayoutText(const sudoku::shapes::BoardShape&) const; // as the game reads it
};

struct LevelType {
    std::string name;
    const sudoku::shapes::BoardShape& shape;
    const Difficulty& difficulty;
    std::vector<Puzzle> puzzles; // quick ones first

    int GivenCells() const; // as the middle puzzle has them
    int MaxTime() const;    // in seconds: twice what the slowest puzzle takes, with all that slows a player down
    // The puzzles for one level of this type, counted from 0. No two levels share a puzzle.
    std::vector<Puzzle> PuzzlesOfLevel(size_t level) const;
};

// The time limit of a level, counted from 1. Who is learning the rules gets twice the limit of its type for thirty
// levels; over the next thirty the extra time melts away.
int TimeLimit(int limit_of_type, size_t level_number);

// The type of each level of the campaign, in order.
std::vector<std::string> CampaignTypes();

// Makes the puzzles for all levels of a type, always the same ones. Throws when there is no such type.
LevelType MakeLevelType(const std::string& name);

} // namespace make_levels
