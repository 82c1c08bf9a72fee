// Removes the notes that a new number contradicts, and restores them when the number is taken out.
#pragma once

#include "game/sudoku/api/level.h"

namespace sudoku::commands {

class AutoRemoveNotesPostProcessor {
public:
    // The notes that the player entered and did not take out, by the index of their cell.
    using Notes = std::map<int, std::vector<int>>;

    explicit AutoRemoveNotesPostProcessor(level::ISudokuGameLevelController& level) : level_(level) {}

    void Run() { Listen(); }
    // Stops listening to the board and deletes all notes.
    void Stop();
    // Applies the player's option `AutoRemoveNotes` to the whole board.
    void ProcessGrid();

    // --- its record, a list with {cell,[notes]} for each cell ---
    std::string Serialize() const;
    void SetNotes(Notes notes) { notes_ = std::move(notes); }
    // Throws `FormatError` when the record is damaged.
    Notes Read(std::string_view record) const;

private:
    // While a `Deaf` exists, changes of the board are ignored, because the processor makes them itself.
    class Deaf;
    void Listen();
    void HandleNumberSet(board::SudokuPuzzleCellView& cell, int number);
    void HandleNumberReset(board::SudokuPuzzleCellView& cell, int number);

    level::ISudokuGameLevelController& level_;
    engine::Subscriptions numbers_;
    Notes notes_;
};

} // namespace sudoku::commands
