/*
 * Finds scene configs by linear search, where the first match wins and a miss throws.
 */
#include "game/tutorial/graph/scenario_configs.h"

#include "engine/base/first_with.h"

namespace tutorial::graph {

const ScenarioExecuteGroup& ScenarioConfig::GetGroupByScenarioStepId(std::string_view id) const {
    // Goes by the order in the config, not by priority, and passes over descriptions without a
    // step.
    for (const ScenarioExecuteGroup& group : groups)
        for (const ScenarioExecuteDescription& description : group.execute_descriptions)
            if (description.scenario_step && description.scenario_step->id == id) return group;
    throw engine::KeyError("No enabled group starts the step " + std::string(id));
}

const ScenarioConfig& AllScenariosConfig::GetConfig(GraphScenarioType type) const {
    // A second config of the same type would never be found.
    const auto* const config = engine::FirstWith(scenarios, &ScenarioConfig::type, type);
    if (!config) throw engine::KeyError("Invalid GraphScenarioType: " + engine::ToText(type));
    return *config;
}

} // namespace tutorial::graph
