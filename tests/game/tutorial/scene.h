// A game in which a test plays graphs of its own.
#pragma once

#include "game/tutorial/blocks/flow_blocks.h"
#include "game/tutorial/steps/step_controller.h"
#include "tests/game/played_game.h"

namespace tutorial {

using graph::CustomEventTriggerType;
using Blocks = std::vector<std::shared_ptr<graph::ScriptableBlock>>;
using StepPointer = std::shared_ptr<graph::GraphConfig>;

// By its kind, with its fields as JSON: Block("WaitBlock", R"("time": 1)").
std::shared_ptr<graph::ScriptableBlock> Block(const std::string& kind, const std::string& fields = "");
// Adds the word to the scene's `said`.
std::shared_ptr<graph::ScriptableBlock> Say(const std::string& word);
// Waits until the scene gives this cue.
std::shared_ptr<graph::ScriptableBlock> WaitForCue(const std::string& cue);

// The first node is the start, and "end" is there by itself.
StepPointer Graph(const std::string& id, std::vector<graph::NodeDataScriptable> nodes);
StepPointer Sequence(const std::string& id, Blocks blocks);

class Scene : public PlayedGame {
public:
    explicit Scene(Begin prepare = {});

    steps::TutorialGraphScenarioController& Tutorial() { return Get<steps::TutorialGraphScenarioController>(); }
    game_foundation::custom_events::ICustomEventsManager& Bus();
    bool Play(const StepPointer& step);
    // Runs the game until the blocks are through, and answers with the status of the last.
    std::optional<graph::NodeExecuteCompletionStatus> Do(Blocks blocks);
    void Cue(const engine::Value& cue);

    // What the blocks have said, with a blank after each word.
    std::string said;

private:
    std::vector<StepPointer> played_;
    engine::Subscription events_;
};

} // namespace tutorial
