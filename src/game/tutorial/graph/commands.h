// What a block does is its command: a function of the block and of services, listed in the open.
//
//     static void SendEventBlockCommand(const SendEventBlock& block, ICustomEventsManager& bus) { ... }
//     static Routine WaitBlockCommand(const WaitBlock& block) { co_await Seconds(block.time); }
//     commands.Add(SendEventBlockCommand, WaitBlockCommand);
//
// A command that waits is a routine, which ends where it waits when its graph is stopped. One that asks for the
// `RunningNode` is told where it runs. A command succeeds unless it answers Fail or throws; what it throws is logged.
#pragma once

#include <typeindex>

#include "engine/base/event.h"
#include "game/app/api/with_services.h"
#include "game/tutorial/graph/graph_data.h"

namespace tutorial::graph {

class GraphRunner;

struct RunningNode {
    GraphRunner& runner;
    const NodeDataScriptable& node;
};

// The block does not fit the screen as it is now: an error line in the log, and the status Fail.
struct BlockError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// One execution of one block.
class GraphCommand {
public:
    using Work = std::function<engine::Routine(RunningNode, NodeExecuteCompletionStatus&)>;
    explicit GraphCommand(Work work) : work_(std::move(work)) {}

    // Raised once, perhaps inside `Execute`, and never after `Stop`.
    engine::Event<NodeExecuteCompletionStatus> Completed;
    void Execute(RunningNode place);
    void Stop() { routine_ = {}; }

private:
    engine::Routine Run(RunningNode place);

    Work work_;
    engine::Routine routine_;
};

class GraphCommandsFactory {
public:
    explicit GraphCommandsFactory(engine::Container& services) : services_(services) {}

    // Throws `ArgumentError` when a kind of block has a command already.
    void Add(auto*... commands) { (AddCommand(commands), ...); }
    // Makes a new command. Throws `KeyError` for a kind of block that has none.
    std::shared_ptr<GraphCommand> CreateCommand(const ScriptableBlock& block) const;

private:
    using Status = NodeExecuteCompletionStatus;
    using Perform = std::function<engine::Routine(const ScriptableBlock&, RunningNode, Status&)>;

    template <class Asked>
    Asked Argument(RunningNode place) const {
        if constexpr (std::is_same_v<Asked, RunningNode>)
            return place;
        else
            return app::ServiceFor<Asked>(services_);
    }
    template <class Result, class Block, class... Asked>
    void AddCommand(Result (*command)(const Block&, Asked...)) {
        Register(typeid(Block),
                 [&, command](const ScriptableBlock& any, [[maybe_unused]] RunningNode place,
                              [[maybe_unused]] Status& status) -> engine::Routine {
                     const auto& block = static_cast<const Block&>(any);
                     if constexpr (std::is_same_v<Result, engine::Routine>) {
                         return command(block, Argument<Asked>(place)...);
                     } else if constexpr (std::is_same_v<Result, Status>) {
                         status = command(block, Argument<Asked>(place)...);
                         return {};
                     } else {
                         command(block, Argument<Asked>(place)...);
                         return {};
                     }
                 });
    }
    void Register(const std::type_info& kind, Perform perform);

    engine::Container& services_;
    std::map<std::type_index, Perform> commands_;
};

} // namespace tutorial::graph
