/*
 * Chooses the scenario to open by the game mode. OnExecute ends as soon as that one is added; this
 * scenario is completed later, in Resume, with the result that comes back.
 */
#include "game/screens/win/win_level_scenario.h"

#include "game/screens/win/campaign_win_window.h"
#include "game/screens/win/daily_win_window.h"

namespace screens::win {

engine::Routine WinLevelScenario::OnExecute() {
    const auto& [level, flow] = Model<WinLevelScenarioModel>();
    // Any mode other than the daily puzzle takes the campaign branch.
    if (flow->GameModeType() == sudoku::campaign::GameModeType::DailySudoku)
        AddModalScenario(ScenarioType::DailySudokuWinLevel, DailySudokuWinLevelScenarioModel{level});
    else
        AddModalScenario(ScenarioType::CampaignWinLevel, CampaignWinLevelScenarioModel{level, flow->LevelIndex()});
    co_return;
}

void WinLevelScenario::Resume(const ResumeScenarioModel& model) {
    BaseWindowScenario::Resume(model);
    CompleteScenario(model.scenario_result);
}

} // namespace screens::win
