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
    // Right after the popup was opened; may be left out.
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

    // Opens at once when it can.
    virtual void AddScenario(SelfActingScenarioModel model) = 0;
    // Comes before all others, but not before the next change of the context.
    virtual void AddScenarioHighPriority(SelfActingScenarioModel model) = 0;
    virtual bool HasAnyScenarios() const = 0;
    // These two do not see those of high priority.
    virtual bool HasScenario(window_layer::ScenarioType type) const = 0;
    virtual void RemoveScenarios() = 0;

    // Every time that one could open and none is left.
    engine::Event<> AllScenariosCompleted;
};

} // namespace app::self_acting_scenarios
