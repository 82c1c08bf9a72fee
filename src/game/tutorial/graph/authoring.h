// What an editor of graphs keeps with them. None of it has an effect on a run.
#pragma once

#include "engine/base/guid.h"
#include "game/tutorial/graph/graph_data.h"

namespace tutorial::graph {

NAMED_ENUM(IOType, std::int32_t, Input, Output, Both)
NAMED_ENUM(ConnectionType, std::int32_t, Multiple, Override)
NAMED_ENUM(NodeGroupType, std::int32_t, Task, Action, Stage, ActorPhrase, PlayerPhrase, Utility, Condition)

struct GroupNodeDataCondition {
    StringId id;
    std::string name;
    std::vector<std::shared_ptr<ScriptableBlock>> blocks;
    std::vector<StringId> connections;
    StringId parent_element;

    static void Describe(auto& type) {
        type.Field("id", &GroupNodeDataCondition::id);
        type.Field("name", &GroupNodeDataCondition::name);
        type.Field("blocks", &GroupNodeDataCondition::blocks);
        type.Field("connections", &GroupNodeDataCondition::connections);
        type.Field("parent_element", &GroupNodeDataCondition::parent_element);
    }
};

// Compared by its id, so that it stays the same asset under another name.
struct AuthoringAsset : engine::Asset {
    std::string id = engine::NewGuid();
    std::string display_name;

    bool operator==(const AuthoringAsset& other) const { return id == other.id; }
    static void Describe(auto& type) {
        type.Field("id", &AuthoringAsset::id);
        type.Field("display_name", &AuthoringAsset::display_name);
    }
};

} // namespace tutorial::graph
