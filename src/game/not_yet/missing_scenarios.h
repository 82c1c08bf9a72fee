// Stands in for every scenario that is not built: a window that says so.
#pragma once

#include "game/window_layer/api/missing_scenarios.h"
#include "library/ui_framework/navigation/scenario.h"

namespace not_yet {

class MissingScenarios final : public window_layer::IMissingScenarios {
public:
    bool IsMissing(window_layer::ScenarioType type) const override { return stand_ins_.contains(type); }
    ui_framework::navigation::BaseScenario& AddStandIn(window_layer::ScenarioType type) override;

private:
    std::map<window_layer::ScenarioType, std::unique_ptr<ui_framework::navigation::BaseScenario>> stand_ins_;
};

} // namespace not_yet
