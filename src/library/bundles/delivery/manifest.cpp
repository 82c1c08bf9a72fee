#include "library/bundles/delivery/manifest.h"

#include "engine/files/files.h"
#include "library/core/serialize/json.h"

namespace bundles::delivery {

using core::logging::IsError;
using core::serialize::EngineJsonConverter;

bool IsFileName(std::string_view hash) {
    using namespace std::string_view_literals;
    return hash.find_first_not_of('.') != hash.npos && hash.find_first_of("/\\\0"sv) == hash.npos;
}

const BundleBuildDetails* BundleBuildManifest::GetByGuid(std::string_view guid) const {
    for (auto bundle = bundles.rbegin(); bundle != bundles.rend(); ++bundle)
        if (bundle->bundle_guid == guid) return &*bundle;
    return nullptr;
}

// What is wrong with a manifest that should take the place of the packaged one; empty when it can.
static std::string ProblemOf(const BundleBuildManifest& other, const BundleBuildManifest& packaged) {
    const auto is_packaged = [&](const BundleBuildDetails& bundle) {
        return std::ranges::any_of(packaged.bundles, [&](const BundleBuildDetails& own) {
            return !own.IsExternal() && own.hash == bundle.hash;
        });
    };
    for (const BundleBuildDetails& bundle : other.bundles) {
        if (!IsFileName(bundle.hash)) return bundle.ToString() + " has a hash that names no file";
        if (!bundle.IsExternal() && !is_packaged(bundle)) return bundle.ToString() + " did not come with the program";
    }
    for (const BundleBuildDetails& bundle : packaged.bundles)
        if (!other.GetByGuid(bundle.bundle_guid)) return bundle.ToString() + " is missing";
    return {};
}

BundleBuildManifest LoadBuildManifest(const std::filesystem::path& bundle_resources, const std::string& other,
                                      core::logging::ILogging* logger) {
    const auto read = [&](const std::string& text) {
        return EngineJsonConverter::FromJson<BundleBuildManifest>(
            text, {}, [&](const engine::Error& error) { IsError(logger, "BuildManifest").Log(error); });
    };
    BundleBuildManifest packaged = read(engine::files::ReadFile(bundle_resources / "manifest.json").value_or(""));
    if (packaged.bundles.empty()) IsError(logger, "BuildManifest").Log("Fail load manifest");
    if (other.empty()) return packaged;
    BundleBuildManifest replacement = read(other);
    const std::string problem = ProblemOf(replacement, packaged);
    if (problem.empty()) return replacement;
    IsError(logger, "BuildManifest").Log("The external manifest is not used: " + problem);
    return packaged;
}

namespace {

struct AssetsDependenciesMap {
    struct Assets {
        std::vector<std::string> names;
        static void Describe(auto& type) { type.Field("n", &Assets::names); }
    };
    std::vector<std::string> bundles;
    std::vector<Assets> assets;
    static void Describe(auto& type) {
        type.Field("g", &AssetsDependenciesMap::bundles);
        type.Field("a", &AssetsDependenciesMap::assets);
    }
};

} // namespace

AssetsToBundlesMap LoadAssetsToBundlesMap(const std::filesystem::path& bundle_resources,
                                          core::logging::ILogging* logger) {
    const auto text = engine::files::ReadFile(bundle_resources / "AssetsToBundlesMap.txt");
    const auto lists = EngineJsonConverter::TryFromJson<AssetsDependenciesMap>(text.value_or(""));
    if (!lists) IsError(logger, "AssetsToBundlesMap").Log("AssetsToBundlesMap.txt can't be read");
    AssetsToBundlesMap map;
    for (std::size_t i = 0; lists && i < std::min(lists->bundles.size(), lists->assets.size()); ++i)
        for (const std::string& asset : lists->assets[i].names) map[asset] = lists->bundles[i];
    return map;
}

} // namespace bundles::delivery
