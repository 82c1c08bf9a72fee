// Runs a graph. A node runs its blocks one after another and exits with the status of the last; then the nodes that its
// connections name for that status start. Nothing here waits by itself: blocks that complete at once run in one call.
#pragma once

#include <set>

#include "game/game_foundation/commands/commands.h"
#include "game/tutorial/graph/commands.h"

namespace tutorial::graph {

// What runs in any graph at this moment, for tools that look on. Nothing is decided by it.
struct RunRegistries {
    static inline std::set<StringId> nodes, blocks;
};

class NodeExecuter;

// Always held by a shared pointer.
class GraphRunner : public std::enable_shared_from_this<GraphRunner> {
public:
    GraphRunner(const GraphCommandsFactory& commands, std::shared_ptr<const GraphDataAsset> data,
                ExecuteStrategies strategy)
        : commands_(commands), data_(std::move(data)), strategy_(strategy) {}

    // Raised when the end node is reached, before the other nodes are stopped.
    engine::Event<> OnEnd;
    engine::Event<const NodeDataScriptable&> OnEnterNode;
    // Raised after each block of the node.
    engine::Event<const NodeDataScriptable&> OnUpdateNode;
    // Raised after the nodes that follow the node have started.
    engine::Event<const NodeDataScriptable&> OnExitNode;

    // Starts these nodes, or without any the start node.
    void Process(const std::vector<const NodeDataScriptable*>& nodes = {});
    // A node that runs already is not started a second time.
    void RunNode(const NodeDataScriptable* node);
    // Stops all nodes, and forgets which were passed.
    void Reset();

    // Blocks may ask for the strategy; the run itself is the same with each.
    ExecuteStrategies ExecuteStrategy() const { return strategy_; }
    bool IsRunning() const { return !current_executers_.empty(); }
    // The ids of the nodes that have exited, in the order in which they first did.
    const std::vector<StringId>& GetPassedNodes() const { return passed_nodes_; }

private:
    friend class NodeExecuter;
    void HandleExit(const NodeDataScriptable& node, NodeExecuteCompletionStatus status);

    const GraphCommandsFactory& commands_;
    const std::shared_ptr<const GraphDataAsset> data_;
    const ExecuteStrategies strategy_;
    std::map<StringId, std::shared_ptr<NodeExecuter>> current_executers_;
    std::vector<StringId> passed_nodes_;
};

// One run of a graph, which completes at its end node.
class RunGraphCommand final : public game_foundation::commands::Command {
public:
    explicit RunGraphCommand(std::shared_ptr<GraphRunner> runner) : runner_(std::move(runner)) {}

    void Execute() override;
    void Stop() override;

private:
    const std::shared_ptr<GraphRunner> runner_;
    engine::Subscription end_;
};

class RunGraphCommandFactory {
public:
    explicit RunGraphCommandFactory(GraphCommandsFactory& commands) : commands_(commands) {}

    std::shared_ptr<RunGraphCommand> Create(std::shared_ptr<const GraphDataAsset> graph);

private:
    GraphCommandsFactory& commands_;
    // Nodes may go on when their command is gone: those that start after the end, and those of a scene that was
    // completed on request.
    std::vector<std::shared_ptr<GraphRunner>> runners_;
};

} // namespace tutorial::graph
