/*
 * Walks a graph by calls that nest. `RunNode` makes an executer for a node, the executer takes the
 * blocks in turn, and `HandleExit` calls `RunNode` for the nodes that follow. An end node raises
 * `OnEnd` and resets the run. Since a command may complete inside its own `Execute`, and listeners
 * may stop the run or let go of it, objects hold themselves by shared pointers while they work.
 */
#include "game/tutorial/graph/runner.h"

#include "game/game_foundation/logger/project_logger.h"

namespace tutorial::graph {

// Runs the blocks of one node, once. A block that fails does not stop the node.
class NodeExecuter : public std::enable_shared_from_this<NodeExecuter> {
public:
    NodeExecuter(GraphRunner& runner, const NodeDataScriptable& node) : runner_(runner), node_(node) {}

    // The status to start with, so a node without blocks exits with Success.
    void Execute() { MoveNext(NodeExecuteCompletionStatus::Success); }
    void Stop() {
        // The flag halts a `MoveNext` that is still to come further up the stack, as when a
        // listener of `OnUpdateNode` resets the run.
        is_stopped_ = true;
        completion_ = {};
        if (command_) command_->Stop();
    }

private:
    void MoveNext(NodeExecuteCompletionStatus last_status) {
        if (is_stopped_) return;
        // Only the last block counts: Fail and then Success exits with Success.
        if (next_block_ == node_.blocks.size()) return runner_.HandleExit(node_, last_status);

        // The index moves on before the command runs, because a command that completes at once
        // comes back here from within `Execute`.
        const ScriptableBlock& block = *node_.blocks[next_block_++];
        RunRegistries::blocks.insert(block.id);
        try {
            command_ = runner_.commands_.CreateCommand(block);
        } catch (const engine::KeyError& error) {
            game_foundation::logger::ProjectLogger::LogError(error.what());
            return HandleCompleted(block, NodeExecuteCompletionStatus::Fail);
        }
        // `HandleCompleted` clears `command_`, perhaps during `Execute`; this copy keeps the
        // command alive until that returns.
        const auto command = command_;
        completion_ = command->Completed.Subscribe([this, &block](auto status) { HandleCompleted(block, status); });
        command->Execute({runner_, node_});
    }

    void HandleCompleted(const ScriptableBlock& block, NodeExecuteCompletionStatus status) {
        // A listener, or `HandleExit`, may drop the last other pointer to the executer or the
        // runner.
        const auto self = shared_from_this();
        const auto runner = runner_.shared_from_this();
        RunRegistries::blocks.erase(block.id);
        completion_ = {};
        command_ = nullptr;
        runner->OnUpdateNode.Raise(node_);
        MoveNext(status);
    }

    GraphRunner& runner_;
    const NodeDataScriptable& node_;
    std::size_t next_block_ = 0;
    std::shared_ptr<GraphCommand> command_;
    engine::Subscription completion_;
    bool is_stopped_ = false;
};

void GraphRunner::Process(const std::vector<const NodeDataScriptable*>& nodes) {
    const auto self = shared_from_this();
    if (nodes.empty() && data_->start) RunNode(data_->start.get());
    for (const NodeDataScriptable* const node : nodes)
        if (node) RunNode(node);
}

void GraphRunner::RunNode(const NodeDataScriptable* node) {
    using game_foundation::logger::ProjectLogger;
    if (!node) return ProjectLogger::LogError("Graph [" + data_->id.ToString() + "] error with node == null.");
    if (node->node_type == NodeType::None)
        return ProjectLogger::LogError("Graph [" + data_->id.ToString() + "] has no type for the node " +
                                       node->id.ToString());

    const auto self = shared_from_this();
    RunRegistries::nodes.insert(node->id);
    if (node->node_type == NodeType::End) {
        // Listeners still see the passed nodes here; `Reset` clears them next.
        OnEnd.Raise();
        return Reset();
    }
    const auto executer = std::make_shared<NodeExecuter>(*this, *node);
    // Entered in the map before it runs, so that `HandleExit` finds it there even if all blocks
    // complete at once.
    if (!current_executers_.emplace(node->id, executer).second) return;
    OnEnterNode.Raise(*node);
    executer->Execute();
}

void GraphRunner::HandleExit(const NodeDataScriptable& node, NodeExecuteCompletionStatus status) {
    // Erased before the next nodes start, so a connection that leads back can run this node again.
    current_executers_.erase(node.id);
    if (std::ranges::count(passed_nodes_, node.id) == 0) passed_nodes_.push_back(node.id);
    RunRegistries::nodes.erase(node.id);

    for (const NodeDataConnectionInfo& connection : node.out_connections_info)
        if (connection.type == status) RunNode(data_->GetNode(connection.link_id));
    // The plain links count only when there are no typed ones. A node whose single typed
    // connection is for Success starts nothing when it exits with Fail.
    if (node.out_connections_info.empty())
        for (const StringId& id : node.out_connections) RunNode(data_->GetNode(id));
    OnExitNode.Raise(node);
}

void GraphRunner::Reset() {
    passed_nodes_.clear();
    // The map is emptied first, so nothing that a `Stop` sets off can change it under the loop.
    for (const auto& [id, executer] : std::exchange(current_executers_, {})) executer->Stop();
}

void RunGraphCommand::Execute() {
    // Subscribed first, as the whole graph may run to its end inside `Process`.
    end_ = runner_->OnEnd.Subscribe([this] { OnCompleted(); });
    runner_->Process();
}

void RunGraphCommand::Stop() {
    end_ = {};
    runner_->Reset();
}

std::shared_ptr<RunGraphCommand> RunGraphCommandFactory::Create(std::shared_ptr<const GraphDataAsset> graph) {
    // A count of 1 means that only this list holds the runner. One that still runs stays until a
    // later call finds it idle.
    std::erase_if(runners_, [](const auto& runner) { return runner.use_count() == 1 && !runner->IsRunning(); });
    runners_.push_back(std::make_shared<GraphRunner>(commands_, std::move(graph), ExecuteStrategies::Normal));
    return std::make_shared<RunGraphCommand>(runners_.back());
}

} // namespace tutorial::graph
