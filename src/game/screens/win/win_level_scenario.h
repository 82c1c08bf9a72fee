// Has no window: it opens that of the level's mode, and passes its result on.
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
