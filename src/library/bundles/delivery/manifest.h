// Which bundles there are, and which asset lies in which of them, as the build has written it down.
#pragma once

#include <filesystem>
#include <unordered_map>

#include "library/bundles/references/bundle_library.h"
#include "library/core/logging/logging.h"

namespace bundles::delivery {

using references::BundleBuildDetails;

// Whether a hash is safe as the name of a file. Hashes may come from a server.
bool IsFileName(std::string_view hash);

class BundleBuildManifest {
public:
    // Null for an unknown GUID. Of two bundles with the same GUID the later one counts.
    const BundleBuildDetails* GetByGuid(std::string_view guid) const;

    std::vector<BundleBuildDetails> bundles;
    static void Describe(auto& type) { type.Field("bundles", &BundleBuildManifest::bundles); }
};

// The manifest that came with the program, or the text of another in its place: but only one with which all that came
// with the program can still be loaded. Without bundles when there is none.
BundleBuildManifest LoadBuildManifest(const std::filesystem::path& bundle_resources, const std::string& other,
                                      core::logging::ILogging* logger);

// The GUID of the bundle that holds an asset, by the GUID of the asset.
using AssetsToBundlesMap = std::unordered_map<std::string, std::string>;
AssetsToBundlesMap LoadAssetsToBundlesMap(const std::filesystem::path& bundle_resources,
                                          core::logging::ILogging* logger);

} // namespace bundles::delivery
