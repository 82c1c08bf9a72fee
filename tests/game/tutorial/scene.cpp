/*
 * Builds small graphs out of blocks described in JSON and plays them in a running game. Words
 * travel out of a graph as custom events: a block sends one, the subscription made in the
 * constructor appends it to `said`, and Do reads the outcome from there. Cues travel the other
 * way, from the test to a block that waits inside the graph.
 */
#include "tests/game/tutorial/scene.h"

#include "engine/data/json.h"

namespace tutorial {

using graph::NodeDataScriptable;
using Status = graph::NodeExecuteCompletionStatus;

// With "WaitBlock" and "time": 1 the text becomes {"type": "blocks.WaitBlock", "time": 1}; without
// fields the comma is left out, as the JSON would not parse with it.
std::shared_ptr<graph::ScriptableBlock> Block(const std::string& kind, const std::string& fields) {
    return engine::FromValue<std::shared_ptr<graph::ScriptableBlock>>(
        engine::ReadJson(R"({"type": "blocks.)" + kind + '"' + (fields.empty() ? "" : ", ") + fields + "}"));
}

// Words and cues share one event type, and the key alone tells them apart.
static std::string Signal(const std::string& key, const std::string& value) {
    return R"("target_event": "TutorialStepDetailedInternal", "args": [{"key": ")" + key + R"(", "value": ")" + value +
           R"("}])";
}
std::shared_ptr<graph::ScriptableBlock> Say(const std::string& word) {
    return Block("SendEventBlock", Signal("word", word));
}
std::shared_ptr<graph::ScriptableBlock> WaitForCue(const std::string& cue) {
    return Block("WaitEventBlock", Signal("cue", cue));
}

// Needs at least one node, since the first becomes the start and the rest become the elements.
StepPointer Graph(const std::string& id, std::vector<NodeDataScriptable> nodes) {
    const auto step = std::make_shared<graph::GraphConfig>();
    step->id = id;
    step->graph_data = std::make_shared<graph::GraphDataAsset>(graph::GraphDataAsset{
        .id = id,
        .elements = {nodes.begin() + 1, nodes.end()},
        .start = std::make_shared<NodeDataScriptable>(nodes.front()),
        .end =
            std::make_shared<NodeDataScriptable>(NodeDataScriptable{.id = "end", .node_type = graph::NodeType::End})});
    return step;
}

StepPointer Sequence(const std::string& id, Blocks blocks) {
    return Graph(id, {{.id = "start", .blocks = std::move(blocks), .out_connections = {"end"}}});
}

// Events without parameters or without a "word", such as cues, are passed over.
Scene::Scene(Begin prepare) : PlayedGame(std::move(prepare)) {
    events_ = Bus().CustomEvent.Subscribe([this](const auto& event, auto&) {
        if (const engine::Value* const word = event.params ? event.params->Find("word") : nullptr)
            said += word->As<std::string>() + " ";
    });
}

game_foundation::custom_events::ICustomEventsManager& Scene::Bus() {
    return Get<game_foundation::custom_events::ICustomEventsManager>();
}

// The graph stays in `played_` as long as the scene lives, even if the request is refused.
bool Scene::Play(const StepPointer& step) { return Tutorial().PlayScenarioRequest(played_.emplace_back(step)); }

std::optional<Status> Scene::Do(Blocks blocks) {
    // A "well " left from an earlier call would otherwise count as success.
    said.clear();
    // Success leads through a node that says "well" and failure goes straight to the end, so the
    // last word tells the status.
    const StepPointer step = Graph("do", {{.id = "start",
                                           .blocks = std::move(blocks),
                                           .out_connections_info = {{"well", Status::Success}, {"end", Status::Fail}}},
                                          {.id = "well", .blocks = {Say("well")}, .out_connections = {"end"}}});
    // The id "do" is used again by the next call.
    step->is_repeatable = true;
    // No status if the graph is refused or is still active after five seconds.
    if (!Play(step) || !RunUntil([this] { return !Tutorial().HasActiveScenario(); }, 5)) return std::nullopt;
    return said.ends_with("well ") ? Status::Success : Status::Fail;
}

void Scene::Cue(const engine::Value& cue) {
    Bus().ThrowEvent(CustomEventTriggerType::TutorialStepDetailedInternal, {{"cue", cue}});
}

} // namespace tutorial
