/*
 * Keeps a time that runs on from what the backend or a time server told. `Init` asks both, and the
 * first accepted answer stops the time server's part, calls those who wait and drops their
 * subscriptions. The backend's time goes before the time server's, even when it comes later. Until
 * a time is known, failure of both raises `FailInitialized` and sends a new backend request.
 */
#include "library/server/client/time/time_service.h"

#include "library/server/client/manager.h"
#include "library/server/client/time/time_request.h"

namespace server {

using namespace core::logging;
using core::runtime::TimeInfo;
using engine::DateTime;

TimeService::ToldTime::ToldTime(std::int64_t unix_seconds)
    : unix_seconds(unix_seconds), told_at(TimeInfo::RealtimeStartup()) {}

// Counts on from the moment of telling, so setting the device's clock has no effect: 1,000 told at
// second 20 reads 1,030 at second 50. A negative difference counts as zero.
DateTime TimeService::ToldTime::Now() const {
    return DateTime::FromUnixSeconds(double(unix_seconds)) +
           std::max(TimeInfo::RealtimeStartup() - told_at, engine::TimeSpan());
}

TimeService::TimeService(IRlvManager& client, Ntp::Settings ntp, ILogging& logger)
    : client_(client), logger_(logger), ntp_(std::move(ntp), logger) {}

void TimeService::Init() {
    if (std::exchange(has_begun_, true)) return;
    IsInfo(&logger_, this, "Init").Log("Start");
    until_initialized_ += ntp_.Synchronized.Subscribe([this] {
        LogBuilder(IsTrace(&logger_, this)).AddNode("NtpTime", ntp_.Time()).Build();
        Take(ntp_time_, ntp_.Time());
    });
    until_initialized_ += ntp_.FailSynchronized.Subscribe([this] { NoteFailure(has_ntp_failed_); });
    ntp_.Synchronize();
    RunRlvTimeRequest();
}

DateTime TimeService::CurrentTime() const {
    return server_time_ ? server_time_->Now() : ntp_time_ ? ntp_time_->Now() : engine::Clock::UtcNow();
}

void TimeService::GetTime(Callback callback) {
    if (!callback) return;
    if (IsInit()) return callback(CurrentTime());
    // Subscribed before `Init`, so that an early answer isn't missed. `Take` ends the
    // subscription, hence the callback runs once.
    until_initialized_ += initialized_.Subscribe([this, callback = std::move(callback)] { callback(CurrentTime()); });
    Init();
}

engine::Subscription TimeService::WhenInitialized(std::function<void()> listener) {
    if (!IsInit()) return initialized_.Subscribe(std::move(listener));
    listener();
    return {};
}

void TimeService::RunRlvTimeRequest() {
    client_.RequestManager()
        .CreateRequestBuilder(TimeProtocol())
        .WaitRestoreNetworkConnect()
        .OnRequestComplete<TimeResponseModel>([this](std::optional<TimeResponseModel> answer) {
            if (answer)
                TakeServerTime(answer->server_time);
            else if (!IsInit())
                NoteFailure(has_server_failed_);
        })
        .Run();
}

void TimeService::TakeServerTime(std::int64_t unix_seconds) {
    const std::int64_t last = server_time_ ? server_time_->unix_seconds : 0;
    LogBuilder(IsTrace(&logger_, this)).AddNode("LastServerTime", last).AddNode("NewServerTime", unix_seconds).Build();
    // An answer that is no later than the last one told is dropped, so the told time never steps
    // back.
    if (unix_seconds > last) Take(server_time_, unix_seconds);
}

void TimeService::Take(std::optional<ToldTime>& time, std::int64_t unix_seconds) {
    // Has to be read before `emplace`, which makes `IsInit` true.
    const bool is_first = !IsInit();
    time.emplace(unix_seconds);
    IsTrace(&logger_, this).Log("EndHandleRequest");
    if (is_first) {
        ntp_.Dispose();
        IsInfo(&logger_, this, "Init").Log("End");
        // Raised before `EndAll`, because the callbacks of `GetTime` are among the subscriptions
        // that it ends.
        initialized_.RaiseToEach();
        until_initialized_.EndAll();
    }
    ChangeTime.RaiseToEach(CurrentTime());
}

// Goes on only when both sides have failed. `Ntp` asks anew by itself after each time-out, so only
// the backend's request is started again here.
void TimeService::NoteFailure(bool& has_failed) {
    has_failed = true;
    LogBuilder(IsTrace(&logger_, this))
        .AddNode("serverFail", has_server_failed_)
        .AddNode("ntpFail", has_ntp_failed_)
        .Build();
    if (!has_server_failed_ || !has_ntp_failed_) return;
    has_server_failed_ = has_ntp_failed_ = false;
    core::tasks::InvokeSafe("FailInit", FailInitialized);
    RunRlvTimeRequest();
}

} // namespace server
