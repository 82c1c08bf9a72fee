/*
 * Names blocks, looks up the nodes of a graph, and matches the arguments of an event.
 */
#include "game/tutorial/graph/graph_data.h"

#include "engine/base/first_with.h"
#include "library/core/runtime/texts.h"

namespace tutorial::graph {

void NodeDataScriptable::OnLoaded() {
    // The position makes the id: the third block of node "intro" becomes "intro/2". A null block
    // is skipped but still uses up its number.
    for (std::size_t index = 0; index < blocks.size(); ++index)
        if (blocks[index]) blocks[index]->id = id.ToString() + "/" + std::to_string(index);
}

std::vector<const NodeDataScriptable*> GraphDataAsset::Nodes() const {
    std::vector<const NodeDataScriptable*> nodes;
    if (start) nodes.push_back(start.get());
    // The pointers lead into the asset itself, so they last only while it lives and its elements
    // stay unchanged.
    for (const NodeDataScriptable& node : elements) nodes.push_back(&node);
    if (end) nodes.push_back(end.get());
    return nodes;
}

const NodeDataScriptable* GraphDataAsset::GetNode(const StringId& node_id) const {
    if (start && start->id == node_id) return start.get();
    if (end && end->id == node_id) return end.get();
    return engine::FirstWith(elements, &NodeDataScriptable::id, node_id);
}

bool HasArguments(const std::optional<engine::Dictionary>& event_params, const std::vector<BlockParam>& arguments) {
    // An empty list of arguments matches any event, even one without parameters; a single argument
    // then fails.
    return std::ranges::all_of(arguments, [&](const BlockParam& argument) {
        const engine::Value* const value = event_params ? event_params->Find(argument.key) : nullptr;
        return value && core::runtime::ToText(*value) == argument.value;
    });
}

} // namespace tutorial::graph
