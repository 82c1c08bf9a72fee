/*
 * Fetches a bundle from a list of addresses, with repeats, and moves it into the cache once it has
 * proved to be the right file. Run picks the address and the time for each try and counts
 * failures; Fetch makes one try, checks the file on another thread and takes it into the cache.
 * Fetch reports through `end`, where an empty error means success. The count in timeouts_ lasts
 * across tries and chooses the time-out steps.
 */
#include "library/bundles/delivery/download.h"

#include <zlib.h>

#include "engine/files/files.h"
#include "library/core/io/hash_utils.h"
#include "library/core/runtime/timers.h"

namespace bundles::delivery {

using core::runtime::TimeInfo;
using engine::net::Result;

// The size is compared first. cmp_equal makes a negative file_size unequal to any length, and a
// length that equals an int loses nothing in the cast to uInt.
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
    // `hash` may be just the beginning of the SHA-256 digest, in lower case.
    const auto bytes = engine::files::ReadFile(file);
    return bytes && IsWhole(std::string_view(*bytes), bundle) &&
           HexDigest(Digest::Sha256, *bytes, Letters::Lower).starts_with(bundle.hash);
}

engine::Routine BundleDownload::Fetch(std::string address, float longest_seconds, Try& end) {
    if (!server_.IsNetwork()) {
        end = {"Network disable", Result::ConnectionError};
        co_return;
    }
    const std::filesystem::path file = cache_.MakeDownloadPath(bundle_.hash);
    if (file.empty()) {
        end = {"there is no place for the bundle " + bundle_.bundle_name, Result::DataProcessingError};
        co_return;
    }
    // Each limit can only shorten the try. With 30 seconds left, a manual step of 20 and a native
    // step of 15, the request gets 15; a native step of 0 sets no limit.
    longest_seconds = std::min(longest_seconds, StepOf(settings_.bundle_manual_timeout, timeouts_));
    if (const float native = StepOf(settings_.bundle_native_timeout, timeouts_); native > 0)
        longest_seconds = std::min(longest_seconds, native);
    // Progress reads from this member. A negative file_size becomes 0, as it would otherwise turn
    // into a huge limit when made unsigned.
    request_ = std::make_unique<engine::net::WebRequest>(
        engine::net::Request{.url = std::move(address),
                             .save_to = file,
                             .longest_seconds = longest_seconds,
                             .longest_silence_in_seconds = StepOf(settings_.bundle_progress_timeout, timeouts_),
                             .largest_answer = std::uint64_t(std::max(bundle_.file_size, 0))});
    const engine::net::Response response = co_await *request_;
    end = {response.error, response.result};
    timeouts_ += end.result == Result::Timeout;
    if (end.result != Result::Success) co_return;
    const bool is_genuine = co_await engine::OnThread([file, bundle = bundle_] { return IsGenuine(file, bundle); });
    if (!is_genuine || !cache_.TakeDownload(bundle_.hash))
        end = {"what came is not the bundle " + bundle_.bundle_name, Result::DataProcessingError};
}

engine::Routine BundleDownload::Run(std::vector<std::string> addresses, Outcome& outcome) {
    if (addresses.empty()) co_return outcome.Fail("the server has no address of the bundle " + bundle_.bundle_name);
    // This counts the repeats after the first try: 2 allows three tries, since the loop gives up
    // below 0.
    int repeats = options_.count_attempt > 0 ? options_.count_attempt : settings_.bundle_repeat_count;
    // Enough tries for every address.
    if (addresses.size() > 1) repeats = std::max(repeats, int(addresses.size()));
    const bool is_endless = options_.load_background;
    const float end = is_endless ? std::numeric_limits<float>::infinity()
                                 : TimeInfo::RealtimeStartupInSeconds() +
                                       float(options_.timeout > 0 ? options_.timeout : settings_.bundle_global_timeout);
    for (int number = 0;; ++number) {
        if (is_endless) co_await engine::Until([this] { return server_.IsNetwork(); });
        Try last;
        // The address changes with each try: with two of them, tries 0, 1 and 2 go to the first,
        // the second and the first again. Fetch is offered at least one second, even when the end
        // is near.
        co_await Fetch(addresses[std::size_t(number) % addresses.size()],
                       std::max(end - TimeInfo::RealtimeStartupInSeconds(), 1.f), last);
        if (last.error.empty()) co_return;
        OnErrorTryingAttempt.RaiseToEach(last.error);
        // A download that may wait for a connection forever must still give up on a server that sends a wrong file.
        if (!is_endless || last.result == Result::DataProcessingError) --repeats;
        if (repeats < 0 || TimeInfo::RealtimeStartupInSeconds() >= end) co_return outcome.Fail(last.error);
        co_await engine::RealSeconds(StepOf(settings_.bundle_delay_between_fail_request, number));
    }
}

} // namespace bundles::delivery
