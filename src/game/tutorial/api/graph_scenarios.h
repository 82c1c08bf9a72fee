// Scripted scenes, such as the steps of the tutorial.
#pragma once

#include <optional>
#include <string>

#include "engine/base/event.h"
#include "game/window_layer/api/scenario_type.h"

namespace tutorial::graph {

class IGraphScenarioController {
public:
    virtual ~IGraphScenarioController() = default;

    virtual bool HasActiveScenario() const = 0;
    // Both are raised with the id of the step.
    engine::Event<const std::string&> ScenarioStarted;
    engine::Event<const std::string&> ScenarioCompleted;
    // In place of `ScenarioCompleted`, for a step that was broken off.
    engine::Event<const std::string&> ScenarioStopped;
};

class ITutorialGraphScenarioController : public IGraphScenarioController {
public:
    virtual bool IsStepCompleted(std::string_view step_id) const = 0;
    // Where to go instead, if a step that can start needs the player elsewhere.
    virtual std::optional<window_layer::ScenarioType> CheckNavigationOverride(
        window_layer::ScenarioType current) const = 0;
};

// Starts the scenes when their events come.
class IScenarioLauncher {
public:
    virtual ~IScenarioLauncher() = default;

    // False while the tutorial is switched off.
    virtual bool HasScenarios() const = 0;
    // Forgets all scenes, so that none starts.
    virtual void Clear() = 0;
};

class ITutorialGraphVisualController {
public:
    virtual ~ITutorialGraphVisualController() = default;

    // The tutorial shows something over the screen.
    virtual bool StepInProgress() const = 0;
};

} // namespace tutorial::graph
