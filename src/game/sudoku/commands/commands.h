// What the player and the boosters do to the board, so that it can be undone.
#pragma once

#include "game/game_foundation/random/random.h"
#include "game/sudoku/api/level.h"
#include "game/sudoku/board/board.h"

namespace sudoku::commands {

using board::CellsGroup;
using board::SudokuPuzzleCellView;
using engine::Task;
using level::ISudokuGameLevelController;

// Records name them.
NAMED_ENUM(SudokuGameLevelCommandType, int, Unknown, SetCellNumber, HintBooster, MagicLampBooster)

class SudokuGameLevelCommand {
public:
    virtual ~SudokuGameLevelCommand() = default;

    virtual SudokuGameLevelCommandType CommandType() const = 0;
    // Runs once. True when there is something to undo.
    virtual Task<bool> Execute(ISudokuGameLevelController& level) = 0;
    // With the same answer.
    engine::Event<bool> Executed;
    // What its record says besides.
    virtual std::string GetMementoInternal() const { return {}; }

    // After a wait it changes nothing any more: the level has ended or has another puzzle.
    void Cancel() { is_cancelled_ = true; }
    bool IsCancelled() const { return is_cancelled_; }

private:
    bool is_cancelled_ = false;
};

// Enters a number or a note, or takes it out when the cell holds it already.
class SetCellNumberCommand final : public SudokuGameLevelCommand {
public:
    SetCellNumberCommand(int cell_index, int number, bool is_draft, board::Hinted hinted = board::Hinted::No)
        : cell_index_(cell_index), number_(number), is_draft_(is_draft), hinted_(hinted) {}

    SudokuGameLevelCommandType CommandType() const override { return SudokuGameLevelCommandType::SetCellNumber; }
    Task<bool> Execute(ISudokuGameLevelController& level) override;

private:
    int cell_index_, number_;
    bool is_draft_;
    board::Hinted hinted_;
};

// Reveals a cell at random. When wrong numbers are in the way, one of them goes first.
class RevealCommand : public SudokuGameLevelCommand {
public:
    Task<bool> Execute(ISudokuGameLevelController& level) override;
    // With the same seed it reveals the same cell of the same board.
    void SetSeed(int seed) { random_.Initialize(seed); }

protected:
    virtual const CellsGroup& Area(const board::SudokuGameLevelView& board) const = 0;
    // The cell is about to change.
    virtual void PointAt(const board::SudokuGameLevelView&, const SudokuPuzzleCellView&) const {}

private:
    engine::Task<> Reveal(ISudokuGameLevelController& level, SudokuPuzzleCellView& cell) const;

    game_foundation::random::RandomProvider random_;
};

// Anywhere on the board.
class HintBoosterCommand final : public RevealCommand {
public:
    SudokuGameLevelCommandType CommandType() const override { return SudokuGameLevelCommandType::HintBooster; }

private:
    const CellsGroup& Area(const board::SudokuGameLevelView& board) const override { return board.Cells(); }
    void PointAt(const board::SudokuGameLevelView& board, const SudokuPuzzleCellView& cell) const override {
        board.BringIntoView(cell);
    }
};

// In one of the boxes.
class MagicLampBoosterCommand final : public RevealCommand {
public:
    // The seconds are only kept in the record.
    MagicLampBoosterCommand(int block_index, float duration) : block_index_(block_index), duration_(duration) {}

    SudokuGameLevelCommandType CommandType() const override { return SudokuGameLevelCommandType::MagicLampBooster; }
    std::string GetMementoInternal() const override;

private:
    const CellsGroup& Area(const board::SudokuGameLevelView& board) const override;

    int block_index_;
    float duration_;
};

// A record such as {MagicLampBooster,<the level before it>,{3,0.2}}; see memento/memento_text.h.
struct CommandRecord {
    SudokuGameLevelCommandType type;
    std::string_view state_before; // empty when the command has not run yet
    std::string_view details;

    static std::string Write(const SudokuGameLevelCommand& command, std::string_view state_before);
    // None, with a log line, when the text is no such record.
    static std::optional<CommandRecord> Read(std::string_view text);
    // The command, to be run again. Null for an entered number: its record does not know which.
    std::unique_ptr<RevealCommand> NewCommand() const;
};

} // namespace sudoku::commands
