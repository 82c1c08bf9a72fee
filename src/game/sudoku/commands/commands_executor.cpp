#include "game/sudoku/commands/commands_executor.h"

#include "game/game_foundation/logger/project_logger.h"
#include "game/sudoku/memento/memento_text.h"

namespace sudoku::commands {

using game_foundation::logger::ProjectLogger;

Task<bool> SudokuGameLevelCommandsExecutor::TakeTurn(std::unique_ptr<SudokuGameLevelCommand> command) {
    const auto kept = shared_from_this();
    const auto turn = std::make_shared<Turn>(std::move(command));
    const auto is_its_turn = [&] { return !turns_.empty() && turns_.front() == turn; };
    turns_.push_back(turn);
    if (!is_its_turn()) co_await turn->begins.Task();
    if (!is_its_turn()) co_return false; // `Clear` was called meanwhile

    bool is_done = false;
    std::exception_ptr error;
    try {
        is_done = turn->command ? co_await Execute(*turn->command) : Undo();
    } catch (...) {
        error = std::current_exception();
    }
    if (is_its_turn()) {
        turns_.pop_front();
        if (!turns_.empty()) turns_.front()->begins.TrySet();
    }
    if (error) std::rethrow_exception(error);
    co_return is_done;
}

Task<bool> SudokuGameLevelCommandsExecutor::Execute(SudokuGameLevelCommand& command) {
    const std::string record = CommandRecord::Write(command, level_.Serialize());
    const bool is_done = co_await command.Execute(level_) && !command.IsCancelled();
    command.Executed.Raise(is_done);
    if (!is_done) co_return false;
    AddStep(record);
    Changed.Raise();
    co_return true;
}

bool SudokuGameLevelCommandsExecutor::Undo() {
    if (!HasCommands()) return false;
    const std::size_t start = step_starts_.back();
    const std::string record = steps_.substr(start);
    step_starts_.pop_back();
    steps_.resize(HasCommands() ? start - 1 : 0);

    const auto command = CommandRecord::Read(record);
    const engine::Ref<SudokuPuzzleCellView> selected = level_.SelectedCell().Value();
    const bool is_reverted = level_.Deserialize(command->state_before).has_value();
    if (is_reverted && command->type != SudokuGameLevelCommandType::SetCellNumber) {
        // Like the booster itself, its undo leaves the player where he is, and selects no number that he could lose.
        // Nor does it lead him to the first empty cell, which the level selects when the record names none.
        const bool names_cell = memento::ReadInteger(memento::GetInnerStringParts(command->state_before)[1]) >= 0;
        if (selected || !names_cell || level_.SelectedCell().Value()->HoldsNumber()) level_.SelectCell(selected.Get());
    }
    if (!is_reverted) {
        step_starts_.clear();
        steps_.clear();
        ProjectLogger::LogError("Can't revert command. Clear queue");
    }
    Changed.Raise();
    return is_reverted;
}

void SudokuGameLevelCommandsExecutor::AddStep(std::string_view record) {
    if (HasCommands()) steps_ += ',';
    step_starts_.push_back(steps_.size());
    steps_ += record;
}

void SudokuGameLevelCommandsExecutor::Clear() {
    step_starts_.clear();
    steps_.clear();
    const auto turns = std::exchange(turns_, {});
    for (const auto& turn : turns)
        if (turn->command) turn->command->Cancel();
    for (const auto& turn : turns) turn->begins.TrySet();
}

// --- its record ---

std::string SudokuGameLevelCommandsExecutor::Serialize() const {
    std::string waiting;
    for (const auto& turn : turns_) {
        const auto& command = turn->command;
        // What the first has changed is on the board.
        if (turn == turns_.front() && !(command && command->IsPreparing())) continue;
        if (!waiting.empty()) waiting += ',';
        waiting += command ? "{1," + CommandRecord::Write(*command, {}) + "}" : "{0,}";
    }
    std::string text;
    // Reserves a power of two with room for the rest of the save, so that the allocator can reuse the same blocks.
    text.reserve(std::bit_ceil(steps_.size() + waiting.size() + 7));
    text += "{[";
    text += steps_;
    text += "],[";
    text += waiting;
    text += "]}";
    return text;
}

static std::unique_ptr<RevealCommand> ReadWaiting(std::string_view text) {
    const auto fail = [](const std::string& problem) {
        ProjectLogger::LogError("[SudokuGameLevelCommandsFactory] Can not create command wrapper. " + problem);
        return nullptr;
    };
    const auto parts = memento::GetInnerStringParts(text);
    if (parts.empty()) return fail("String data is null or empty.");
    if (parts.size() < 2 || parts[0] != "1") return fail("String data is invalid.");
    if (parts[1].empty()) return fail("Memento string is null or empty.");
    const auto record = CommandRecord::Read(parts[1]);
    if (!record) return fail("Command creation failed.");
    return record->NewCommand();
}

void SudokuGameLevelCommandsExecutor::LoadCommandsData(std::string_view record) {
    Clear();
    const auto lists = memento::GetInnerStringParts(record);
    if (lists.size() != 2) return ProjectLogger::LogError("The steps of the saved level can't be read.");
    for (const std::string_view step : memento::GetInnerStringParts(lists[0]))
        if (CommandRecord::Read(step)) AddStep(step);
    // The seeds come from the record. A player who restarts the game many times must not see another cell revealed each
    // time.
    game_foundation::random::RandomProvider seeds(int(std::hash<std::string_view>()(record)));
    for (const std::string_view waiting : memento::GetInnerStringParts(lists[1])) {
        auto command = ReadWaiting(waiting);
        if (!command) continue;
        command->Restore(seeds.GetRange(0, std::numeric_limits<int>::max()));
        ExecuteCommand(std::move(command)).Detach();
    }
}

} // namespace sudoku::commands
