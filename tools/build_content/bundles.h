// Writes the files that the program loads: bundles, the list of them, and the map from assets to bundles.
#pragma once

#include <set>

#include "tools/build_content/files.h"

namespace build_content {

struct StoredAsset {
    std::string guid, path, type;
    std::string bytes;
    std::vector<std::string> parts; // guids of assets that belong to this one
};

enum class Delivery { Packaged, Internal = 1, External = 2 };

struct Bundle {
    std::string name, guid;
    Delivery delivery = Delivery::Internal;
    std::vector<StoredAsset> assets;
    std::set<std::string> dependencies; // names of all other bundles that must be open as well, the packaged one aside
};

// Writes the bundles and deletes old ones from the folder. The same bundles give the same bytes.
void WriteBundles(std::vector<Bundle> bundles, const fs::path& folder);

} // namespace build_content
