// Runs the commands of a level one at a time, and undoes them.
#pragma once

#include <deque>

#include "game/sudoku/commands/commands.h"

namespace sudoku::commands {

class SudokuGameLevelCommandsExecutor final : public std::enable_shared_from_this<SudokuGameLevelCommandsExecutor> {
public:
    // Call `Clear` before the level is destroyed.
    explicit SudokuGameLevelCommandsExecutor(ISudokuGameLevelController& level) : level_(level) {}

    // Both wait for all earlier requests. They return whether the board changed, and false if `Clear` comes first.
    Task<bool> ExecuteCommand(std::unique_ptr<SudokuGameLevelCommand> command) { return TakeTurn(std::move(command)); }
    Task<bool> UndoLastCommand() { return TakeTurn(nullptr); }

    // Whether there is something to undo.
    bool HasCommands() const { return !step_starts_.empty(); }
    // Whether a command is running. Others may be waiting.
    bool IsBusy() const { return !turns_.empty(); }
    engine::Event<> Changed;
    // Deletes the undo history and cancels running and waiting commands.
    void Clear();

    // Writes two lists: the undo history and the commands that have yet to change the board.
    std::string Serialize() const;
    // Restores the undo history and runs the commands that were waiting, as soon as the player can play. Entries that
    // can't be read are skipped with an error in the log.
    void LoadCommandsData(std::string_view record);

private:
    struct Turn {
        std::unique_ptr<SudokuGameLevelCommand> command; // null when this turn undoes a command
        engine::Completion<> begins;
    };
    Task<bool> TakeTurn(std::unique_ptr<SudokuGameLevelCommand> command);
    Task<bool> Execute(SudokuGameLevelCommand& command);
    bool Undo();
    void AddStep(std::string_view record);

    ISudokuGameLevelController& level_;
    // The first turn is running, the others wait.
    std::deque<std::shared_ptr<Turn>> turns_;
    // The undo history as it is saved, and the position at which each of its records begins. So saving only has to copy
    // a string.
    std::string steps_;
    std::vector<std::size_t> step_starts_;
};

} // namespace sudoku::commands
