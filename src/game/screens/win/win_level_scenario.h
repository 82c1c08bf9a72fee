// Opens the window for the mode in which the level was won, campaign or daily puzzle, and passes that window's result
// on. It has no window of its own.
#pragma once

#include "game/screens/api/level_end.h"
#include "game/window_layer/scenarios/window_scenario.h"

namespace screens::win {

using namespace window_layer;

class WinLevelScenario final : public BaseWindowScenario {
public:
    WinLevelScenario() : BaseWindowScenario(ScenarioType::WinLevel) {}

    void Resume(const ResumeScenarioModel& model) override;

private:
    engine::Routine OnExecute() override;
    ScenarioResult ClosedResult() const override { return WinLevelResultModel{}; }
};

} // namespace screens::win
