// How a request behaves when an attempt fails, and who hears of its answers.
#pragma once

#include "library/core/tasks/handlers.h"
#include "library/server/http/messages/request_models.h"
#include "library/server/http/messages/response.h"

namespace server::http {

// For options that take a number of repeats. Any other number below zero means the same.
constexpr int unlimited = -1;

struct RequestBehaviourParameters {
    using Decision = std::function<void(bool repeat)>;
    using Condition = std::function<bool(const HttpResponse&)>;
    // Decides once, now or later. The response is only valid during the call.
    using AsyncCondition = std::function<void(const HttpResponse&, Decision)>;

    // The time-out for all attempts, waits and pauses together, in seconds. 0 is none.
    int GlobalTimeoutInSeconds = 0;
    // Whether to wait for the network, or for the server, before every attempt.
    bool WaitRestoreNetworkConnect = false, WaitRestoreServerConnect = false;

    // How often each kind of error is repeated in one send: n repeats are n + 1 attempts. A time-out is a web error
    // unless it has a number of its own.
    std::optional<int> RepeatWhileWebError, RepeatWhileTimeout, RepeatWhileServerError, RepeatWhileAnyError;
    // Repeats after server errors, except those whose code is excluded. A range includes both of its ends.
    std::optional<int> RepeatWhileServerResponseCode;
    std::vector<int> ExcludeResponseCodes;
    std::vector<std::pair<int, int>> ExcludeResponseCodesRanges;
    // The seconds before the first, second ... repeat, of which the last stays. Empty for the usual ones.
    std::vector<int> DelayBetweenFailRequest;

    // They get the response of every attempt.
    core::tasks::Handlers<HttpResponse> ResponseHandlers;
    // Gets the final response, also when the request was stopped.
    std::shared_ptr<core::tasks::IHandler<HttpResponse>> ResponseCompleteHandler;

    // Asked after every attempt that is not repeated for its error. The last one that was set counts.
    void SetRepeatCondition(Condition condition);
    void SetRepeatCondition(AsyncCondition condition) { condition_ = std::move(condition); }

    void CallCompleteHandler(const HttpResponse& response) const;
    // Whether the code may be repeated, which an excluded one may not.
    bool CheckServerResponseCode(int code) const;
    core::tasks::DelayIterator Delays() const;

private:
    friend class OpenQuestion;
    AsyncCondition condition_;
};

// A repeat condition that has not decided yet. A second decision, or one that comes after `Close`, finds nobody.
class OpenQuestion {
public:
    // Without a condition, or with one that throws, there is no repeat.
    void Ask(const RequestBehaviourParameters& asked, const HttpResponse& response,
             RequestBehaviourParameters::Decision decide);
    void Close() { decide_ = nullptr; }

private:
    std::shared_ptr<RequestBehaviourParameters::Decision> decide_;
};

// Counts the repeats for one kind of error.
class RepeatControl {
public:
    RepeatControl(const char* type, std::optional<int> maximum) : type_(type), maximum_(maximum) {}

    const char* Type() const { return type_; }
    // Whether such repeats were asked for at all.
    bool IsSet() const { return maximum_.has_value(); }
    bool IsUnlimited() const { return maximum_ && *maximum_ < 0; }
    bool IsRepeat() const { return IsUnlimited() || count_ < maximum_; }
    void IncrementAttempt() { ++count_; }

private:
    const char* type_;
    std::optional<int> maximum_;
    int count_ = 0;
};

// All that it takes to make a request.
struct RequestParameters {
    RequestBehaviourParameters BehaviourParameters;
    CachePolicy Cache;
    std::shared_ptr<IHttpRequestModel> RequestModel;
    // Set only for downloads.
    std::optional<HttpContentModel> ContentModel;
};

} // namespace server::http
