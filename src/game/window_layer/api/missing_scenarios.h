// Every `ScenarioType` can be asked for. One that no room has registered is answered by a window that says so; a
// feature takes its token over just by registering its scenario.
#pragma once

#include "game/window_layer/api/scenario_type.h"

namespace ui_framework::navigation {
class BaseScenario;
}

namespace window_layer {

class IMissingScenarios {
public:
    virtual ~IMissingScenarios() = default;

    // For who would rather not offer it, then.
    virtual bool IsMissing(ScenarioType type) const = 0;
    // Called once for each, when the navigation is built.
    virtual ui_framework::navigation::BaseScenario& AddStandIn(ScenarioType type) = 0;
};

} // namespace window_layer
