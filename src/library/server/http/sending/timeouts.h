// Time-outs that follow the connection. Every type of request has a ladder for each kind of time-out: running into one
// leads a step up, answers lead down again. Each run of the program begins at the bottom.
#pragma once

#include <map>

#include "engine/base/event.h"
#include "library/server/http/messages/outcome.h"
#include "library/server/http/messages/request_data.h"

namespace server::http {

// The ladders of one type of request.
struct TimeoutRequestInfo {
    struct Data {
        TypeTimeout type = TypeTimeout::None;
        // The lowest step that is used.
        int current = 0;
        // The steps of the ladder in seconds. Never empty.
        std::vector<float> timeouts;

        void OnLoaded() const;
        static void Describe(auto& type) {
            type.Field("type", &Data::type);
            type.Field("current", &Data::current);
            type.Field("timeouts", &Data::timeouts);
        }
    };

    // "default" serves all types that have none of their own.
    std::string Type = "default";
    // Addresses count only for an entry without a type.
    std::vector<std::string> Urls;
    Data ManualTimeout{TypeTimeout::Manual, 0, {30, 60, 90, 120}};
    Data ProgressTimeout{TypeTimeout::Progress, 0, {7, 10, 15, 20, 30}};
    Data NativeTimeout{TypeTimeout::Native, 0, {0}};

    static void Describe(auto& type) {
        type.Field("Type", &TimeoutRequestInfo::Type);
        type.Field("Urls", &TimeoutRequestInfo::Urls);
        type.Field("ManualTimeout", &TimeoutRequestInfo::ManualTimeout);
        type.Field("ProgressTimeout", &TimeoutRequestInfo::ProgressTimeout);
        type.Field("NativeTimeout", &TimeoutRequestInfo::NativeTimeout);
    }
};

// The place on one ladder.
class TimeoutRequestData {
public:
    explicit TimeoutRequestData(TimeoutRequestInfo::Data ladder, std::shared_ptr<core::logging::ILogging> logger = {});

    float GetTimeout() const { return ladder_.timeouts[std::size_t(current_)]; }
    // Requests that were sent together run out together, and count as one.
    void ApplyTimeoutRequest();
    // Steps down once there was no time-out for longer than the present time-out lasts.
    void ApplySuccessRequest();
    // Takes one of these two steps, or none for an answer that something else has kept from arriving.
    void Handle(const HttpResponseInfo& outcome);

    engine::Event<> Change;

private:
    void MoveTo(int step);

    TimeoutRequestInfo::Data ladder_;
    std::shared_ptr<core::logging::ILogging> logger_;
    int current_ = 0;
    int count_timeouts_ = 0;
    float last_step_up_ = 0, untroubled_since_ = 0;
};

// The three places of one type of request.
class RequestTimeoutControl {
public:
    RequestTimeoutControl(const TimeoutRequestInfo& ladders, const std::shared_ptr<core::logging::ILogging>& logger);

    RequestTimeoutInfo GetTimeoutInfo() const;
    // Learns from the end of an attempt. An error that is no time-out says nothing about them.
    void SetTimeout(const HttpResponseInfo& outcome);

private:
    TimeoutRequestData manual_, progress_, native_;
};

class TimeoutRequestManager {
public:
    explicit TimeoutRequestManager(const std::vector<TimeoutRequestInfo>& entries = {},
                                   std::shared_ptr<core::logging::ILogging> logger = {});

    // Replaces an entry of the same type, but not for a type that was sent already. An empty ladder throws.
    void Add(const TimeoutRequestInfo& entry);
    RequestTimeoutControl& GetRequestTimeoutControl(const std::string& type, const std::string& url = {});

private:
    // The type, and for requests without a type their address.
    using Key = std::pair<std::string, std::string>;
    static Key KeyOf(const std::string& type, const std::string& url) { return {type, type.empty() ? url : ""}; }

    std::shared_ptr<core::logging::ILogging> logger_;
    std::map<Key, TimeoutRequestInfo> entries_;
    std::map<Key, RequestTimeoutControl> controls_;
};

} // namespace server::http
