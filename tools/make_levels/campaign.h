// The three hundred levels of the campaign in order, ten to a line, each named by its level type.
//
// Every line is a walk of its own: it starts with a rest, shows something new near the middle, rests again and ends
// with its hardest level. A board is met first in its gentlest form, and after the fifth level no shape comes twice in
// a row.
#pragma once

#include <string_view>

namespace make_levels {

constexpr std::string_view campaign[] = {
    // The first boards: four, six and eight numbers, and two small grids that overlap.
    "4 starter, 4 gentle, 4 easy, 6 starter, 6 gentle, 4+4 gentle, 6 gentle, 4+4 easy, 6 easy, 8 gentle",
    "6 easy, 8 gentle, 4+4 easy, 9 gentle, 6 medium, 8 easy, 4+4+4 gentle, 9 gentle, 6 easy, 9 easy",
    "6 gentle, 8 easy, 9 gentle, 6+6 gentle, 4+4+4 easy, 9 easy, 8 gentle, 6 medium, 8 easy, 9 easy",
    "6 easy, 9 gentle, 8 medium, 10 gentle, 4+4 easy, 9 easy, 6+6 easy, 8 easy, 6 medium, 9 medium",
    "8 gentle, 6+6 gentle, 9 easy, 6 hard, 4+4+4 easy, 10 gentle, 6+6 easy, 9 easy, 8 medium, 9 medium",

    // Longer figures.
    "6 medium, 9 easy, 8 medium, 6+6+6 gentle, 9 gentle, 10 easy, 6 hard, 9 medium, 6+6 medium, 9 hard",
    "8 gentle, 9 easy, 6+6 medium, 8+8 gentle, 6 medium, 9 medium, 6+6+6 gentle, 8 medium, 10 easy, 9 hard",
    "6+6 gentle, 9 easy, 8 medium, 10 easy, 4+4+4 easy, 9 medium, 6+6+6 easy, 8 hard, 8+8 easy, 9 hard",
    "8 gentle, 6 hard, 9 medium, 6+6 medium, 8 easy, 10 easy, 9 easy, 8+8 gentle, 8 medium, 9 hard",
    "4+4 easy, 9 easy, 8 medium, 9+9 gentle, 6 medium, 6+6+6 easy, 9 medium, 8 hard, 6+6 medium, 9+9 easy",

    // Hard ones, one at a time.
    "6 easy, 9 medium, 10 easy, 6+6 hard, 9 gentle, 8 hard, 6+6+6 medium, 9 medium, 8+8 easy, 9 hard",
    "8 easy, 9 medium, 6 hard, 10 medium, 4+4+4 easy, 9 medium, 6+6 medium, 9+9 gentle, 8 medium, 9 hard",
    "6+6 easy, 9 medium, 8 hard, 6+6+6 medium, 9 gentle, 10 medium, 6 hard, 9 medium, 8+8 easy, 9 hard",
    "6+6 easy, 8 medium, 9 medium, 6+6 hard, 6 medium, 9+9 easy, 8 hard, 9 easy, 6+6+6 medium, 10 hard",
    "4+4+4 easy, 9 medium, 6+6 hard, 8 hard, 9 gentle, 8+8 medium, 6 expert, 10 medium, 9 easy, 9+9 medium",

    // The first that ask for a clever look at two places at once.
    "8 gentle, 9 medium, 6+6+6 easy, 9 hard, 6 medium, 10 medium, 8 hard, 9 medium, 6+6 hard, 9 expert",
    "6 easy, 9 medium, 8 hard, 8+8 easy, 6+6 easy, 9 hard, 10 medium, 6 expert, 9 medium, 6+6+6 hard",
    "9 gentle, 8 medium, 9 medium, 10 medium, 8 easy, 9 hard, 6+6 hard, 9+9 easy, 8 medium, 9 expert",
    "6+6 easy, 9 medium, 8 hard, 6+6+6 hard, 9 gentle, 10 medium, 9 hard, 8+8 medium, 6 expert, 10 hard",
    "4+4+4 easy, 9 medium, 6 expert, 9 hard, 8 easy, 10 hard, 6+6 hard, 9 medium, 8+8 medium, 9+9 medium",

    // For those who have come to stay.
    "9 gentle, 8 hard, 9 medium, 6+6+6 medium, 6 hard, 9 hard, 10 medium, 6+6 hard, 8 hard, 9 expert",
    "8 easy, 9 hard, 6+6 hard, 8 expert, 9 gentle, 10 hard, 6 expert, 9 hard, 6+6+6 hard, 8+8 hard",
    "6 medium, 9 hard, 8 hard, 9+9 easy, 6+6 easy, 9 hard, 6+6+6 medium, 10 medium, 8 expert, 9 expert",
    "6+6 easy, 9 medium, 6 expert, 10 hard, 8 easy, 9 hard, 8+8 medium, 6+6 hard, 9 medium, 9+9 medium",
    "9 gentle, 8 expert, 9 hard, 6+6+6 hard, 6 hard, 10 hard, 9 hard, 6+6 hard, 9 expert, 8+8 hard",
    "6+6 easy, 9 hard, 8 hard, 10 medium, 9 gentle, 6 expert, 9 hard, 9+9 easy, 8 expert, 10 hard",
    "4+4+4 easy, 9 hard, 6+6 hard, 8 expert, 9 gentle, 8+8 medium, 9 hard, 6+6+6 medium, 6 expert, 9 expert",
    "8 easy, 9 hard, 10 hard, 6+6 hard, 6 medium, 9 expert, 8 hard, 9 hard, 8+8 medium, 9+9 medium",
    "9 gentle, 8 expert, 9 hard, 6+6+6 hard, 6 hard, 9 expert, 10 hard, 6 expert, 9 hard, 8+8 hard",
    "8 easy, 6+6 hard, 8 expert, 10 hard, 6+6 easy, 9 expert, 6+6+6 hard, 6 expert, 9 expert, 9+9 medium",
};

// The lessons in content/lessons name cells and numbers, so their levels have one puzzle, and always the same.
struct LessonPuzzle {
    size_t level_number;
    std::string_view layout;
};
constexpr LessonPuzzle lesson_puzzles[] = {
    {1, "1101101001011011:1234341221434321"},
    {44, "010100100010001011110100010001001010:642513315246524631136452251364463125"},
};

} // namespace make_levels
