/*
 * Carries out the blocks that steer a graph. Each command takes its block first and then the
 * services it works with. Those that wait are routines and end when their condition is met, the
 * others finish within the call, and the condition block reports success or failure as its result.
 * The two functions at the end register the block types and the commands, and a new block needs an
 * entry in both.
 */
#include "game/tutorial/blocks/flow_blocks.h"

#include "game/game_foundation/logger/project_logger.h"
#include "game/tutorial/graph/launcher.h"
#include "game/tutorial/graph/runner.h"

namespace tutorial::blocks {
namespace {

using engine::Routine;
using game_foundation::custom_events::ICustomEventsManager;
using game_foundation::logger::ProjectLogger;
using graph::RunningNode;

Routine WaitBlockCommand(const WaitBlock& block) { co_await engine::Seconds(block.time); }

Routine WaitFrameBlockCommand(const WaitFrameBlock& block) {
    // The `<=` adds the current frame: a count of 1 waits for two ends of frame, 0 for one.
    for (int frame = 0; frame <= block.frames_count; ++frame) co_await engine::EndOfFrame();
}

Routine WaitEventBlockCommand(const WaitEventBlock& block, graph::ScenarioLauncher& launcher) {
    // The handler refers to this local, so it is declared before the subscription and thus
    // outlives it.
    engine::Completion<> heard;
    const auto events = launcher.EventHeard.Subscribe([&](const auto& event) {
        if (event.event_type == block.target_event && graph::HasArguments(event.params, block.args)) heard.TrySet();
    });
    co_await heard.Task();
}

void SendEventBlockCommand(const SendEventBlock& block, ICustomEventsManager& bus) {
    engine::Dictionary params;
    for (const auto& [key, value] : block.args) {
        // Plain assignment would let the second value replace the first unnoticed.
        if (params.Has(key)) throw engine::ArgumentError("The event has the argument " + key + " twice");
        params[key] = value;
    }
    bus.ThrowEvent(block.target_event, std::move(params));
}

graph::NodeExecuteCompletionStatus ConditionBlockCommand(
    const ConditionBlock& block, game_foundation::expressions::IExpressionsEvaluator& evaluator) {
    using enum graph::NodeExecuteCompletionStatus;
    return evaluator.Evaluate<bool>(block.condition) ? Success : Fail;
}

// Waits until at least `needed` of the incoming nodes have been passed. It looks up the runner's
// list of passed nodes each time instead of counting exits, so exits of unrelated nodes do not
// matter.
Routine WaitForInputs(RunningNode place, std::size_t needed) {
    const auto are_passed = [&] {
        const auto is_passed = [&](const auto& id) {
            return std::ranges::count(place.runner.GetPassedNodes(), id) > 0;
        };
        return std::size_t(std::ranges::count_if(place.node.in_connections, is_passed)) >= needed;
    };
    // Inputs may have been passed before this block began. Waiting for another exit could then
    // last forever.
    if (are_passed()) co_return;
    engine::Completion<> passed;
    const auto exits = place.runner.OnExitNode.Subscribe([&](const auto&) {
        if (are_passed()) passed.TrySet();
    });
    co_await passed.Task();
}

Routine AnyConditionBlockCommand(const AnyConditionBlock&, RunningNode place) { return WaitForInputs(place, 1); }

// A node without incoming connections needs 0 inputs and goes on at once.
Routine AllInputInTriggerBlockCommand(const AllInputInTriggerBlock&, RunningNode place) {
    return WaitForInputs(place, place.node.in_connections.size());
}

void LogMessageBlockCommand(const LogMessageBlock& block) {
    switch (block.log_type) {
        case LogType::Error:
        case LogType::Assert:
            return ProjectLogger::LogError(block.message);
        case LogType::Warning:
            return ProjectLogger::LogWarning(block.message);
        case LogType::Exception:
            // The exception is only wrapped for the log and not thrown, so the graph goes on.
            return ProjectLogger::LogException(std::make_exception_ptr(engine::Error(block.message)));
        default:
            return ProjectLogger::Log(block.message);
    }
}

void ThrowStepCompletedAnalyticsEventBlockCommand(const ThrowStepCompletedAnalyticsEventBlock& block,
                                                  ICustomEventsManager& bus) {
    bus.ThrowEvent(CustomEventTriggerType::TutorialStepCompletedInternal,
                   {{"name", block.tutorial_name}, {"step", block.step_name}});
}

} // namespace

void RegisterFlowBlocks(engine::TypeList& types) {
    types.Add<WaitBlock, WaitFrameBlock, WaitEventBlock, SendEventBlock, ConditionBlock, AnyConditionBlock,
              AllInputInTriggerBlock, LogMessageBlock, ThrowStepCompletedAnalyticsEventBlock>();
}

void AddFlowCommands(graph::GraphCommandsFactory& commands) {
    commands.Add(WaitBlockCommand, WaitFrameBlockCommand, WaitEventBlockCommand, SendEventBlockCommand,
                 ConditionBlockCommand, AnyConditionBlockCommand, AllInputInTriggerBlockCommand, LogMessageBlockCommand,
                 ThrowStepCompletedAnalyticsEventBlockCommand);
}

} // namespace tutorial::blocks
