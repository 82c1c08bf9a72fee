#pragma once

#include <deque>

#include "game/sudoku/api/boosters.h"

namespace sudoku::boosters {

// Suggests the hint after ten seconds of play without any action, and the quick pick after ten more. Each is suggested
// once per level.
class SudokuGameBoosterNotificationsController final : public ISudokuGameBoosterNotificationsController {
public:
    SudokuGameBoosterNotificationsController(std::shared_ptr<level::ISudokuGameLevelController> level,
                                             std::shared_ptr<ISudokuGameBoostersController> boosters,
                                             economy::boosters::IBoostersUnlockModuleFacade& unlocked_boosters,
                                             std::unique_ptr<level::SudokuGameLevelTimerController> countdown)
        : level_(std::move(level)),
          boosters_(std::move(boosters)),
          unlocked_boosters_(unlocked_boosters),
          countdown_(std::move(countdown)) {}

    Observable<BoosterType>& ActiveBoosterNotification() override { return shown_; }
    void Start() override;
    void Clear() override;

private:
    void BeginAnew();
    void PauseWithLevel();
    void Show();

    const std::shared_ptr<level::ISudokuGameLevelController> level_;
    const std::shared_ptr<ISudokuGameBoostersController> boosters_;
    economy::boosters::IBoostersUnlockModuleFacade& unlocked_boosters_;
    const std::unique_ptr<level::SudokuGameLevelTimerController> countdown_;
    ui_framework::values::DynamicValueModel<BoosterType> shown_;
    std::deque<BoosterType> left_{BoosterType::Hint, BoosterType::QuickPick};
    engine::Subscriptions signs_of_life_;
};

} // namespace sudoku::boosters
