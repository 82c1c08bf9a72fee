// Steps of the game's start.
#pragma once

#include "game/game_foundation/commands/commands.h"
#include "game/packs/api/configs.h"
#include "game/packs/api/loading.h"

namespace packs::commands {

// How an operation has ended, on one bundle or on a pack. The error is empty after a success.
struct BundleOperationResultModel {
    bool success = false;
    std::string error;
};
using BundlePackOperationResultModel = BundleOperationResultModel;
// What is to be done with which pack.
struct OperationPackModel {
    loading::BundleOperationType type = loading::BundleOperationType::Load;
    configs::BundleReferencesPackModel pack;
};

class LoadBundleOperationCommand final : public game_foundation::commands::Command {
public:
    LoadBundleOperationCommand(loading::IBundlesLoadingFacade& facade, loading::BundleParameters parameters)
        : facade_(facade), parameters_(std::move(parameters)) {}

    // Fails when the operation does.
    void Execute() override;
    // None before the end of the operation.
    const std::optional<BundlePackOperationResultModel>& Result() const { return result_; }
    // "LoadBundleOperationCommand_Load_Silent_start_Internal_Count(3)"
    std::string ToString() const;

private:
    engine::Routine Run();

    loading::IBundlesLoadingFacade& facade_;
    const loading::BundleParameters parameters_;
    std::optional<BundlePackOperationResultModel> result_;
    engine::Routine routine_;
};

// Keeps an inactive copy of each template in the pool, so that the first screens need not wait. When a template can't
// be loaded, the command goes on with the others and fails in the end.
class LoadPrecacheResourcesCommand : public game_foundation::commands::Command {
public:
    void Execute() override;

protected:
    enum class Delivery { Packaged, Downloaded };
    LoadPrecacheResourcesCommand(std::vector<configs::BundleResourceModel> resources, Delivery delivery)
        : resources_(std::move(resources)), delivery_(delivery) {}

private:
    engine::Routine Run();

    const std::vector<configs::BundleResourceModel> resources_;
    const Delivery delivery_;
    engine::Routine routine_;
};
// Only the templates in bundles that are packaged with the game.
struct LoadPrecacheInternalResourcesCommand final : LoadPrecacheResourcesCommand {
    explicit LoadPrecacheInternalResourcesCommand(std::vector<configs::BundleResourceModel> resources)
        : LoadPrecacheResourcesCommand(std::move(resources), Delivery::Packaged) {}
};
// Only the templates in bundles that are downloaded.
struct LoadPrecacheExternalResourcesCommand final : LoadPrecacheResourcesCommand {
    explicit LoadPrecacheExternalResourcesCommand(std::vector<configs::BundleResourceModel> resources)
        : LoadPrecacheResourcesCommand(std::move(resources), Delivery::Downloaded) {}
};

} // namespace packs::commands
