/*
 * Turns the JSON lists in the resource folder into the bundle manifest and the map from asset to
 * bundle. The packaged manifest and a replacement for it are parsed by the same function, but the
 * replacement must also pass a check against the packaged one. Engine errors on the way to a
 * manifest end in the log, and the caller gets what is left: the packaged manifest, or one without
 * bundles.
 */
#include "library/bundles/delivery/manifest.h"

#include "engine/files/files.h"
#include "library/core/serialize/json.h"

namespace bundles::delivery {

using core::serialize::EngineJsonConverter;

bool IsFileName(std::string_view hash) {
    using namespace std::string_view_literals;
    // One character must differ from a dot, which rules out an empty hash, "." and "..". The `sv`
    // suffix keeps the NUL in the searched set; a plain C string would end before it.
    return hash.find_first_not_of('.') != hash.npos && hash.find_first_of("/\\\0"sv) == hash.npos;
}

const BundleBuildDetails* BundleBuildManifest::GetByGuid(std::string_view guid) const {
    for (auto bundle = bundles.rbegin(); bundle != bundles.rend(); ++bundle)
        if (bundle->bundle_guid == guid) return &*bundle;
    return nullptr;
}

static BundleBuildManifest ReadManifest(const std::string& text, const std::string& path) {
    if (text.empty()) throw engine::FormatError("Can not load manifest text from file '" + path + "'");
    const auto manifest = EngineJsonConverter::TryFromJson<BundleBuildManifest>(text);
    if (!manifest)
        throw engine::FormatError("Can not parse manifest from json at path '" + path + "'\nData(" + text + ")");
    return *manifest;
}

// Throws for a manifest that can't take the place of the packaged one.
static void CheckAgainst(const BundleBuildManifest& packaged, const BundleBuildManifest& other) {
    const auto refuse = [](const BundleBuildDetails& bundle, const std::string& problem) {
        throw engine::FormatError("The bundle " + bundle.bundle_name + " (" + bundle.bundle_guid + ") " + problem);
    };
    for (const BundleBuildDetails& bundle : other.bundles) {
        // Compared by hash, not by GUID: a packaged bundle may be listed only with content that
        // the program already has.
        const bool came_with_program = std::ranges::any_of(packaged.bundles, [&](const BundleBuildDetails& own) {
            return !own.IsExternal() && own.hash == bundle.hash;
        });
        if (!IsFileName(bundle.hash)) refuse(bundle, "has a hash that can't name a file");
        if (!bundle.IsExternal() && !came_with_program) refuse(bundle, "did not come with the program");
    }
    // Here the GUID is enough, so a packaged bundle may have become external. With A packaged
    // under hash 1, a list with A external under hash 2 passes, A packaged under hash 2 fails
    // above, and an empty list fails here.
    for (const BundleBuildDetails& bundle : packaged.bundles)
        if (!bundle.IsExternal() && !other.GetByGuid(bundle.bundle_guid)) refuse(bundle, "is missing");
}

BundleBuildManifest LoadBuildManifest(const std::filesystem::path& bundle_resources, const std::string& other,
                                      core::logging::ILogging* logger) {
    // Call this only inside a handler, where there is a current exception to describe.
    const auto fail = [logger] {
        core::logging::IsException(logger, "BuildManifest", "BundlesFetch")
            .Log("Fail load manifest\n" + engine::Describe(std::current_exception()));
    };
    // Stays empty when reading fails; a replacement that lists any packaged bundle is then
    // refused.
    BundleBuildManifest packaged;
    try {
        const std::filesystem::path path = bundle_resources / "manifest.json";
        packaged = ReadManifest(engine::files::ReadFile(path).value_or(""), path);
    } catch (const engine::Error&) {
        fail();
    }
    if (other.empty()) return packaged;
    try {
        BundleBuildManifest manifest = ReadManifest(other, "<load from external data>");
        CheckAgainst(packaged, manifest);
        return manifest;
    } catch (const engine::Error&) {
        fail();
        return packaged;
    }
}

namespace {

// Two parallel lists: the assets at index i lie in the bundle at index i.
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
    const std::string file = "AssetsToBundlesMap.txt";
    const std::string text = engine::files::ReadFile(bundle_resources / file).value_or("");
    const auto lists = EngineJsonConverter::TryFromJson<AssetsDependenciesMap>(text);
    if (text.empty())
        core::logging::IsInfo(logger, "BundleDependenciesProvider", "Load").Log(file + " not exist");
    else if (!lists)
        core::logging::IsException(logger, "BundleDependenciesProvider", "Load")
            .Log("Cannot convert json to AssetsDependenciesMap");
    AssetsToBundlesMap map;
    // Entries beyond the shorter list are ignored, and an asset named twice goes to the later
    // bundle: bundles [A, B] with assets [[x, y], [y]] put x in A and y in B.
    for (std::size_t i = 0; lists && i < std::min(lists->bundles.size(), lists->assets.size()); ++i)
        for (const std::string& asset : lists->assets[i].names) map[asset] = lists->bundles[i];
    return map;
}

} // namespace bundles::delivery
