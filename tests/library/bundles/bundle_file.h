#pragma once

#include <zip.h>

#include "engine/data/json.h"

namespace bundles {

// A bundle with one text, "text of NAME", whose GUID is "asset of NAME".
inline std::string MakeBundleFile(const std::string& name) {
    const std::string index = engine::WriteJson(engine::Dictionary{
        {"format", 1},
        {"guid", name},
        {"name", name},
        {"assets",
         engine::List{engine::Dictionary{{"id", "asset of " + name}, {"path", "text"}, {"type", "assets.Text"}}}}});
    const std::string text = "text of " + name;
    zip_source_t* const buffer = zip_source_buffer_create(nullptr, 0, 0, nullptr);
    zip_source_keep(buffer);
    zip_t* const archive = zip_open_from_source(buffer, ZIP_TRUNCATE, nullptr);
    for (const auto& [file, bytes] : {std::pair("bundle.json", &index), {"text", &text}}) {
        const auto entry = zip_file_add(archive, file, zip_source_buffer(archive, bytes->data(), bytes->size(), 0), 0);
        zip_set_file_compression(archive, zip_uint64_t(entry), ZIP_CM_STORE, 0);
        // Without the time of the build, the same text always gives the same bytes and the same hash.
        zip_file_set_mtime(archive, zip_uint64_t(entry), 0, 0);
    }
    zip_close(archive);
    zip_stat_t about;
    zip_source_open(buffer);
    zip_source_stat(buffer, &about);
    std::string bundle(about.size, '\0');
    zip_source_read(buffer, bundle.data(), bundle.size());
    zip_source_close(buffer);
    zip_source_free(buffer);
    return bundle;
}

} // namespace bundles
