/*
 * Turns bundle operations and the filling of the pool into commands for the game's start. The
 * functions at the end only make a command; nothing runs until `Execute`, which starts a routine
 * and leaves the result to `OnCompleted` or `OnFailed`. Both precache commands share one class and
 * may be given the same list, since each takes its own kind of delivery from it.
 */
#include "game/bundles/api/commands.h"

#include "engine/scene/world.h"
#include "library/ui_framework/pool/pool_manager.h"

namespace bundles::commands {
namespace {

using configs::BundleResourceModel;
using references::SceneObjectReference;

// Holds the facade by reference, so the facade must outlive the command.
class LoadBundles final : public game_foundation::commands::Command {
public:
    LoadBundles(loading::IBundlesLoadingFacade& facade, loading::BundleParameters parameters)
        : facade_(facade), parameters_(std::move(parameters)) {}
    void Execute() override {
        routine_ = Run();
        routine_.Start();
    }

private:
    engine::Routine Run() {
        const std::string error = co_await facade_.RunOperationBundles(parameters_);
        // An empty text means success, so an operation without any bundles completes too.
        error.empty() ? OnCompleted() : OnFailed();
    }

    loading::IBundlesLoadingFacade& facade_;
    const loading::BundleParameters parameters_;
    engine::Routine routine_;
};

enum class Delivery { Packaged, Downloaded };

class Precache final : public game_foundation::commands::Command {
public:
    Precache(std::vector<BundleResourceModel> resources, Delivery delivery)
        : resources_(std::move(resources)), delivery_(delivery) {}
    void Execute() override {
        routine_ = Run();
        routine_.Start();
    }

private:
    engine::Routine Run() {
        std::set<std::string> done;
        bool is_complete = true;
        for (const auto& [resource, bundle] : resources_) {
            const auto* const details = GetBundleDetails(bundle);
            // An entry with no known bundle or no GUID can't be told to be packaged or downloaded.
            // It passes the filter below and makes the command fail, whichever of the two it is.
            const bool is_known = details && !resource.Guid().empty();
            if (is_known && details->IsExternal() != (delivery_ == Delivery::Downloaded)) continue;
            // Comes after the filter, so that an entry left to the other command doesn't use up
            // its GUID. With packaged A, downloaded B and A again, the packaged command loads A
            // once and waits for one frame.
            if (!done.insert(resource.Guid()).second) continue;
            const auto pattern = is_known ? co_await LoadRequired(resource) : nullptr;
            if (pattern)
                ui_framework::pool::PoolManager::Current().Preinstantiate(*pattern->Root(), 1, {}, resource.Guid());
            else
                is_complete = false;
            // So that the loading screen goes on moving.
            co_await engine::EndOfFrame();
        }
        is_complete ? OnCompleted() : OnFailed();
    }

    const std::vector<BundleResourceModel> resources_;
    const Delivery delivery_;
    engine::Routine routine_;
};

} // namespace

CommandPointer LoadBundleOperationCommand(loading::IBundlesLoadingFacade& facade,
                                          loading::BundleParameters parameters) {
    return std::make_shared<LoadBundles>(facade, std::move(parameters));
}
CommandPointer LoadPrecacheInternalResourcesCommand(std::vector<BundleResourceModel> resources) {
    return std::make_shared<Precache>(std::move(resources), Delivery::Packaged);
}
CommandPointer LoadPrecacheExternalResourcesCommand(std::vector<BundleResourceModel> resources) {
    return std::make_shared<Precache>(std::move(resources), Delivery::Downloaded);
}

} // namespace bundles::commands
