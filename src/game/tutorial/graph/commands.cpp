/*
 * Finds the command for a block by its dynamic type and runs it as a routine, turning its outcome
 * into one status for the listeners.
 */
#include "game/tutorial/graph/commands.h"

#include "game/game_foundation/logger/project_logger.h"

namespace tutorial::graph {

// Drops the namespaces: "blocks::WaitBlock" gives "WaitBlockCommand". Without a colon, rfind gives
// npos, and adding 1 wraps to 0, which keeps the whole name.
static std::string CommandName(const std::type_info& kind) {
    const std::string name = engine::NameOf(kind);
    return name.substr(name.rfind(':') + 1) + "Command";
}

void GraphCommand::Execute(RunningNode place) {
    // Stored before it starts, so that a Stop from within the work finds the routine to end.
    routine_ = Run(place);
    routine_.Start();
}

// The work may stop its own graph, and so end this command: after it, only the routine's own variables are there.
engine::Routine GraphCommand::Run(RunningNode place) {
    // Listeners and work are copied to locals while the command surely exists; after the wait, its
    // members may be gone.
    const auto listeners = Completed.PresentAudience();
    const Work work = work_;
    auto status = NodeExecuteCompletionStatus::Success;
    try {
        co_await work(place, status);
    } catch (const BlockError& error) {
        game_foundation::logger::ProjectLogger::LogError(error.what());
        status = NodeExecuteCompletionStatus::Fail;
    } catch (...) {
        engine::LogCurrentException("graph.GraphCommand");
        status = NodeExecuteCompletionStatus::Fail;
    }
    listeners.Raise(status);
}

void GraphCommandsFactory::Register(const std::type_info& kind, Perform perform) {
    if (!commands_.emplace(kind, std::move(perform)).second)
        throw engine::ArgumentError("There are two commands named " + CommandName(kind));
}

std::shared_ptr<GraphCommand> GraphCommandsFactory::CreateCommand(const ScriptableBlock& block) const {
    const auto command = commands_.find(typeid(block));
    if (command == commands_.end())
        throw engine::KeyError("Can't find command with type: " + CommandName(typeid(block)));
    // Holds references only: the factory and the block must outlive the command. Later additions
    // to the map don't move its entries.
    return std::make_shared<GraphCommand>([&perform = command->second, &block](RunningNode place, Status& status) {
        return perform(block, place, status);
    });
}

} // namespace tutorial::graph
