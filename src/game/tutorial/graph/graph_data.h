// A scripted scene as data: nodes that hold blocks, and the connections between them. Nothing changes it while it runs.
// The content build makes graphs of the files in content/lessons; see docs/tutorial.md.
#pragma once

#include "engine/data/type.h"
#include "game/game_foundation/expressions/expressions.h"
#include "game/game_foundation/models/params.h"

namespace tutorial::graph {

using BlockParam = game_foundation::models::ParamData;
using game_foundation::expressions::ExpressionsModel;

NAMED_ENUM(NodeType, std::int32_t, None, Start, Node, End, Condition)
NAMED_ENUM(NodeExecuteCompletionStatus, std::int32_t, Success, Fail)
NAMED_ENUM(ExecuteStrategies, std::int32_t, Normal, Fast)

// The id of a graph, a node or a block. An id without a text differs from one with the empty text.
class StringId {
public:
    StringId() = default;
    StringId(std::string text) : text_(std::move(text)) {}
    StringId(const char* text) : text_(text) {}

    const std::optional<std::string>& ID() const { return text_; }
    bool IsEmpty() const { return ToString().empty(); }
    std::string ToString() const { return text_.value_or(""); }
    auto operator<=>(const StringId&) const = default;

private:
    std::optional<std::string> text_;
};

// The base of all kinds of block. A kind adds its parameters, and has a command that is named after it.
struct ScriptableBlock : engine::Object {
    StringId id;
};

struct NodeDataConnectionInfo {
    StringId link_id;
    // The connection is followed when the node exits with this status.
    NodeExecuteCompletionStatus type = NodeExecuteCompletionStatus::Success;

    static void Describe(auto& type) {
        type.Field("link_id", &NodeDataConnectionInfo::link_id);
        type.Field("type", &NodeDataConnectionInfo::type);
    }
};

struct NodeDataScriptable {
    StringId id;
    NodeType node_type = NodeType::Node;
    std::vector<std::shared_ptr<ScriptableBlock>> blocks;
    // Only the blocks that join branches read these.
    std::vector<StringId> in_connections;
    // A node with a typed connection ignores its plain ones.
    std::vector<NodeDataConnectionInfo> out_connections_info;
    std::vector<StringId> out_connections;

    bool operator==(const NodeDataScriptable& other) const { return id == other.id; }
    // Names its blocks "NODE/0", "NODE/1" and so on.
    void OnLoaded();

    static void Describe(auto& type) {
        type.Field("id", &NodeDataScriptable::id);
        type.Field("node_type", &NodeDataScriptable::node_type);
        type.Field("blocks", &NodeDataScriptable::blocks);
        type.Field("in_connections", &NodeDataScriptable::in_connections);
        type.Field("out_connections_info", &NodeDataScriptable::out_connections_info);
        type.Field("out_connections", &NodeDataScriptable::out_connections);
    }
};

struct GraphDataAsset {
    StringId id;
    std::vector<NodeDataScriptable> elements;
    // The start node or the end node may be missing. The blocks of the end node never run.
    std::shared_ptr<NodeDataScriptable> start, end;

    // All nodes: the start, the elements, the end.
    std::vector<const NodeDataScriptable*> Nodes() const;
    // Looks at the start and the end first. Null when no node has the id.
    const NodeDataScriptable* GetNode(const StringId& node_id) const;
    bool operator==(const GraphDataAsset& other) const { return id == other.id; }

    static void Describe(auto& type) {
        type.Field("id", &GraphDataAsset::id);
        type.Field("start", &GraphDataAsset::start);
        type.Field("elements", &GraphDataAsset::elements);
        type.Field("end", &GraphDataAsset::end);
    }
};

// Whether an event has every one of the arguments. Values are compared as texts: 3 is "3", a flag "True" or "False".
bool HasArguments(const std::optional<engine::Dictionary>& event_params, const std::vector<BlockParam>& arguments);

} // namespace tutorial::graph

template <>
struct engine::FieldTraits<tutorial::graph::StringId> {
    using Id = tutorial::graph::StringId;
    static FieldType Make() {
        return {.form = FieldForm::Text,
                .copy = detail::CopyMember<Id>,
                .write = [](const void* field) -> Value { return static_cast<const Id*>(field)->ToString(); },
                .read =
                    [](const Value& value, void* field, ReferenceSource*) {
                        std::string text;
                        ReadValue(value, text);
                        *static_cast<Id*>(field) = std::move(text);
                    }};
    }
};

// In a graph a condition is just its text.
template <>
struct engine::FieldTraits<tutorial::graph::ExpressionsModel> {
    using Model = tutorial::graph::ExpressionsModel;
    static FieldType Make() {
        return {.form = FieldForm::Text,
                .copy = detail::CopyMember<Model>,
                .write = [](const void* field) -> Value { return static_cast<const Model*>(field)->expression; },
                .read = [](const Value& value, void* field,
                           ReferenceSource*) { ReadValue(value, static_cast<Model*>(field)->expression); }};
    }
};
