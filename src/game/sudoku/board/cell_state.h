// The state of a cell, as it is saved.
#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace sudoku::board {

struct CellState {
    std::vector<int> notes; // in the order in which the player entered them
    // The number of the coloured look and that of the plain look; 0 is an empty cell. A number that the player takes
    // out stays in the look that is hidden, until the looks change or another number is set.
    int colored_number = 0, monochrome_number = 0;
    bool is_draft = false; // whether the cell shows notes
    bool is_prefilled = false;
    bool is_colored = false;
    bool is_muted = false;
    int target_number = 0; // the solution; 0 before there is a puzzle
    int index = 0;
    bool is_hinted = false;
    bool is_highlighted = true;

    // The notes, or the one number, that the cell shows.
    std::span<const int> Numbers() const;
    // Copies the number of the look that is shown to the hidden one.
    void MatchLooks();

    // Writes a record such as {[{[1,3]},{[0]},{[0]}],1,0,0,0,6,2,0,1}; see memento/memento_text.h.
    std::string Write() const;
    // Throws `FormatError` when the record is damaged.
    static CellState Read(std::string_view record);
    // Whether this can be the state of the cell at this position of a board.
    bool Fits(int place, int highest_number) const;
};

} // namespace sudoku::board
