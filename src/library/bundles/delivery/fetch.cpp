/*
 * Gets the download addresses of bundles from the server and keeps them in storage for later runs.
 * Three operations build on each other: the foreground fetch waits a limited time for the
 * background one, which first waits for the internal one, where the cache is cleaned. FetchAll
 * then asks for all external bundles and replaces the kept addresses, while RunFetch for a single
 * bundle asks just for that one and merges the answer. Both go through Request, which repeats, and
 * Ask, which splits the hashes into parts.
 */
#include "library/bundles/delivery/fetch.h"

#include "engine/scene/world.h"
#include "library/core/runtime/texts.h"
#include "library/core/runtime/timers.h"

namespace bundles::delivery {

using core::runtime::TimeInfo;
using core::serialize::EngineJsonConverter;

// ---- the addresses that are kept for the next run

BundleExternalManifest::BundleExternalManifest(core::io::IDataStorage& storage)
    : data_(
          storage, "ExternalBundleInfo", "{}",
          [](const std::string& json) { return EngineJsonConverter::FromJson<FetchResult>(json); },
          [](const FetchResult& data) { return EngineJsonConverter::ToJson(data); }) {}

// The result points into the kept data and is good only until that data is replaced. AddressesOf
// therefore hands out a copy of the paths.
const BundleDescription* BundleExternalManifest::GetBundleInfoByHash(const std::string& hash) {
    // Of two entries with the same hash the later one counts.
    const auto bundles = std::views::reverse(data_.Value().bundles);
    const auto found = std::ranges::find(bundles, hash, &BundleDescription::hash);
    return hash.empty() || found == bundles.end() ? nullptr : &*found;
}

// Merges by hash: A and B with a new B give A and the new B. Addresses of bundles that the answer
// doesn't mention stay, unlike in FetchAll, which replaces the whole list.
void BundleExternalManifest::AddData(const FetchResult& data) {
    FetchResult all = data_.Value();
    for (const BundleDescription& bundle : data.bundles) {
        std::erase_if(all.bundles, [&](const BundleDescription& old) { return old.hash == bundle.hash; });
        all.bundles.push_back(bundle);
    }
    SetData(std::move(all));
}

// ---- fetching

BundleFetchController::BundleFetchController(const BundleBuildManifest& manifest, AssetBundleCacheManager& cache,
                                             IServer& server, const RequestSettings& settings,
                                             core::io::IDataStorage& storage,
                                             std::shared_ptr<core::logging::ILogging> logger)
    : manifest_(manifest),
      cache_(cache),
      server_(server),
      settings_(settings),
      logger_(std::move(logger)),
      external_manifest_(storage) {
    const auto make = [this](const char* name, engine::Routine (BundleFetchController::*work)(Outcome&)) {
        return std::make_shared<RoutineOperation>(name,
                                                  [this, work](Outcome& outcome) { return (this->*work)(outcome); });
    };
    internal_ = make("InternalFetch", &BundleFetchController::UpdateCache);
    background_ = make("FetchInBackground", &BundleFetchController::FetchAll);
    foreground_ = make("Fetch", &BundleFetchController::WaitForFetch);
}

void BundleFetchController::Log(const std::string& text) const {
    core::logging::IsInfo(logger_.get(), this, "BundlesFetch").Log(text);
}

// An operation that runs or has succeeded is not started again.
static OperationPointer StartUnlessDone(const std::shared_ptr<RoutineOperation>& operation) {
    if (operation->IsFailed()) operation->Dispose();
    operation->Start();
    return operation;
}

OperationPointer BundleFetchController::RunInternalFetch() { return StartUnlessDone(internal_); }

engine::Routine BundleFetchController::UpdateCache(Outcome& outcome) {
    Log("RunInternalFetch");
    // This test must come before the cleaning. If the manifest had no bundles yet, the set of
    // hashes would be empty, and the cache would delete every bundle folder.
    if (!IsInternalFetched()) {
        Log("InternalFetchFail");
        co_return outcome.Fail("Fail load manifest");
    }
    Log("InternalFetchCompleted");
    std::set<std::string> hashes;
    for (const BundleBuildDetails& bundle : manifest_.bundles) hashes.insert(bundle.hash);
    co_await cache_.UpdateCache(std::move(hashes));
    Log("UpdateCacheCompleted");
}

static std::int64_t CurrentFrame() {
    const auto* const world = engine::scene::World::Current();
    return world ? world->FrameCount() : 0;
}

// Request notes the frame in which it asks. If that was frame 10, a failed fetch is returned as it
// is up to frame 11 and started anew from frame 12.
OperationPointer BundleFetchController::RunFetchInBackground() {
    // Many bundles may ask in the frame of one failure. All get that failure instead of a new request each.
    if (!background_->IsFailed() || last_frame_run_fetch_ + 1 < CurrentFrame()) return StartUnlessDone(background_);
    core::logging::IsTrace(logger_.get(), this, "BundlesFetch").Log("Request is failed in near frame. Skip.");
    return background_;
}

OperationPointer BundleFetchController::RunFetch() { return StartUnlessDone(foreground_); }

// The time-out ends only this operation. The background fetch goes on, and the next foreground
// fetch waits for that same one if it still runs.
engine::Routine BundleFetchController::WaitForFetch(Outcome& outcome) {
    const OperationPointer fetch = RunFetchInBackground();
    const float end = TimeInfo::RealtimeStartupInSeconds() + float(settings_.fetch_global_timeout);
    co_await engine::Until([&] { return !fetch->IsProcess() || TimeInfo::RealtimeStartupInSeconds() >= end; });
    if (fetch->IsProcess())
        outcome.Fail("fetch timeout");
    else if (!fetch->IsSuccess())
        outcome.Fail(fetch->GetReason());
}

// What makes an answer useless; empty when it is good.
static std::string ValidateFetchResponse(const FetchResult& answer) {
    // An answer that has some bundles and reports others as missing is accepted here; RunFetch for
    // one bundle tests `missing` itself.
    const std::string fetch_result = engine::NameOf(typeid(answer));
    if (answer.bundles.empty())
        return answer.missing.empty() ? fetch_result + ".bundles is empty"
                                      : "Missing bundles on the server. See the fetch response for details";
    for (std::size_t i = 0; i < answer.bundles.size(); ++i)
        if (answer.bundles[i].remote_paths.empty())
            return fetch_result + ".bundles[" + std::to_string(i) + "].remote_paths is empty";
    return {};
}

engine::Routine BundleFetchController::FetchAll(Outcome& outcome) {
    Log("RunFetch");
    const OperationPointer internal = RunInternalFetch();
    co_await core::tasks::WaitTask(*internal);
    if (!internal->IsSuccess()) {
        Log("FetchFailed " + core::runtime::ToText(internal->GetReason()));
        co_return outcome.Fail(internal->GetReason());
    }
    std::vector<std::string> hashes;
    for (const BundleBuildDetails& bundle : manifest_.bundles)
        if (bundle.IsExternal()) hashes.push_back(bundle.hash);
    if (hashes.empty()) co_return Log("FetchCompleted");
    Log("RunRemoteFetch");
    IServer::Answer answer;
    // Endless patience returns only with an answer free of errors, so what is left to test is its
    // content.
    co_await Request(std::move(hashes), Patience::Endless, answer);
    const std::string problem = ValidateFetchResponse(answer.data);
    if (!problem.empty()) {
        Log("FetchFailed " + problem);
        co_return outcome.Fail(problem);
    }
    // Stored only after the test, so a useless answer leaves the addresses of an earlier one in
    // place.
    external_manifest_.SetData(std::move(answer.data));
    Log("FetchCompleted");
}

std::vector<std::string> BundleFetchController::AddressesOf(const BundleBuildDetails& bundle) {
    const BundleDescription* const description = external_manifest_.GetBundleInfoByHash(bundle.hash);
    return description ? description->remote_paths : std::vector<std::string>();
}

engine::Routine BundleFetchController::RunFetch(const BundleBuildDetails& bundle, Outcome& outcome) {
    IServer::Answer answer;
    co_await Request({bundle.hash}, Patience::Limited, answer);
    if (!answer.error.empty()) co_return outcome.Fail(answer.error);
    // An answer without usable addresses is no failure here and changes nothing; the kept
    // addresses, if there are any, stay.
    if (answer.data.missing.empty() && ValidateFetchResponse(answer.data).empty())
        external_manifest_.AddData(answer.data);
}

engine::Routine BundleFetchController::Ask(std::vector<std::string> hashes, std::optional<float> end,
                                           IServer::Answer& all) {
    // Request passes the same object for each repeat, so what an earlier one has left must go.
    all = {};
    std::vector<engine::Task<IServer::Answer>> parts;
    // 250 hashes with a limit of 100 make parts of 100, 100 and 50. A limit below 1 must be
    // replaced, because with 0 the loop would never get to the end.
    const int limit = settings_.fetch_limit_hashes < 1 ? 100 : settings_.fetch_limit_hashes;
    for (auto first = hashes.begin(); first != hashes.end();) {
        const auto last = first + std::min(hashes.end() - first, std::ptrdiff_t(limit));
        parts.push_back(server_.GetBundlesList({first, last}));
        first = last;
    }
    for (const auto& asked : parts) {
        // `end` is a point in time shared by all parts, so the waits for many parts can't add up.
        if (end) co_await engine::Until([&] { return asked.IsDone() || TimeInfo::RealtimeStartupInSeconds() >= *end; });
        if (end && !asked.IsDone()) {
            all.error = "fetch timeout";
            co_return;
        }
        const IServer::Answer part = co_await asked;
        if (all.error.empty()) all.error = part.error;
        std::ranges::copy(part.data.bundles, std::back_inserter(all.data.bundles));
        std::ranges::copy(part.data.missing, std::back_inserter(all.data.missing));
    }
}

engine::Routine BundleFetchController::Request(std::vector<std::string> hashes, Patience patience,
                                               IServer::Answer& answer) {
    // Fixed before the loop, so all repeats and the pauses between them share one global time-out.
    const float end = TimeInfo::RealtimeStartupInSeconds() + float(settings_.fetch_global_timeout);
    for (int repeat = 0;; ++repeat) {
        if (patience == Patience::Endless)
            co_await engine::Until([this] { return server_.IsNetwork() && server_.IsConnected(); });
        last_frame_run_fetch_ = CurrentFrame();
        co_await Ask(hashes, patience == Patience::Limited ? std::optional(end) : std::nullopt, answer);
        if (answer.error.empty()) co_return;
        // With endless patience an error is only announced. Otherwise a fetch_repeat_count of 2
        // allows three requests, numbered 0 to 2, and on giving up the error of the last one stays
        // in `answer` for the caller.
        if (patience == Patience::Endless)
            OnErrorTryingAttempt.RaiseToEach(answer.error);
        else if (repeat >= settings_.fetch_repeat_count || TimeInfo::RealtimeStartupInSeconds() >= end)
            co_return;
        co_await engine::RealSeconds(StepOf(settings_.fetch_delay_between_fail_request, repeat));
    }
}

} // namespace bundles::delivery
