// Which scenes there are, and what starts them.
#pragma once

#include "game/game_foundation/custom_events/custom_events.h"
#include "game/tutorial/graph/graph_data.h"

namespace tutorial::graph {

using game_foundation::custom_events::CustomEventTriggerType;
using ScenarioCustomEventArg = BlockParam;

NAMED_ENUM(GraphScenarioType, std::int32_t, Undefined, Tutorial)

// One step of the tutorial: a lesson.
struct GraphConfig final : engine::Asset {
    // The id under which the profile lists the step as completed.
    std::string id;
    bool is_repeatable = false;
    std::shared_ptr<GraphDataAsset> graph_data;

    static void Describe(auto& type) {
        type.Field("id", &GraphConfig::id);
        type.Field("is_repeatable", &GraphConfig::is_repeatable);
        type.Field("graph_data", &GraphConfig::graph_data);
    }
};

struct ScenarioExecuteDescription {
    std::shared_ptr<GraphConfig> scenario_step;
    CustomEventTriggerType custom_event_type = CustomEventTriggerType::Undefined;
    std::vector<ScenarioCustomEventArg> custom_event_args;
    // The launcher takes an empty condition for true.
    ExpressionsModel condition;
    // Descriptions with a lower priority are tried first.
    int priority = 0;

    static void Describe(auto& type) {
        using Self = ScenarioExecuteDescription;
        type.Field("scenario_step", &Self::scenario_step);
        type.Field("custom_event_type", &Self::custom_event_type);
        type.Field("custom_event_args", &Self::custom_event_args);
        type.Field("condition", &Self::condition);
        type.Field("priority", &Self::priority);
    }
};

struct ScenarioExecuteGroup {
    std::string description;
    bool is_enabled = false;
    std::vector<ScenarioExecuteDescription> execute_descriptions;

    static void Describe(auto& type) {
        type.Field("description", &ScenarioExecuteGroup::description);
        type.Field("is_enabled", &ScenarioExecuteGroup::is_enabled);
        type.Field("execute_descriptions", &ScenarioExecuteGroup::execute_descriptions);
    }
};

struct ScenarioConfig {
    GraphScenarioType type = GraphScenarioType::Undefined;
    // Only the enabled groups remain once the config is loaded.
    std::vector<ScenarioExecuteGroup> groups;

    // The first group that can start the step. Throws `KeyError` when there is none.
    const ScenarioExecuteGroup& GetGroupByScenarioStepId(std::string_view id) const;

    void OnLoaded() {
        std::erase_if(groups, [](const ScenarioExecuteGroup& group) { return !group.is_enabled; });
    }
    static void Describe(auto& type) {
        type.Field("type", &ScenarioConfig::type);
        type.Field("groups", &ScenarioConfig::groups);
    }
};

struct AllScenariosConfig final : engine::Asset {
    std::vector<ScenarioConfig> scenarios;

    // The first config of that type. Throws `KeyError` when there is none.
    const ScenarioConfig& GetConfig(GraphScenarioType type) const;

    static void Describe(auto& type) { type.Field("scenarios", &AllScenariosConfig::scenarios); }
};

} // namespace tutorial::graph
