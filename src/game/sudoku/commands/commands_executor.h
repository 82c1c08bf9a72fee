// Runs the commands of a level one at a time, and takes them back.
#pragma once

#include <deque>

#include "game/sudoku/commands/commands.h"

namespace sudoku::commands {

class SudokuGameLevelCommandsExecutor final : public std::enable_shared_from_this<SudokuGameLevelCommandsExecutor> {
public:
    // Who ends the level clears its commands first.
    explicit SudokuGameLevelCommandsExecutor(ISudokuGameLevelController& level) : level_(level) {}

    // Both wait until everything that was asked for before is done. They answer whether the board changed, and with
    // false when they are cleared.
    Task<bool> ExecuteCommand(std::unique_ptr<SudokuGameLevelCommand> command) { return TakeTurn(std::move(command)); }
    Task<bool> UndoLastCommand() { return TakeTurn(nullptr); }

    // Whether there is something to undo.
    bool HasCommands() const { return !step_starts_.empty(); }
    // A command runs, and others may wait.
    bool IsBusy() const { return !turns_.empty(); }
    engine::Event<> Changed;
    // Also ends what runs or waits.
    void Clear();

    // Two lists: what can be undone, then what waits.
    std::string Serialize() const;
    // What can't be read is left out, with a log line. What waited runs now.
    void LoadCommandsData(std::string_view record);

private:
    struct Turn {
        std::unique_ptr<SudokuGameLevelCommand> command; // null to undo one
        engine::Completion<> begins;
    };
    Task<bool> TakeTurn(std::unique_ptr<SudokuGameLevelCommand> command);
    Task<bool> Execute(SudokuGameLevelCommand& command);
    bool Undo();
    void AddStep(std::string_view record);

    ISudokuGameLevelController& level_;
    // The first one runs.
    std::deque<std::shared_ptr<Turn>> turns_;
    // The records of all steps that can be undone as they are saved, and where each begins: a save copies them only.
    std::string steps_;
    std::vector<std::size_t> step_starts_;
};

} // namespace sudoku::commands
