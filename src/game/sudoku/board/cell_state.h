// What is saved of a cell.
#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace sudoku::board {

struct CellState {
    std::vector<int> notes; // as they were entered
    // 0 is an empty cell. There is one number for each of the two looks: one that is taken out stays in the look that
    // is not shown, until the looks change or the next number comes.
    int colored_number = 0, monochrome_number = 0;
    bool is_draft = false; // shows its notes
    bool is_prefilled = false;
    bool is_colored = false;
    bool is_muted = false;
    int target_number = 0; // the solution; 0 before there is a puzzle
    int index = 0;
    bool is_hinted = false;
    bool is_highlighted = true;

    // Those that are shown.
    std::span<const int> Numbers() const;
    // Both looks agree on what is shown.
    void MatchLooks();

    // A record such as {[{[1,3]},{[0]},{[0]}],1,0,0,0,6,2,0,1}; see memento/memento_text.h.
    std::string Write() const;
    // Throws `FormatError`.
    static CellState Read(std::string_view record);
    // Whether it can be the cell at this place of a board.
    bool Fits(int place, int highest_number) const;
};

} // namespace sudoku::board
