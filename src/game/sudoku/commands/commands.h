// The commands by which the player and the boosters change the board. Each can be undone.
#pragma once

#include "game/game_foundation/random/random.h"
#include "game/sudoku/api/level.h"
#include "game/sudoku/board/board.h"

namespace sudoku::commands {

using board::CellsGroup;
using board::SudokuPuzzleCellView;
using engine::Task;
using level::ISudokuGameLevelController;

// The names are written into saved games.
NAMED_ENUM(SudokuGameLevelCommandType, int, Unknown, SetCellNumber, HintBooster, MagicLampBooster)

class SudokuGameLevelCommand {
public:
    virtual ~SudokuGameLevelCommand() = default;

    virtual SudokuGameLevelCommandType CommandType() const = 0;
    // Runs the command. Returns true when the board has changed, so that there is something to undo.
    virtual Task<bool> Execute(ISudokuGameLevelController& level) = 0;
    // Raised after `Execute` with its result.
    engine::Event<bool> Executed;
    // Parameters of the command that its record must contain besides the type.
    virtual std::string GetMementoInternal() const { return {}; }

    // Whether it runs, but has yet to change the board.
    virtual bool IsPreparing() const { return false; }

    // A cancelled command must not change the board any more: the level has ended or has another puzzle.
    void Cancel() { is_cancelled_ = true; }
    bool IsCancelled() const { return is_cancelled_; }

private:
    bool is_cancelled_ = false;
};

// Enters a number or a note. If the cell already holds it, the command takes it out.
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

// Reveals a random cell. If wrong numbers make that impossible, one of them is removed first.
class RevealCommand : public SudokuGameLevelCommand {
public:
    Task<bool> Execute(ISudokuGameLevelController& level) override;
    bool IsPreparing() const override { return is_preparing_; }
    // For a command of a continued level. It waits until the player can play, so that the level is not won before it
    // has begun. Then it waits for no animation, because the player's taps are not blocked as they are while a booster
    // runs. The same seed reveals the same cell of the same board.
    void Restore(int seed) {
        is_restored_ = true;
        random_.Initialize(seed);
    }

protected:
    virtual const CellsGroup& Area(const board::SudokuGameLevelView& board) const = 0;
    // Called just before the cell changes, so that the player can be shown where it is.
    virtual void PointAt(const board::SudokuGameLevelView&, const SudokuPuzzleCellView&) const {}

private:
    engine::Task<> Reveal(ISudokuGameLevelController& level, SudokuPuzzleCellView& cell) const;

    game_foundation::random::RandomProvider random_;
    bool is_preparing_ = false, is_restored_ = false;
};

// Reveals a cell anywhere on the board.
class HintBoosterCommand final : public RevealCommand {
public:
    SudokuGameLevelCommandType CommandType() const override { return SudokuGameLevelCommandType::HintBooster; }

private:
    const CellsGroup& Area(const board::SudokuGameLevelView& board) const override { return board.Cells(); }
    void PointAt(const board::SudokuGameLevelView& board, const SudokuPuzzleCellView& cell) const override {
        board.BringIntoView(cell);
    }
};

// Reveals a cell in one of the boxes.
class MagicLampBoosterCommand final : public RevealCommand {
public:
    // `duration` is only written into saved games.
    MagicLampBoosterCommand(int block_index, float duration) : block_index_(block_index), duration_(duration) {}

    SudokuGameLevelCommandType CommandType() const override { return SudokuGameLevelCommandType::MagicLampBooster; }
    std::string GetMementoInternal() const override;

private:
    const CellsGroup& Area(const board::SudokuGameLevelView& board) const override;

    int block_index_;
    float duration_;
};

// The saved form of a command, such as {MagicLampBooster,<the level before it>,{3,0.2}}. See memento/memento_text.h.
struct CommandRecord {
    SudokuGameLevelCommandType type;
    std::string_view state_before; // the record of the level; empty when the command has not run yet
    std::string_view details;

    static std::string Write(const SudokuGameLevelCommand& command, std::string_view state_before);
    // Returns nothing and logs an error when the text is no command.
    static std::optional<CommandRecord> Read(std::string_view text);
    // Creates the command to run it again. Null for `SetCellNumber`, whose record contains neither cell nor number.
    std::unique_ptr<RevealCommand> NewCommand() const;
};

} // namespace sudoku::commands
