/*
 * Builds what all bundle controls share: the logger, the build manifest, the map from assets to
 * bundles, the cache, the storage and the fetch controller. With mock parameters it takes the mock
 * server, a cache folder and storage of their own, and mock downloads instead. The manifest is
 * read once, on construction, and stays constant.
 */
#include "library/bundles/control/library.h"

#include "library/core/io/common_io.h"
#include "library/core/io/system_io.h"
#include "library/core/logging/outputs.h"

namespace bundles::control {

static constexpr const char* module = "BundleResources";
// The folder of the mock mode, so that the real library never finds its addresses and bundles.
static constexpr const char* mock_module = "MockBundleResources";

static delivery::BundleBuildManifest LoadManifest(const Library& library, const std::string& other) {
    auto manifest = delivery::LoadBuildManifest(library.bundle_resources, other, library.logger.get());
    if (library.mock)
        for (auto& bundle : manifest.bundles)
            bundle.download_type = std::int32_t(references::DownloadFilterType::External);
    return manifest;
}

static std::filesystem::path CacheFolder(const Library& library) {
    if (!library.mock) return delivery::AssetBundleCacheManager::RuntimeCachePath();
    const auto folder = core::io::ApplicationRoot::CreatePath(std::filesystem::path(mock_module) / "bundles_cache");
    // Every run downloads anew, or else there would be nothing to watch in the second one.
    core::io::CommonIO::DeleteDirectory(folder, core::io::CommonIO::Contents::DeleteToo);
    return folder;
}

// Members are initialised in the order of their declaration, and later ones read earlier ones
// through a library that is only half built: `LoadManifest` needs `mock`, `bundle_resources` and
// `logger`, `CacheFolder` needs `mock`, and `fetch` takes `manifest`, `cache` and `storage`.
// Moving a declaration in the header can therefore make one of them read a member that does not
// exist yet.
Library::Library(LibraryParameters parameters)
    : mock(parameters.mock),
      assets(parameters.assets),
      server(mock ? mock_server : parameters.server),
      requests(std::move(parameters.requests)),
      logger(core::logging::CreateProxyLogger(module, true, parameters.filter, std::move(parameters.logger))),
      bundle_resources(assets.PackagedFiles() / module),
      manifest(LoadManifest(*this, parameters.manifest)),
      assets_to_bundles(delivery::LoadAssetsToBundlesMap(bundle_resources, logger.get())),
      cache(logger, CacheFolder(*this)),
      storage(true, mock ? mock_module : module, logger),
      fetch(manifest, cache, server, requests, storage, logger) {
    server.Connect(requests);
}

std::shared_ptr<delivery::IBundleDownload> Library::CreateDownload(const delivery::BundleBuildDetails& bundle,
                                                                   const references::BundleOptions& options) {
    if (mock) return std::make_shared<delivery::MockBundleDownload>(cache, bundle, *mock);
    return std::make_shared<delivery::BundleDownload>(cache, server, requests, bundle, options);
}

} // namespace bundles::control
