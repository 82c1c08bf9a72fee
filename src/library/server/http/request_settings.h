// The settings of a web client, as a config carries them. One below zero counts as its default.
#pragma once

#include "library/server/http/sending/timeouts.h"

namespace server::http {

struct RequestSettings {
    static constexpr float DefaultPingIntervalServer = 30, DefaultPingIntervalInternetConnection = 15,
                           DefaultPingIntervalFullDisableInternet = 1;
    static constexpr int DefaultCountFailRequestWhenServerProblem = 2, DefaultLimitOfflineInSeconds = 600,
                         DefaultTimeoutAllRequest = 5;

    float ping_interval_server = DefaultPingIntervalServer;
    float ping_interval_internet = DefaultPingIntervalInternetConnection;
    // Has no effect: without a network, the device is asked for one every second.
    float ping_interval_without_network = DefaultPingIntervalFullDisableInternet;
    int failures_before_problem = DefaultCountFailRequestWhenServerProblem;
    int limit_offline = DefaultLimitOfflineInSeconds;
    // Has no effect: pings have time-outs of their own.
    int timeout_all_requests = DefaultTimeoutAllRequest;
    std::vector<TimeoutRequestInfo> DynamicTimeouts;
    // Public sites whose answer proves the internet. The first client decides for all. Where it names none, or its
    // server is inside the program, that server takes their place.
    std::vector<std::string> PingSites;

    // All times in seconds.
    float PingIntervalServer() const { return Or(ping_interval_server, DefaultPingIntervalServer); }
    float PingIntervalInternetConnection() const {
        return Or(ping_interval_internet, DefaultPingIntervalInternetConnection);
    }
    float PingIntervalFullDisableInternet() const {
        return Or(ping_interval_without_network, DefaultPingIntervalFullDisableInternet);
    }
    int CountFailRequestWhenServerProblem() const {
        return Or(failures_before_problem, DefaultCountFailRequestWhenServerProblem);
    }
    int LimitOfflineGameInSeconds() const { return Or(limit_offline, DefaultLimitOfflineInSeconds); }
    int TimeoutAllRequest() const { return Or(timeout_all_requests, DefaultTimeoutAllRequest); }

    static void Describe(auto& type) {
        type.Field("_pingIntervalServer", &RequestSettings::ping_interval_server);
        type.Field("_pingIntervalInternetConnection", &RequestSettings::ping_interval_internet);
        type.Field("_pingIntervalFullDisableInternet", &RequestSettings::ping_interval_without_network);
        type.Field("_countFailRequestWhenServerProblem", &RequestSettings::failures_before_problem);
        type.Field("_limitOfflineInSeconds", &RequestSettings::limit_offline);
        type.Field("_timeoutAllRequest", &RequestSettings::timeout_all_requests);
        type.Field("DynamicTimeouts", &RequestSettings::DynamicTimeouts);
        type.Field("PingSites", &RequestSettings::PingSites);
    }

private:
    template <class T>
    static T Or(T value, T usual) {
        return value < 0 ? usual : value;
    }
};

} // namespace server::http
