// Notes that a number contradicts go away by themselves, and come back when the number does.
#pragma once

#include "game/sudoku/api/level.h"

namespace sudoku::commands {

class AutoRemoveNotesPostProcessor {
public:
    // Of the cells that have had notes, by their index: those that the player entered and did not take out.
    using Notes = std::map<int, std::vector<int>>;

    explicit AutoRemoveNotesPostProcessor(level::ISudokuGameLevelController& level) : level_(level) {}

    void Run() { Listen(); }
    // And forgets all notes.
    void Stop();
    // Brings all notes in line with the player's option.
    void ProcessGrid();

    // --- its record: {cell,[notes]} for each of them ---
    std::string Serialize() const;
    void SetNotes(Notes notes) { notes_ = std::move(notes); }
    // Throws `FormatError`.
    Notes Read(std::string_view record) const;

private:
    // What it does itself is no news to it.
    class Deaf;
    void Listen();
    void HandleNumberSet(board::SudokuPuzzleCellView& cell, int number);
    void HandleNumberReset(board::SudokuPuzzleCellView& cell, int number);

    level::ISudokuGameLevelController& level_;
    engine::Subscriptions numbers_;
    Notes notes_;
};

} // namespace sudoku::commands
