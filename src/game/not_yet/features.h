// Stand in for the daily puzzle and the tutorial until they are built.
#pragma once

#include "game/events/api/daily_sudoku.h"
#include "game/tutorial/api/graph_scenarios.h"

namespace not_yet {

class DailySudoku final : public events::daily_sudoku::IDailySudokuFacade {
public:
    void LaunchLevel() override {}
    const std::vector<events::daily_sudoku::DailySudokuRewardDataModel>& Rewards() const override {
        static const std::vector<events::daily_sudoku::DailySudokuRewardDataModel> none;
        return none;
    }
};

class Tutorial final : public tutorial::graph::ITutorialGraphScenarioController {
public:
    bool HasActiveScenario() const override { return false; }
};

} // namespace not_yet
