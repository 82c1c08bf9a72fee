// Stand in for the tutorial until it is built.
#pragma once

#include "game/tutorial/api/graph_scenarios.h"

namespace not_yet {

// The answers are fixed: a step reads as not completed whatever its name, even an unknown one.
class Tutorial final : public tutorial::graph::ITutorialGraphScenarioController {
public:
    bool HasActiveScenario() const override { return false; }
    bool IsStepCompleted(std::string_view) const override { return false; }
};

class ScenarioLauncher final : public tutorial::graph::IScenarioLauncher {
public:
    void Clear() override {}
};

// Always reports no step in progress, so code that holds back during a step is not held back here.
class TutorialVisuals final : public tutorial::graph::ITutorialGraphVisualController {
public:
    bool StepInProgress() const override { return false; }
};

} // namespace not_yet
