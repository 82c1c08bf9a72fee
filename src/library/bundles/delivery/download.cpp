#include "library/bundles/delivery/download.h"

#include <zlib.h>

#include "engine/files/files.h"
#include "library/core/app/timers.h"
#include "library/core/io/hash_utils.h"

namespace bundles::delivery {

using core::app::TimeInfo;
using engine::net::Result;

static bool IsWhole(std::string_view bytes, const BundleBuildDetails& bundle) {
    return std::cmp_equal(bytes.size(), bundle.file_size) &&
           crc32(0, reinterpret_cast<const Bytef*>(bytes.data()), uInt(bytes.size())) == bundle.crc;
}

bool IsWhole(const std::filesystem::path& file, const BundleBuildDetails& bundle) {
    const auto bytes = engine::files::ReadFile(file);
    return bytes && IsWhole(std::string_view(*bytes), bundle);
}

// A download must also be what the build has made, not just something that was sent without a fault.
static bool IsGenuine(const std::filesystem::path& file, const BundleBuildDetails& bundle) {
    using namespace core::io;
    const auto bytes = engine::files::ReadFile(file);
    return bytes && IsWhole(std::string_view(*bytes), bundle) &&
           HexDigest(Digest::Sha256, *bytes, Letters::Lower).starts_with(bundle.hash);
}

engine::Routine BundleDownload::Run(BundleBuildDetails bundle, std::vector<std::string> addresses,
                                    references::BundleOptions options, Outcome& outcome) {
    if (addresses.empty()) co_return outcome.Fail("the server has no address of " + bundle.ToString());
    const std::filesystem::path file = cache_.MakeDownloadPath(bundle.hash);
    if (file.empty()) co_return outcome.Fail("there is no place for " + bundle.ToString());

    const int wanted_repeats = options.count_attempt > 0 ? options.count_attempt : settings_.bundle_repeat_count;
    // Every address gets its turn.
    const int most_repeats = addresses.size() > 1 ? std::max(wanted_repeats, int(addresses.size())) : wanted_repeats;
    const float end = TimeInfo::RealtimeStartupInSeconds() +
                      float(options.timeout > 0 ? options.timeout : settings_.bundle_global_timeout);
    int timeouts = 0, damaged_files = 0;
    for (int repeat = 0;; ++repeat) {
        if (options.load_background) co_await engine::Until([this] { return server_.IsNetwork(); });
        const float time_left = options.load_background ? std::numeric_limits<float>::infinity()
                                                        : end - TimeInfo::RealtimeStartupInSeconds();
        request_ = std::make_unique<engine::net::WebRequest>(engine::net::Request{
            .url = addresses[std::size_t(repeat) % addresses.size()],
            .save_to = file,
            .longest_seconds = std::min(std::max(time_left, 1.f), StepOf(settings_.bundle_manual_timeout, timeouts)),
            .longest_silence_in_seconds = StepOf(settings_.bundle_progress_timeout, timeouts),
            .largest_answer = std::uint64_t(std::max(bundle.file_size, 0))});
        const engine::net::Response response = co_await *request_;
        std::string error = response.error;
        if (response.result == Result::Success) {
            const bool is_genuine = co_await engine::OnThread([file, bundle] { return IsGenuine(file, bundle); });
            if (is_genuine && cache_.TakeDownload(bundle.hash)) co_return;
            error = "the file is not " + bundle.ToString();
        }
        timeouts += response.result == Result::Timeout;
        damaged_files += response.result == Result::Success || response.result == Result::DataProcessingError;

        OnErrorTryingAttempt.RaiseToEach(error);
        // Who waits for a connection without end does not fetch a wrong file without end.
        const bool is_over = options.load_background
                                 ? damaged_files > most_repeats
                                 : repeat >= most_repeats || TimeInfo::RealtimeStartupInSeconds() >= end;
        if (is_over) co_return outcome.Fail(error);
        co_await engine::RealSeconds(StepOf(settings_.bundle_delay_between_fail_request, repeat));
    }
}

} // namespace bundles::delivery
