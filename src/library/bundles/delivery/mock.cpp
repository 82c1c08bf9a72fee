/*
 * Stands in for the server and the download by waiting on the real clock. Each hash gets a
 * placeholder address, which the download ignores; it raises its simulated failures, then writes a
 * zip with nothing but an index and hands it to the cache.
 */
#include "library/bundles/delivery/mock.h"

#include <zip.h>

#include "engine/data/json.h"

namespace bundles::delivery {

static constexpr float answer_seconds = 3;

engine::Task<IServer::Answer> MockServer::GetBundlesList(std::vector<std::string> hashes) {
    co_await engine::RealSeconds(answer_seconds);
    Answer answer;
    // There has to be an address, but nobody ever goes there.
    for (std::string& hash : hashes) answer.data.bundles.push_back({{"Bundles fetch completed"}, std::move(hash)});
    co_return answer;
}

static bool WriteEmptyBundle(const std::filesystem::path& file, const std::string& guid) {
    const std::string index = engine::WriteJson(
        engine::Dictionary{{"format", 1}, {"guid", guid}, {"name", "AssetBundle"}, {"assets", engine::List()}});
    zip_t* const archive = file.empty() ? nullptr : zip_open(file.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
    if (!archive) return false;
    // The buffer is not copied and is read only by `zip_close`, so `index` must outlive that call.
    const auto entry =
        zip_file_add(archive, "bundle.json", zip_source_buffer(archive, index.data(), index.size(), 0), 0);
    zip_set_file_compression(archive, zip_uint64_t(entry), ZIP_CM_STORE, 0);
    if (zip_close(archive) == 0) return true;
    // A failed close leaves the archive open, and discarding it frees it.
    zip_discard(archive);
    return false;
}

engine::Routine MockBundleDownload::Run(std::vector<std::string>, Outcome& outcome) {
    // With 2, failures are raised after 3 and 6 seconds and the file is written after 9. With -1
    // the loop goes on until the routine is stopped.
    const int failures = parameters_.simulation_fail_bundle_request;
    co_await engine::RealSeconds(answer_seconds);
    for (int number = 1; failures == -1 || number <= failures; ++number) {
        OnErrorTryingAttempt.RaiseToEach(failures == -1
                                             ? "SimulationFailBundleRequestInfinity"
                                             : "SimulationFailBundleRequestAttempt(" + std::to_string(number) + ")");
        co_await engine::RealSeconds(answer_seconds);
    }
    if (!WriteEmptyBundle(cache_.MakeDownloadPath(bundle_.hash), bundle_.bundle_guid) ||
        !cache_.TakeDownload(bundle_.hash))
        outcome.Fail("there is no place for the bundle " + bundle_.bundle_name);
}

} // namespace bundles::delivery
