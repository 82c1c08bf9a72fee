/*
 * Carries out the player's entries and the boosters' reveals on the board, and turns commands into
 * text and back. An entry is finished when its call returns, while a reveal may wait for the level
 * to begin or for an animation. After a wait that precedes a change, a reveal checks whether it
 * was cancelled, because the level may be gone. The record holds the level as it was before the
 * command, which is what undo needs, and for a booster also what is needed to run it again.
 */
#include "game/sudoku/commands/commands.h"

#include "engine/base/numbers.h"
#include "game/game_foundation/logger/project_logger.h"
#include "game/sudoku/memento/memento_text.h"

namespace sudoku::commands {

Task<bool> SetCellNumberCommand::Execute(ISudokuGameLevelController& level) {
    const board::SudokuGameLevelView& board = level.SudokuGameLevelView();
    SudokuPuzzleCellView& cell = *board.Cells()[cell_index_];
    if (cell.IsPrefilled()) return false;

    // 0 stands for a cell that holds no number.
    const int number_before = cell.HoldsNumber() ? cell.Number() : 0;
    // The same number again takes it out and brings back notes that the cell still has. With 5
    // over the notes 2, 5, 8, entering 5 as a note leaves 2 and 8.
    if (number_before == number_) {
        cell.ResetNumber(number_);
        if (!cell.HasDraftNumbers()) return true;
        cell.SetDraftState(true);
        if (is_draft_) cell.ResetNumber(number_);
        return true;
    }
    // A note never replaces a number. This is refused without animation or event.
    if (is_draft_ && number_before > 0) return false;
    if (is_draft_ && cell.IsDraft() && cell.ContainsNumber(number_)) {
        cell.ResetNumber(number_);
        return true;
    }

    // The old number comes out before the check and is set again below if the new one is refused.
    // Listeners of the board see both changes.
    if (number_before > 0) cell.ResetNumber(number_before);
    const CellsGroup conflicts = board.ConflictingCells(cell, number_);
    // A contradicted note is allowed only while the option is off. With it on, the note would be
    // one that the option removes.
    if (conflicts.empty() || (is_draft_ && !level.AutoRemoveNotes().Value())) {
        // The state is set before the number, because the handler of `CellNumberSet` asks the cell
        // whether it got a note or a number.
        cell.SetDraftState(is_draft_);
        cell.SetNumber(number_, hinted_);
        if (hinted_ == board::Hinted::Yes) cell.PlayHintedAnimation().Detach();
        return true;
    }
    for (SudokuPuzzleCellView* const conflict : conflicts) conflict->PlayWrongAnimation().Detach();
    if (number_before > 0) cell.SetNumber(number_before);
    level.EntryRefused.Raise();
    return false;
}

// The board has changed by the time this returns. The task it returns stands for nothing but the
// animation.
Task<> RevealCommand::Reveal(ISudokuGameLevelController& level, SudokuPuzzleCellView& cell) const {
    PointAt(level.SudokuGameLevelView(), cell);
    // The cell is not selected, as the player's next number belongs where he was.
    cell.SetDraftState(false);
    cell.SetNumber(cell.TargetNumber(), board::Hinted::Yes);
    const Task<> animation = cell.PlayHintedAnimation();
    return is_restored_ ? Task<>() : animation;
}

Task<bool> RevealCommand::Execute(ISudokuGameLevelController& level) {
    const board::SudokuGameLevelView& board = level.SudokuGameLevelView();
    if (is_restored_) {
        // When the time is up before that, a booster that was tapped in time may yet win the level.
        const auto has_begun = [&] {
            // Without progress there is nothing to wait for. Otherwise the board must be active
            // and not paused.
            return !level.HasProgress() || (board.GetObject().IsActive() && !level.IsPauseToken().Value());
        };
        // While this is set, the executor saves the running command among the waiting ones, so
        // that it isn't lost if the game closes now.
        is_preparing_ = true;
        // Cancelling ends the wait too, as the level of a cancelled command may never begin.
        co_await engine::Until([&] { return IsCancelled() || has_begun(); });
        is_preparing_ = false;
        if (IsCancelled()) co_return false;
    }
    const CellsGroup& area = Area(board);
    // The first suitable cell in random order is revealed.
    for (SudokuPuzzleCellView* const cell : random_.GetRandomizedList(area)) {
        if (cell->HoldsNumber()) continue;
        const int number = cell->TargetNumber();
        // Wrong entries can stand in the way: the last 4 may have been used elsewhere, or a wrong
        // 4 may be in the same row.
        if (level.GetNumbersLeftCount(number) < 1 || !board.CanSetNumberInCell(*cell, number)) continue;
        co_await Reveal(level, *cell);
        co_return true;
    }

    // Nothing could be revealed, so the first wrong number of the area is sought. Prefilled cells
    // are left alone.
    const auto wrong = std::ranges::find_if(area, [](const SudokuPuzzleCellView* cell) {
        return cell->HoldsNumber() && !cell->IsPrefilled() && cell->Number() != cell->TargetNumber();
    });
    // The area is complete, or what blocks it lies outside. The board stays as it was.
    if (wrong == area.end()) co_return false;
    const int number = (*wrong)->Number();
    PointAt(board, **wrong);
    const Task<> warning = (*wrong)->PlayWrongAnimation();
    // The wrong number is still on the board during the warning, so a save made now must contain
    // the command.
    is_preparing_ = true;
    if (!is_restored_) co_await warning;
    is_preparing_ = false;
    // The level may have ended during the warning, and then the number must stay.
    if (IsCancelled()) co_return false;
    (*wrong)->ResetNumber(number);

    const auto right = std::ranges::find_if(area, [&](const SudokuPuzzleCellView* cell) {
        return !cell->IsFilled() && !cell->IsDraft() && cell->TargetNumber() == number &&
               board.CanSetNumberInCell(*cell, number);
    });
    if (right == area.end()) co_return false;
    co_await Reveal(level, **right);
    co_return true;
}

const CellsGroup& MagicLampBoosterCommand::Area(const board::SudokuGameLevelView& board) const {
    // Static, because a reference to it is returned. For an index outside the boxes `Execute`
    // finds no cell in it and returns false.
    static const CellsGroup none;
    const auto& boxes = board.ChessGroups();
    return block_index_ >= 0 && block_index_ < int(boxes.size()) ? boxes[block_index_] : none;
}

// --- records ---

std::string MagicLampBoosterCommand::GetMementoInternal() const {
    return "{" + engine::ToText(block_index_) + "," + engine::ToText(duration_) + "}";
}

// A hint that has not run yet has neither state nor details and becomes {HintBooster,,}.
std::string CommandRecord::Write(const SudokuGameLevelCommand& command, std::string_view state_before) {
    const std::string details = command.GetMementoInternal();
    std::string text = "{" + engine::ToText(command.CommandType()) + ",";
    // The 2 is for the comma and the brace still to come. The state can be long, so the text is
    // allocated once.
    text.reserve(text.size() + state_before.size() + details.size() + 2);
    text += state_before;
    text += ',';
    text += details;
    text += '}';
    return text;
}

// The result points into `text`, which must outlive it.
std::optional<CommandRecord> CommandRecord::Read(std::string_view text) {
    const auto fail = [](const std::string& problem) {
        game_foundation::logger::ProjectLogger::LogError("[SudokuGameLevelCommandsFactory] Can not " + problem);
        return std::nullopt;
    };
    const auto parts = memento::GetInnerStringParts(text);
    if (parts.empty()) return fail("create command. String data is null or empty.");
    const auto type = engine::ParseEnum<SudokuGameLevelCommandType>(parts[0]);
    if (!type) return fail("parse command type from string: " + std::string(parts[0]));
    // Relies on the order of the enum: a type added after the last one is rejected until this
    // bound is moved.
    if (*type <= SudokuGameLevelCommandType::Unknown || *type > SudokuGameLevelCommandType::MagicLampBooster)
        return fail("create command. Command type is unknown.");
    // A missing part reads as empty, like the state of a command that has not run.
    const auto part = [&](std::size_t place) { return place < parts.size() ? parts[place] : std::string_view(); };
    return CommandRecord{*type, part(1), part(2)};
}

std::unique_ptr<RevealCommand> CommandRecord::NewCommand() const {
    if (type == SudokuGameLevelCommandType::HintBooster) return std::make_unique<HintBoosterCommand>();
    if (type != SudokuGameLevelCommandType::MagicLampBooster) return nullptr;
    const auto parts = memento::GetInnerStringParts(details);
    // Without details the lamp gets box 0. An index that can't be read becomes -1, for which
    // `Area` is empty, so the command changes nothing.
    const int block_index = parts.size() < 2 ? 0 : engine::ParseNumber<int>(parts[0]).value_or(-1);
    const float duration = parts.size() < 2 ? 0 : engine::ParseNumber<float>(parts[1]).value_or(0);
    return std::make_unique<MagicLampBoosterCommand>(block_index, duration);
}

} // namespace sudoku::commands
