/*
 * Runs one attempt to its single end. `OnSend` looks for an answer in the cache, then among the
 * kept bundles, and only then starts a transfer. The transfer and up to two watches run side by
 * side as routines, and the first to finish calls `EndTransfer`, which goes through `End` to
 * `Complete`. `Complete` calls `Cease`, which drops the others. The outcome gathers in `info_` on
 * the way, until `End` moves it out.
 */
#include "library/server/http/sending/engine_request.h"

#include "library/server/http/sending/download.h"
#include "library/server/http/sending/later.h"

namespace server::http {
namespace {

namespace net = engine::net;

// A native time-out counts as a network error too, and only its type tells it apart. Any code but
// 200 is marked as bad, so a 204 is as well.
RequestErrorData GetRequestErrorData(const net::Response& response) {
    const bool is_timeout = response.result == net::Result::Timeout;
    return {.ErrorMessage = response.error,
            .ResponseCode = response.code,
            .IsHttpError = response.result == net::Result::ProtocolError,
            .IsNetworkError = response.result == net::Result::ConnectionError || is_timeout,
            .IsDataReceiveError = response.result == net::Result::DataProcessingError,
            .IsBadResponseCode = response.code != 200,
            .TimeoutType = is_timeout ? TypeTimeout::Native : TypeTimeout::None};
}

class EngineHttpRequest final : public IHttpRequest {
public:
    EngineHttpRequest(HttpRequestParameters parameters, EngineHttpRequestFactory factory)
        : parameters_(std::move(parameters)), factory_(std::move(factory)) {}

    const HttpRequestParameters* RequestData() const override { return &parameters_; }
    float Progress() const override { return web_request_ ? web_request_->Progress() : 0; }

private:
    void OnSend() override;
    void OnStopSend() override;
    void Cease() override;

    bool TryAnswerFromCache();
    void StartTransfer();
    engine::Routine Transfer();
    engine::Routine WatchDuration(float longest);
    engine::Routine WatchProgress(float period);

    void EndTransfer(const RequestErrorData& errors, ResponseData body = {}, Fields headers = {});
    void End(ResponseData body = {}, Fields headers = {});

    const HttpRequestParameters parameters_;
    const EngineHttpRequestFactory factory_;
    HttpResponseInfo info_;
    std::unique_ptr<net::WebRequest> web_request_;
    engine::Routine transfer_, duration_watch_, progress_watch_;
};

void EngineHttpRequest::OnSend() {
    // A request can be sent again after `End` has moved the last outcome out, so each send begins
    // with a blank one.
    info_ = {};
    info_.timeSendRequest = Now();
    if (TryAnswerFromCache()) return;
    // Comes before the network check, so that a kept bundle also answers without a connection.
    if (std::optional<ResponseData> bundle = TakeKeptBundle(parameters_, factory_.assets)) {
        info_.isCache = true;
        return End(std::move(*bundle));
    }
    // A factory without `is_network` counts as connected.
    if (!factory_.is_network || factory_.is_network() || parameters_.IsLocalFile()) return StartTransfer();
    info_.SetError(TypeRequestError::WebError, SubtypeRequestError::NetworkError, "Network disable");
    End();
}

void EngineHttpRequest::OnStopSend() {
    info_.typeCancel = TypeRequestCancel::User;
    info_.timeCompleteNativeResponse = Now();
    End();
}

void EngineHttpRequest::Cease() {
    transfer_ = {};
    duration_watch_ = {};
    progress_watch_ = {};
    web_request_ = nullptr;
}

// True means that the request has already been completed here, so `OnSend` must not go on. On a
// miss, `CacheOnly` completes with `CacheNotExist` and an empty body, while `CacheIfAvailable`
// returns false and leaves the answer to the later steps.
bool EngineHttpRequest::TryAnswerFromCache() {
    const CacheLevel level = parameters_.Cache.level;
    if (!factory_.cache || (level != CacheLevel::CacheOnly && level != CacheLevel::CacheIfAvailable)) return false;
    std::optional<std::string> text = factory_.cache->GetCacheInfo(parameters_);
    if (!text && level != CacheLevel::CacheOnly) return false;
    info_.isCache = text.has_value();
    if (!text) info_.SetError(TypeRequestError::DataError, SubtypeRequestError::CacheNotExist, "");
    End(ResponseData(std::move(text).value_or("")));
    return true;
}

void EngineHttpRequest::StartTransfer() {
    const RequestTimeoutInfo limits = parameters_.TimeoutInfo();
    info_.timeSendNativeRequest = Now();
    info_.filePath = parameters_.FilePath();
    info_.progressTimeout = limits.TimeoutProgress;
    info_.manualTimeout = limits.TimeoutManual;
    info_.nativeTimeout = std::floor(limits.TimeoutNative);

    // The transfer is the first in each frame, so that an answer wins over a time-out.
    web_request_ = std::make_unique<net::WebRequest>(CreateEngineRequest(parameters_));
    (transfer_ = Transfer()).Start();
    if (limits.TimeoutManual > 0) (duration_watch_ = WatchDuration(limits.TimeoutManual)).Start();
    // Files on the device and requests without content are not watched for progress; their byte
    // count is not taken as a sign of life.
    const bool receives_bytes = parameters_.GetContentType() != ContentType::None && !parameters_.IsLocalFile() &&
                                !parameters_.IsArchivedFile();
    // The period must be above zero: `WatchProgress` adds it up, and with zero the silence would
    // never grow.
    if (receives_bytes && limits.PeriodCheckTimeoutProgress > 0)
        (progress_watch_ = WatchProgress(limits.PeriodCheckTimeoutProgress)).Start();
}

engine::Routine EngineHttpRequest::Transfer() {
    net::Response response = co_await *web_request_;
    info_.timeReceiveNativeResponse = Now();
    info_.platformPath = std::move(response.url);
    // Has to run before `GetRequestErrorData`, since it may turn the response into a failure that
    // the error data must show.
    ResponseData body = TakeContent(parameters_, response, factory_.assets);
    EndTransfer(GetRequestErrorData(response), std::move(body), Fields(std::move(response.headers)));
}

engine::Routine EngineHttpRequest::WatchDuration(float longest) {
    co_await engine::RealSeconds(longest);
    // One more frame lets the transfer, which runs first, deliver an answer that came in during
    // the last wait.
    co_await engine::NextFrame();
    EndTransfer({.TimeoutType = TypeTimeout::Manual});
}

// Adds up the periods in which no byte arrived, and starts again from zero when one did. With a
// period of 2 and a limit of 7 the silence grows 2, 4, 6, 8, so the fourth silent check ends the
// attempt. Waiting for the first byte counts as silence too. The limit is asked for anew at each
// check.
engine::Routine EngineHttpRequest::WatchProgress(float period) {
    std::uint64_t received = 0;
    float silence = 0;
    do {
        co_await engine::RealSeconds(period);
        const std::uint64_t before = std::exchange(received, web_request_->ReceivedBytes());
        silence = received == before ? silence + period : 0;
    } while (silence == 0 || silence < parameters_.TimeoutInfo().TimeoutProgress);
    EndTransfer({.TimeoutType = TypeTimeout::Progress});
}

void EngineHttpRequest::EndTransfer(const RequestErrorData& errors, ResponseData body, Fields headers) {
    const bool is_timeout = errors.TimeoutType != TypeTimeout::None;
    auto [type, subtype, message] = errors.GetError();
    info_.SetError(type, subtype, std::move(message));
    info_.typeTimeout = errors.TimeoutType;
    info_.responseCode = is_timeout ? -1 : errors.ResponseCode;
    // Must be read before `End`, because `Cease` destroys the web request on the way to
    // completion.
    info_.receivedBytes = web_request_->ReceivedBytes();
    info_.timeCompleteNativeResponse = info_.timeReceiveResponse = Now();
    End(is_timeout ? ResponseData() : std::move(body), std::move(headers));
}

void EngineHttpRequest::End(ResponseData body, Fields headers) {
    info_.typeRequest = parameters_.Type;
    info_.url = parameters_.Data.Url;
    HttpResponse response{std::move(info_), {std::move(body), std::move(headers), parameters_.Type}};
    if (factory_.response_factory)
        response = factory_.response_factory(std::move(response.Info), std::move(response.Data));
    // Only `CacheIfAvailable` writes to the cache. `isCache` keeps an answer that came from there,
    // or from a kept bundle, from being stored again.
    if (factory_.cache && parameters_.Cache.level == CacheLevel::CacheIfAvailable && !response.Info.isCache)
        factory_.cache->Set(parameters_.GetDataHash(), response);
    // Stays the last step: `Complete` gives up the reference that keeps a sent request alive, so
    // the object may be gone when it returns.
    Complete(std::make_shared<const HttpResponse>(std::move(response)));
}

} // namespace

// The request gets its own copy of the factory, which may therefore go first. `assets` is a plain
// pointer, though, and must outlive the requests.
std::shared_ptr<IHttpRequest> EngineHttpRequestFactory::Create(HttpRequestParameters parameters) const {
    return std::make_shared<EngineHttpRequest>(std::move(parameters), *this);
}

} // namespace server::http
