// Steps of the game's start.
#pragma once

#include "game/bundles/api/configs.h"
#include "game/bundles/api/loading.h"
#include "game/game_foundation/api/commands.h"

namespace bundles::commands {

using CommandPointer = std::shared_ptr<game_foundation::commands::ICommand>;

// Fails when the operation does.
CommandPointer LoadBundleOperationCommand(loading::IBundlesLoadingFacade& facade, loading::BundleParameters parameters);

// Keep a sleeping copy of each template in the pool, so that the first screens need not wait: of those in packaged
// bundles, and of those in downloaded ones. They fail, after all others are done, when one can't be had.
CommandPointer LoadPrecacheInternalResourcesCommand(std::vector<configs::BundleResourceModel> resources);
CommandPointer LoadPrecacheExternalResourcesCommand(std::vector<configs::BundleResourceModel> resources);

} // namespace bundles::commands
