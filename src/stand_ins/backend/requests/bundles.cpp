// The bundles that do not come with the game: where they are, and their files.
#include "engine/files/files.h"
#include "stand_ins/backend/requests/requests.h"

namespace stand_ins::backend {

// Used both in the addresses handed out and for the path handler, so the two agree.
constexpr std::string_view bundle_downloads = "bundles/";

// Only a hash names a file, so that no request reads anything else.
static bool Has(const std::filesystem::path& folder, const std::string& hash) {
    const bool is_hash = !hash.empty() && hash.size() <= 64 && hash.find_first_not_of("0123456789abcdef") == hash.npos;
    return is_hash && !folder.empty() && std::filesystem::is_regular_file(folder / hash);
}

void AddBundles(Backend& backend, const std::filesystem::path& folder) {
    // The handlers keep their own copy of the folder, because they run long after this function
    // has returned.
    backend.Add("in.get_bundles_list", Session::NotNeeded, [folder](const Call& call, State&) {
        const Value asked = call.Get("bundle_hashes");
        List bundles, missing;
        for (const Value& hash : asked.IsList() ? asked.As<List>() : List()) {
            // An entry that is no string or no valid hash is reported back as missing, just like
            // one without a file.
            if (!hash.IsText() || !Has(folder, hash.As<std::string>())) {
                missing.push_back(hash);
                continue;
            }
            const std::string address = call.origin + "/" + std::string(bundle_downloads) + hash.As<std::string>();
            bundles.push_back(Dictionary{{"remote_paths", List{address}}, {"hash", hash}});
        }
        return Dictionary{{"missing", missing}, {"bundles", bundles}};
    });
    backend.AddPath(std::string(bundle_downloads), [folder](const Call& call, State&) {
        const std::string hash = call.path.substr(bundle_downloads.size());
        // Checked again, since a download can be requested without asking for the list first.
        const auto file = Has(folder, hash) ? engine::files::ReadFile(folder / hash) : std::nullopt;
        return file ? net::Reply::Of(200, *file) : net::Reply::Of(404);
    });
}

} // namespace stand_ins::backend
