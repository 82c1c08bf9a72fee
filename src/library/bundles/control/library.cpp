#include "library/bundles/control/library.h"

#include "library/core/logging/outputs.h"

namespace bundles::control {

static constexpr const char* module = "BundleResources";

Library::Library(LibraryParameters parameters)
    : assets(parameters.assets),
      server(parameters.server),
      requests(std::move(parameters.requests)),
      logger(core::logging::CreateProxyLogger(module, true, parameters.filter, std::move(parameters.logger))),
      bundle_resources(assets.PackagedFiles() / module),
      manifest(delivery::LoadBuildManifest(bundle_resources, parameters.manifest, logger.get())),
      assets_to_bundles(delivery::LoadAssetsToBundlesMap(bundle_resources, logger.get())),
      cache(logger),
      storage(true, module, logger),
      fetch(manifest, cache, server, requests, storage, logger) {
    server.Connect(requests);
}

} // namespace bundles::control
