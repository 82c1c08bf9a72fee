#pragma once

#include "game/sudoku/api/boosters.h"

namespace screens::puzzle {

using economy::boosters::BoosterType;

// What the scenario and the boosters' buttons share during a level. A restart brings other controllers.
struct LevelBoosters {
    template <class T>
    using Observed = ui_framework::values::DynamicValueModel<T>;

    Observed<std::shared_ptr<sudoku::boosters::ISudokuGameBoostersController>> controller;
    Observed<std::shared_ptr<sudoku::boosters::ISudokuGameBoosterNotificationsController>> notifications;
    // The one that says when it unlocks.
    Observed<BoosterType> locked_booster_view_token{BoosterType::None};
    // It is paid for, and about to run.
    engine::Event<BoosterType> Used;
};

} // namespace screens::puzzle
