// Blocks that shape the course of a graph: they wait, branch, join, and talk to the bus.
#pragma once

#include "engine/base/room.h"
#include "game/game_foundation/custom_events/custom_events.h"
#include "game/tutorial/graph/commands.h"

namespace tutorial::blocks {

using game_foundation::custom_events::CustomEventTriggerType;

NAMED_ENUM(LogType, std::int32_t, Error, Assert, Warning, Log, Exception)

// Waits for seconds of game time. Even with 0 it completes in a later frame.
struct WaitBlock final : graph::ScriptableBlock {
    float time = 0;
    static void Describe(auto& type) { type.Field("time", &WaitBlock::time); }
};

// Waits for the end of this frame and of `frames_count` more; not at all for a negative count.
struct WaitFrameBlock final : graph::ScriptableBlock {
    int frames_count = 1;
    static void Describe(auto& type) { type.Field("frames_count", &WaitFrameBlock::frames_count); }
};

// Waits for the next event of that type that has all the arguments.
struct WaitEventBlock final : graph::ScriptableBlock {
    CustomEventTriggerType target_event = CustomEventTriggerType::Undefined;
    std::vector<graph::BlockParam> args;
    static void Describe(auto& type) {
        type.Field("target_event", &WaitEventBlock::target_event);
        type.Field("args", &WaitEventBlock::args);
    }
};

struct SendEventBlock final : graph::ScriptableBlock {
    CustomEventTriggerType target_event = CustomEventTriggerType::Undefined;
    std::vector<graph::BlockParam> args;
    static void Describe(auto& type) {
        type.Field("target_event", &SendEventBlock::target_event);
        type.Field("args", &SendEventBlock::args);
    }
};

// Fails when the condition does not hold, or is empty. As the last block of a node it makes a branch.
struct ConditionBlock final : graph::ScriptableBlock {
    graph::ExpressionsModel condition;
    static void Describe(auto& type) { type.Field("condition", &ConditionBlock::condition); }
};

// Waits until one of the nodes that lead into this one has been passed.
struct AnyConditionBlock final : graph::ScriptableBlock {
    // A node hears only the first completion of a block, so this changes nothing.
    bool once = true;
    static void Describe(auto& type) { type.Field("once", &AnyConditionBlock::once); }
};

// Waits until all nodes that lead into this one have been passed.
struct AllInputInTriggerBlock final : graph::ScriptableBlock {};

struct LogMessageBlock final : graph::ScriptableBlock {
    std::string message;
    LogType log_type = LogType::Log;
    static void Describe(auto& type) {
        type.Field("message", &LogMessageBlock::message);
        type.Field("log_type", &LogMessageBlock::log_type);
    }
};

struct ThrowStepCompletedAnalyticsEventBlock final : graph::ScriptableBlock {
    std::string tutorial_name;
    std::string step_name;
    static void Describe(auto& type) {
        type.Field("tutorial_name", &ThrowStepCompletedAnalyticsEventBlock::tutorial_name);
        type.Field("step_name", &ThrowStepCompletedAnalyticsEventBlock::step_name);
    }
};

void RegisterFlowBlocks(engine::TypeList& types);
void AddFlowCommands(graph::GraphCommandsFactory& commands);

} // namespace tutorial::blocks
