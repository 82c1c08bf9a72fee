/*
 * Picks time-outs from ladders that move with the outcome of earlier attempts.
 * `TimeoutRequestManager` finds or makes the control for a type, the control hands out the present
 * step of its three ladders, and the outcome comes back through `SetTimeout` to move them. Each
 * ladder judges by the real time since its last trouble, not by counting requests.
 */
#include "library/server/http/sending/timeouts.h"

#include "library/server/http/sending/later.h"

namespace server::http {

using core::logging::ILogging;

void TimeoutRequestInfo::Data::OnLoaded() const {
    if (timeouts.empty()) throw engine::FormatError("a ladder of time-outs needs a step");
}

TimeoutRequestData::TimeoutRequestData(TimeoutRequestInfo::Data ladder, std::shared_ptr<ILogging> logger)
    : ladder_(std::move(ladder)), logger_(std::move(logger)) {
    // Must come before the clamp, whose upper bound would be -1 for an empty ladder.
    ladder_.OnLoaded();
    // The start is also the floor for `MoveTo`. A start of 9 on four steps becomes 3.
    current_ = ladder_.current = std::clamp(ladder_.current, 0, int(ladder_.timeouts.size()) - 1);
}

void TimeoutRequestData::ApplyTimeoutRequest() {
    untroubled_since_ = Now();
    core::logging::LogBuilder(IsTrace(logger_.get(), this, "ApplyTimeoutRequest"))
        .AddNode("CountTimeoutRequests", ++count_timeouts_)
        .Build();
    // Measured with the time-out already raised. After a step from 30 to 60 at second 100, further
    // time-outs are ignored until 159, so requests sent before the step don't push it higher.
    if (Now() < last_step_up_ + GetTimeout() - 1) return;
    last_step_up_ = Now();
    MoveTo(current_ + 1);
}

void TimeoutRequestData::ApplySuccessRequest() {
    // After a time-out at 100 with 60 seconds now in force, answers lead down from 161 on. Each
    // step down starts the wait anew.
    if (Now() < untroubled_since_ + GetTimeout() + 1) return;
    untroubled_since_ = Now();
    MoveTo(current_ - 1);
}

void TimeoutRequestData::Handle(const HttpResponseInfo& outcome) {
    if (outcome.typeError == TypeRequestError::Timeout)
        ApplyTimeoutRequest();
    else if (outcome.typeError != TypeRequestError::WebError)
        ApplySuccessRequest();
}

void TimeoutRequestData::MoveTo(int step) {
    step = std::clamp(step, ladder_.current, int(ladder_.timeouts.size()) - 1);
    if (std::exchange(current_, step) != step) Change.RaiseToEach();
}

RequestTimeoutControl::RequestTimeoutControl(const TimeoutRequestInfo& ladders, const std::shared_ptr<ILogging>& logger)
    : manual_(ladders.ManualTimeout, logger),
      progress_(ladders.ProgressTimeout, logger),
      native_(ladders.NativeTimeout, logger) {}

RequestTimeoutInfo RequestTimeoutControl::GetTimeoutInfo() const {
    return {.TimeoutProgress = progress_.GetTimeout(),
            .TimeoutManual = manual_.GetTimeout(),
            .TimeoutNative = native_.GetTimeout()};
}

void RequestTimeoutControl::SetTimeout(const HttpResponseInfo& outcome) {
    if (outcome.typeTimeout == TypeTimeout::Manual) manual_.ApplyTimeoutRequest();
    if (outcome.typeTimeout == TypeTimeout::Progress) progress_.ApplyTimeoutRequest();
    if (outcome.typeTimeout == TypeTimeout::Native) native_.ApplyTimeoutRequest();
    if (outcome.typeTimeout != TypeTimeout::None || outcome.IsError()) return;
    // A good answer eases all three ladders, while a time-out raises only its own.
    for (TimeoutRequestData* const ladder : {&manual_, &progress_, &native_}) ladder->ApplySuccessRequest();
}

TimeoutRequestManager::TimeoutRequestManager(const std::vector<TimeoutRequestInfo>& entries,
                                             std::shared_ptr<ILogging> logger)
    : logger_(std::move(logger)) {
    // Puts the built-in ladders under "default", so the lookup in `GetRequestTimeoutControl` has
    // an entry to fall back on.
    Add({});
    for (const TimeoutRequestInfo& entry : entries) Add(entry);
}

void TimeoutRequestManager::Add(const TimeoutRequestInfo& entry) {
    // All three ladders are checked before anything is stored, so a throw leaves the entries as
    // they were.
    for (const auto* ladder : {&entry.ManualTimeout, &entry.ProgressTimeout, &entry.NativeTimeout}) ladder->OnLoaded();
    if (entry.Urls.empty()) entries_[KeyOf(entry.Type, "")] = entry;
    for (const std::string& url : entry.Urls) {
        if (url.empty())
            IsException(logger_.get(), this, "InnerAdd").Log("url is null or empty. Skip.");
        else
            entries_[KeyOf(entry.Type, url)] = entry;
    }
}

RequestTimeoutControl& TimeoutRequestManager::GetRequestTimeoutControl(const std::string& type,
                                                                       const std::string& url) {
    const Key key = KeyOf(type, url);
    if (const auto made = controls_.find(key); made != controls_.end()) return made->second;
    const TimeoutRequestInfo& entry = entries_.at(entries_.contains(key) ? key : KeyOf("default", ""));
    // Stored under the request's own key even when the ladders come from "default", so types that
    // share them still climb separately. A map doesn't move its elements, so the reference stays
    // valid as others are added.
    return controls_.try_emplace(key, entry, logger_).first->second;
}

} // namespace server::http
