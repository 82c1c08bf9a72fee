#include "game/sudoku/boosters/booster_notifications.h"

#include "game/sudoku/board/board.h"

namespace sudoku::boosters {

void SudokuGameBoosterNotificationsController::Start() {
    while (!left_.empty() && !unlocked_boosters_.IsBoosterUnlocked(left_.front())) left_.pop_front();
    if (left_.empty()) return;
    signs_of_life_ += countdown_->Expired.Subscribe([this] { Show(); });
    signs_of_life_ += level_->GridChanged.Subscribe([this](const level::GridChangedEventArgs&) { BeginAnew(); });
    signs_of_life_ +=
        level_->SudokuGameLevelView().CellClicked.Subscribe([this](board::SudokuPuzzleCellView&) { BeginAnew(); });
    for (board::SudokuPuzzleCellView* const cell : level_->SudokuGameLevelView().Cells())
        signs_of_life_ +=
            cell->TouchDrag.Subscribe([this](board::SudokuPuzzleCellView&, engine::Vector3) { BeginAnew(); });
    signs_of_life_ += level_->IsPauseToken().Changed.Subscribe([this](bool) { PauseWithLevel(); });
    signs_of_life_ += boosters_->IsBoosterRunning().Changed.Subscribe([this](bool is_running) {
        if (is_running) BeginAnew();
    });
    BeginAnew();
}

void SudokuGameBoosterNotificationsController::BeginAnew() {
    countdown_->Stop();
    countdown_->Start(10);
    PauseWithLevel();
}

void SudokuGameBoosterNotificationsController::PauseWithLevel() {
    level_->IsPauseToken().Value() ? countdown_->Pause(this) : countdown_->Resume(this);
}

void SudokuGameBoosterNotificationsController::Show() {
    signs_of_life_.EndAll();
    const BoosterType next = left_.front();
    left_.pop_front();
    shown_.SetValue(next);
    Start();
}

void SudokuGameBoosterNotificationsController::Clear() {
    signs_of_life_.EndAll();
    countdown_->Stop();
    shown_.SetValue(BoosterType::None);
    left_.clear();
}

} // namespace sudoku::boosters
