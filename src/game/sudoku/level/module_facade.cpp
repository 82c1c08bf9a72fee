/*
 * Creates the booster controllers of a level and keeps three options that are saved between
 * sessions. Changes go through Change, which raises MementoChanged, while SetMemento writes
 * restored values without raising it. Restoring has to come before Run: the restored flag is what
 * keeps Run from putting the defaults over the saved choices.
 */
#include "game/sudoku/level/module_facade.h"

#include "game/sudoku/boosters/booster_notifications.h"
#include "game/sudoku/boosters/boosters_controller.h"

namespace sudoku {

using level::ISudokuGameLevelController;

std::shared_ptr<boosters::ISudokuGameBoostersController> SudokuModuleFacade::CreateSudokuGameBoostersController(
    std::shared_ptr<ISudokuGameLevelController> level) {
    return std::make_shared<boosters::SudokuGameBoostersController>(std::move(level), event_raiser_, clock_);
}

std::shared_ptr<boosters::ISudokuGameBoosterNotificationsController>
SudokuModuleFacade::CreateSudokuGameBoosterNotificationsController(
    std::shared_ptr<ISudokuGameLevelController> level,
    std::shared_ptr<boosters::ISudokuGameBoostersController> boosters) {
    // A countdown of its own, so that pausing or stopping it leaves the level's timer alone.
    auto countdown = std::make_unique<level::SudokuGameLevelTimerController>(event_raiser_, clock_, tutorial_);
    countdown->DontAddTimeSpentOutOfFocus();
    return std::make_shared<boosters::SudokuGameBoosterNotificationsController>(
        std::move(level), std::move(boosters), unlocked_boosters_, std::move(countdown));
}

void SudokuModuleFacade::Change(Option& option, bool is_on) {
    // Setting the same value again raises no event. Otherwise the value is set first, so a handler
    // that calls GetMemento already gets the new one.
    if (option.Value() == is_on) return;
    option.SetValue(is_on);
    MementoChanged.Raise(*this);
}

// --- what is saved ---

core::serialize::IDataRepository SudokuModuleFacade::GetMemento() {
    core::serialize::IDataRepository memento;
    memento.Put("initialized", is_initialized_);
    memento.Put("enter_numbers_first", enter_numbers_first_.Value());
    memento.Put("auto_remove_notes", auto_remove_notes_.Value());
    memento.Put("colored_cells", colored_cells_.Value());
    return memento;
}

void SudokuModuleFacade::SetMemento(const core::serialize::IDataRepository& memento) {
    // A key absent from the save falls back to the same value that Run would set.
    is_initialized_ = memento.Get("initialized", false);
    enter_numbers_first_.SetValue(memento.Get("enter_numbers_first", false));
    auto_remove_notes_.SetValue(memento.Get("auto_remove_notes", true));
    colored_cells_.SetValue(memento.Get("colored_cells", true));
}

void SudokuModuleFacade::Run() {
    // Sets the flag and tests its old value in one step. The memento taken on the event below thus
    // already says that the defaults were applied, and later runs return here.
    if (std::exchange(is_initialized_, true)) return;
    enter_numbers_first_.SetValue(false);
    auto_remove_notes_.SetValue(true);
    colored_cells_.SetValue(true);
    MementoChanged.Raise(*this);
}

} // namespace sudoku
