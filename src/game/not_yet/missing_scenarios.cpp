#include "game/not_yet/missing_scenarios.h"

#include "game/window_layer/scenarios/window_scenario.h"

namespace not_yet {
namespace {

using namespace window_layer;

class NotAvailableScenario final : public BaseWindowScenario {
public:
    explicit NotAvailableScenario(ScenarioType type) : BaseWindowScenario(type) {}

private:
    void InitActionsStorage() override { CompleteOnClose(WindowType::NotAvailable); }
    engine::Routine OnExecute() override { co_await AddWindow(WindowType::NotAvailable); }
};

} // namespace

ui_framework::navigation::BaseScenario& MissingScenarios::AddStandIn(ScenarioType type) {
    // A new type gets an empty pointer here, filled below; a repeated call returns the same
    // object.
    auto& stand_in = stand_ins_[type];
    if (!stand_in) stand_in = std::make_unique<NotAvailableScenario>(type);
    return *stand_in;
}

} // namespace not_yet
