// The window after a lost level: the points so far, and a button for another try.
#pragma once

#include "game/app/api/start_flow.h"
#include "game/screens/api/level_end.h"
#include "game/screens/win/level_result_view.h"
#include "game/window_layer/scenarios/window_scenario.h"

namespace screens::lose {

using namespace window_layer;

class LoseLevelWindowScenario final : public BaseWindowScenario {
public:
    explicit LoseLevelWindowScenario(app::start_flow::IStartFlowModuleFacade& start_flow)
        : BaseWindowScenario(ScenarioType::LoseLevel), start_flow_(start_flow) {}

private:
    void InitActionsStorage() override;
    engine::Routine OnExecute() override;
    ScenarioResult ClosedResult() const override { return LoseLevelWindowScenarioResult{}; }

    app::start_flow::IStartFlowModuleFacade& start_flow_;
};

using LoseLevelWindowViewModel = win::LevelResultViewModel;
class LoseLevelWindowView final : public win::LevelResultView<LoseLevelWindowViewModel> {};

} // namespace screens::lose
