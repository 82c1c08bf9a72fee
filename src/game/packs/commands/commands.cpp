/*
 * Runs a bundle operation, or fills the pool with templates, as a command that ends through
 * OnCompleted or OnFailed. Execute keeps the coroutine that Run returns in routine_ and starts it
 * there, so the outcome is reported from inside Run and may come frames later.
 */
#include "game/packs/api/commands.h"

#include "engine/scene/world.h"
#include "library/ui_framework/pool/pool_manager.h"

namespace packs::commands {

// --- packs ---

void LoadBundleOperationCommand::Execute() {
    routine_ = Run();
    routine_.Start();
}

engine::Routine LoadBundleOperationCommand::Run() {
    const std::string error = co_await facade_.RunOperationBundles(parameters_);
    // Set before the event is raised, so that a handler can read it. An empty error text means
    // success.
    result_ = {error.empty(), error};
    result_->success ? OnCompleted() : OnFailed();
}

std::string LoadBundleOperationCommand::ToString() const {
    const loading::BundleParameters& about = parameters_;
    return "LoadBundleOperationCommand_" + engine::ToText(about.op_type) + "_" + engine::ToText(about.queue_type) +
           "_" + about.pack_name + "_" + engine::ToText(about.type_bundles) + "_Count(" +
           std::to_string(about.bundle_references.size()) + ")";
}

// --- templates ---

void LoadPrecacheResourcesCommand::Execute() {
    routine_ = Run();
    routine_.Start();
}

engine::Routine LoadPrecacheResourcesCommand::Run() {
    std::set<std::string> done;
    bool is_complete = true;
    for (const auto& [resource, bundle] : resources_) {
        const auto* const details = GetBundleDetails(bundle);
        const bool is_known = details && !resource.Guid().empty();
        // Skips what the other delivery loads, without counting it as a failure. A resource with
        // no bundle details or an empty guid isn't skipped here: it gets no pattern, and the
        // command fails once the rest are done.
        if (is_known && details->IsExternal() != (delivery_ == Delivery::Downloaded)) continue;
        if (!done.insert(resource.Guid()).second) continue;
        const auto pattern = is_known ? co_await LoadRequired(resource) : nullptr;
        if (pattern)
            ui_framework::pool::PoolManager::Current().Preinstantiate(*pattern->Root(), 1, {}, resource.Guid());
        else
            is_complete = false;
        // One template a frame, so that the loading screen keeps moving.
        co_await engine::EndOfFrame();
    }
    is_complete ? OnCompleted() : OnFailed();
}

} // namespace packs::commands
