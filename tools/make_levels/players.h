// What players meet in the campaign and in a year of daily puzzles, as a table for docs/levels.md.
#pragma once

#include <iosfwd>

#include "tools/make_levels/level_type.h"

namespace make_levels {

struct PlayedLevel {
    const LevelType& type;
    int max_time;
    std::vector<Puzzle> puzzles;
    size_t puzzle_count; // one where a lesson needs it
};

void DescribePlayers(const std::vector<PlayedLevel>&, std::ostream&);

} // namespace make_levels
