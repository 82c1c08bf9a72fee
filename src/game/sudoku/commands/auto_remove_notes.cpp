/*
 * Keeps two views of the notes in step: those on the board, and in `notes_` those that the player
 * entered. Events of the board feed `notes_` while the processor listens. When it changes the
 * board itself it stops listening, so a note that it removes stays in `notes_` and can be restored
 * later. `ProcessGrid` does the same for the whole board, and `Serialize` and `Read` convert
 * `notes_` to text and back.
 */
#include "game/sudoku/commands/auto_remove_notes.h"

#include "engine/base/numbers.h"
#include "game/sudoku/board/board.h"
#include "game/sudoku/memento/memento_text.h"

namespace sudoku::commands {

using board::SudokuPuzzleCellView;

// Its destructor starts listening again however the scope is left. It does so even if nothing was
// subscribed before, so create it only while the processor listens.
class AutoRemoveNotesPostProcessor::Deaf {
public:
    explicit Deaf(AutoRemoveNotesPostProcessor& processor) : processor_(processor) { processor_.numbers_.EndAll(); }
    ~Deaf() { processor_.Listen(); }

private:
    AutoRemoveNotesPostProcessor& processor_;
};

void AutoRemoveNotesPostProcessor::Listen() {
    // Ends earlier subscriptions first, so that a second call doesn't make each event arrive
    // twice.
    numbers_.EndAll();
    board::SudokuGameLevelView& board = level_.SudokuGameLevelView();
    numbers_ += board.CellNumberSet.Subscribe(this, &AutoRemoveNotesPostProcessor::HandleNumberSet);
    numbers_ += board.CellNumberReset.Subscribe(this, &AutoRemoveNotesPostProcessor::HandleNumberReset);
}

void AutoRemoveNotesPostProcessor::Stop() {
    numbers_.EndAll();
    notes_.clear();
}

// Records a note, or removes a number's notes from the cells that share a group with it.
void AutoRemoveNotesPostProcessor::HandleNumberSet(SudokuPuzzleCellView& cell, int number) {
    if (cell.IsDraft()) {
        std::vector<int>& notes = notes_[cell.Index()];
        // Keeps the order of entry without duplicates: 3, 5, 3 is recorded as 3, 5.
        if (std::ranges::count(notes, number) == 0) notes.push_back(number);
        return;
    }
    if (!level_.AutoRemoveNotes().Value()) return;
    // Otherwise `HandleNumberReset` would take each removed note for one that the player took out,
    // and erase it from `notes_`.
    const Deaf deaf(*this);
    const board::SudokuGameLevelView& board = level_.SudokuGameLevelView();
    for (const int group : board.GroupsOf(cell))
        for (SudokuPuzzleCellView* const other : board.CellsGroups()[group])
            if (other->IsDraft()) other->ResetNumber(number);
}

// Forgets a note that was taken out, or gives back the notes that the removed number had
// displaced.
void AutoRemoveNotesPostProcessor::HandleNumberReset(SudokuPuzzleCellView& cell, int number) {
    if (cell.IsDraft()) {
        std::erase(notes_[cell.Index()], number);
        return;
    }
    const Deaf deaf(*this);
    const board::SudokuGameLevelView& board = level_.SudokuGameLevelView();
    for (const int group : board.GroupsOf(cell))
        for (SudokuPuzzleCellView* const other : board.CellsGroups()[group]) {
            // A cell in the same row and box is visited twice. The second visit sets the same
            // notes again.
            const auto entered = notes_.find(other->Index());
            if (!other->IsDraft() || entered == notes_.end() || std::ranges::count(entered->second, number) == 0)
                continue;
            // With the option on, a note stays away while another number still contradicts it,
            // such as a second 5 in its column.
            if (level_.AutoRemoveNotes().Value() && !board.CanSetNumberInCell(*other, number)) continue;

            // All notes are set again, so that they stand in the order in which the player entered them.
            std::vector<int> notes = entered->second;
            // Keeps the returning note and those still shown. If 3, 5, 7 were entered, 7 is shown
            // and 5 returns, the cell gets 5, 7, and 3 stays out.
            std::erase_if(notes, [&](int note) { return note != number && !other->ContainsNumber(note); });
            other->ResetNumbers();
            for (const int note : notes) other->SetNumber(note);
        }
}

void AutoRemoveNotesPostProcessor::ProcessGrid() {
    // Without subscriptions the processor isn't running, and the `Deaf` below would start it.
    if (numbers_.IsEmpty()) return;
    const Deaf deaf(*this);
    const board::SudokuGameLevelView& board = level_.SudokuGameLevelView();
    for (SudokuPuzzleCellView* const cell : board.Cells()) {
        if (!cell->IsDraft()) continue;
        if (level_.AutoRemoveNotes().Value()) {
            // Copied, because the loop takes numbers out of the cell.
            const std::vector<int> notes(cell->Numbers().begin(), cell->Numbers().end());
            for (const int note : notes)
                if (!board.CanSetNumberInCell(*cell, note)) cell->ResetNumber(note);
        } else if (const auto entered = notes_.find(cell->Index()); entered != notes_.end()) {
            // With the option off, recorded notes return even if a number contradicts them. A cell
            // without a record keeps what it shows.
            const std::vector<int> notes = entered->second;
            cell->ResetNumbers();
            for (const int note : notes) cell->SetNumber(note);
        }
    }
}

std::string AutoRemoveNotesPostProcessor::Serialize() const {
    std::string record = "[";
    for (const auto& [cell, notes] : notes_) {
        // A size above 1 means that an entry already follows the bracket. Note 1 in cell 4 and
        // note 2 in cell 7 give [{4,[1]},{7,[2]}].
        if (record.size() > 1) record += ',';
        record += "{" + engine::ToText(cell) + ",[" + memento::FastJoin(notes) + "]}";
    }
    record += ']';
    return record;
}

// Leaves `notes_` alone, so an exception doesn't harm the current notes. `SetNotes` puts the
// result to use.
AutoRemoveNotesPostProcessor::Notes AutoRemoveNotesPostProcessor::Read(std::string_view record) const {
    Notes notes;
    for (const std::string_view entry : memento::GetInnerStringParts(record)) {
        const auto parts = memento::GetInnerStringParts(entry);
        if (parts.empty()) continue;
        std::vector<int> numbers;
        for (const std::string_view text : memento::GetInnerStringParts(parts.size() > 1 ? parts[1] : "")) {
            // A note must lie between 1 and the size of a group. One bad note rejects the whole
            // record.
            const auto number = engine::ParseNumber<int>(text);
            if (!number || *number < 1 || *number > level_.SudokuGameLevelView().GroupSize())
                throw engine::FormatError("Invalid number format in AutoRemoveNotesPostProcessorUserData: " +
                                          std::string(text));
            numbers.push_back(*number);
        }
        // If a cell occurs twice, its first entry counts.
        notes.emplace(memento::ReadInteger(parts[0]), std::move(numbers));
    }
    return notes;
}

} // namespace sudoku::commands
