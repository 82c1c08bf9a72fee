#include "game/tutorial/graph/scenario_configs.h"

namespace tutorial::graph {

const ScenarioExecuteGroup& ScenarioConfig::GetGroupByScenarioStepId(std::string_view id) const {
    for (const ScenarioExecuteGroup& group : groups)
        for (const ScenarioExecuteDescription& description : group.execute_descriptions)
            if (description.scenario_step && description.scenario_step->id == id) return group;
    throw engine::KeyError("No enabled group starts the step " + std::string(id));
}

const ScenarioConfig& AllScenariosConfig::GetConfig(GraphScenarioType type) const {
    const auto config = std::ranges::find(scenarios, type, &ScenarioConfig::type);
    if (config == scenarios.end()) throw engine::KeyError("Invalid GraphScenarioType: " + engine::ToText(type));
    return *config;
}

} // namespace tutorial::graph
