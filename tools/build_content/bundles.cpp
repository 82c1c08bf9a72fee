/*
 * Packs each bundle into an uncompressed zip and writes it under a name taken from the hash of its
 * own bytes. PackBundle describes the assets in bundle.json and hands everything to Zip, while
 * WriteBundles gathers the entries for the manifest, the asset map and the external addresses, and
 * writes these after the last bundle. Old bundles go at the very end, when the names of all new
 * ones are known. Since names come from the bytes, order and time stamps inside an archive have to
 * be reproducible.
 */
#include "tools/build_content/bundles.h"

#include <zip.h>
#include <zlib.h>

#include "engine/data/json.h"

namespace build_content {

using engine::Dictionary;
using engine::List;
using engine::Value;

namespace {

// Nothing is compressed: what is large is packed already, in forms that unpack faster.
std::string Zip(const std::vector<std::pair<std::string_view, std::string_view>>& files) {
    const auto check = [](bool is_good) {
        if (!is_good) throw std::runtime_error("can't write a bundle");
    };
    zip_source_t* const buffer = zip_source_buffer_create(nullptr, 0, 0, nullptr);
    // zip_close gives up the archive's reference to the buffer. Without this second one the buffer
    // would be gone before its bytes are read back below.
    zip_source_keep(buffer);
    zip_t* const archive = zip_open_from_source(buffer, ZIP_TRUNCATE, nullptr);
    check(archive);
    for (const auto& [name, bytes] : files) {
        // The final 0 leaves the bytes with the caller, and libzip reads them only in zip_close,
        // so the views in `files` must stay valid until then.
        zip_source_t* const source = zip_source_buffer(archive, bytes.data(), bytes.size(), 0);
        const zip_int64_t index = zip_file_add(archive, std::string(name).c_str(), source, ZIP_FL_ENC_UTF_8);
        check(index >= 0);
        check(zip_set_file_compression(archive, zip_uint64_t(index), ZIP_CM_STORE, 0) == 0);
        // A DOS date has the month from bit 5 and the day below it, and year 0 is 1980: 1 << 5 | 1
        // = 33. A fixed date keeps the time of the build out of the hash.
        constexpr int first_of_1980 = 1 << 5 | 1;
        check(zip_file_set_dostime(archive, zip_uint64_t(index), 0, first_of_1980, 0) == 0);
    }
    check(zip_close(archive) == 0);

    zip_stat_t about;
    check(zip_source_open(buffer) == 0 && zip_source_stat(buffer, &about) == 0);
    std::string all(about.size, '\0');
    check(zip_source_read(buffer, all.data(), all.size()) == zip_int64_t(all.size()));
    zip_source_close(buffer);
    zip_source_free(buffer);
    return all;
}

std::string PackBundle(const Bundle& bundle) {
    List assets;
    // bundle.json takes the first place now and gets its text below, once all assets are listed.
    // `index` must outlive the call of Zip, since `files` only views it.
    std::vector<std::pair<std::string_view, std::string_view>> files{{"bundle.json", ""}};
    for (const StoredAsset& asset : bundle.assets) {
        Dictionary entry{{"id", asset.guid}, {"path", asset.path}, {"type", asset.type}};
        if (!asset.parts.empty()) entry["subs"] = List(asset.parts.begin(), asset.parts.end());
        assets.push_back(std::move(entry));
        files.emplace_back(asset.path, asset.bytes);
    }
    const std::string index = engine::WriteJson(
        Dictionary{{"format", 1}, {"guid", bundle.guid}, {"name", bundle.name}, {"assets", std::move(assets)}});
    files[0].second = index;
    return Zip(files);
}

} // namespace

void WriteBundles(std::vector<Bundle> bundles, const fs::path& folder) {
    const fs::path packaged = folder / "BundleResources", external = folder / "external";
    std::map<std::string, std::string> guids;
    for (const Bundle& bundle : bundles) guids[bundle.name] = bundle.guid;

    std::set<fs::path> written;
    List manifest, map_bundles, map_assets, addresses;
    for (Bundle& bundle : bundles) {
        // The hash must not depend on the order in which assets were stored.
        std::ranges::sort(bundle.assets, {}, &StoredAsset::path);
        const std::string bytes = PackBundle(bundle);
        // FileSize is a signed 32-bit number, so the size is checked before the casts below.
        if (bytes.size() > INT32_MAX) throw Refusal("the bundle " + bundle.name + " is larger than 2 GiB");
        const std::string hash = Sha256(bytes).substr(0, 32);
        const bool is_external = bundle.delivery == Delivery::External;
        const fs::path file = (is_external ? external : packaged / "bundles") / hash;
        WriteFile(file, bytes);
        written.insert(file);
        // The address is a path below the folder from which bundles are served.
        if (is_external) addresses.push_back(Dictionary{{"remote_paths", List{hash}}, {"hash", hash}});

        List dependencies, contents;
        for (const auto& name : bundle.dependencies) dependencies.push_back(guids.at(name));
        for (const StoredAsset& asset : bundle.assets) contents.push_back(asset.guid);
        const auto crc = std::uint32_t(crc32(0, reinterpret_cast<const Bytef*>(bytes.data()), uInt(bytes.size())));
        manifest.push_back(Dictionary{{"BundleGuid", bundle.guid},
                                      {"BundleName", bundle.name},
                                      {"Crc", crc},
                                      {"Hash", hash},
                                      {"Dependencies", std::move(dependencies)},
                                      {"FileSize", std::int32_t(bytes.size())},
                                      {"DownloadType", is_external ? 2 : 1}});
        // Both lists grow together: entry i of "a" holds the assets of bundle i in "g".
        map_bundles.push_back(bundle.guid);
        map_assets.push_back(Dictionary{{"n", std::move(contents)}});
    }
    WriteFile(external / "bundles.json", engine::WriteJson(Dictionary{{"missing", List()}, {"bundles", addresses}}));
    WriteFile(packaged / "AssetsToBundlesMap.txt",
              engine::WriteJson(Dictionary{{"g", map_bundles}, {"a", map_assets}}));
    WriteFile(packaged / "manifest.json", engine::WriteJson(Dictionary{{"bundles", manifest}}));

    // bundles.json lies in the external folder but is not in `written`, which is why .json files
    // are kept.
    for (const auto& place : {packaged / "bundles", external})
        if (fs::exists(place))
            for (const auto& old : fs::directory_iterator(place))
                if (!written.contains(old.path()) && old.path().extension() != ".json") fs::remove(old.path());
}

} // namespace build_content
