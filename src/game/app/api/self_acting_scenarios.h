// The popups that greet the player. They open one at a time over the window that offered itself, whenever that one is
// on top and ready for them.
#pragma once

#include "library/ui_framework/navigation/scenario.h"

namespace window_layer {
enum class ScenarioType : std::int32_t;
}

namespace app::self_acting_scenarios {

struct SelfActingScenarioModel {
    window_layer::ScenarioType type;
    ui_framework::navigation::ScenarioModel parameters;
    // Called right after the popup was opened. May be empty.
    std::function<void()> on_scenario_execution_started;
};

class ISelfActingScenariosManager {
public:
    using Context = ui_framework::navigation::BaseScenario;
    virtual ~ISelfActingScenariosManager() = default;

    // Popups open over the one that was added last.
    virtual void AddOpenContext(Context& context) = 0;
    virtual void RemoveOpenContext(Context& context) = 0;
    virtual bool HasOpenContext(const Context& context) const = 0;

    // Queues the popup, and opens it at once when the top window is ready.
    virtual void AddScenario(SelfActingScenarioModel model) = 0;
    // Queues the popup before all ordinary ones. It opens at the next change of the top window, never at once.
    virtual void AddScenarioHighPriority(SelfActingScenarioModel model) = 0;
    virtual bool HasAnyScenarios() const = 0;
    // `HasScenario` and `RemoveScenarios` leave out the popups of high priority.
    virtual bool HasScenario(window_layer::ScenarioType type) const = 0;
    virtual void RemoveScenarios() = 0;

    // Raised whenever a popup could open and none is queued, so it may come more than once.
    engine::Event<> AllScenariosCompleted;
};

} // namespace app::self_acting_scenarios
