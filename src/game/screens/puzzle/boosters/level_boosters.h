#pragma once

#include "game/sudoku/api/boosters.h"

namespace screens::puzzle {

using economy::boosters::BoosterType;

// The boosters of the current level, as the scenario and the buttons of the boosters share them. A restart of the level
// replaces the controllers.
struct LevelBoosters {
    template <class T>
    using Observed = ui_framework::values::DynamicValueModel<T>;

    Observed<std::shared_ptr<sudoku::boosters::ISudokuGameBoostersController>> controller;
    Observed<std::shared_ptr<sudoku::boosters::ISudokuGameBoosterNotificationsController>> notifications;
    // The locked booster whose button tells at which level it unlocks.
    Observed<BoosterType> locked_booster_view_token{BoosterType::None};
    // Raised when a booster has been paid for and is about to run.
    engine::Event<BoosterType> Used;
};

} // namespace screens::puzzle
