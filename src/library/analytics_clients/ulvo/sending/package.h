// The body of a request that takes events to the collector.
#pragma once

#include "library/analytics_clients/ulvo/basics/options.h"
#include "library/analytics_clients/ulvo/events/event.h"

namespace ulvo {

struct UMDPackage {
    // Creates a package, and signs its events with the ids that are known now.
    static UMDPackage Of(std::vector<UMDEvent> events, std::uint32_t repeat_num, const UMDOptions& options,
                         const UMDInternalOptions& internal_options, const UMDCrypt& crypt);

    std::string Json() const;
    // The same JSON with e-mail addresses and other secrets masked.
    std::string JsonForLog() const;

    std::int32_t is_test = 0;
    std::string app_id, platform_id, app_version, lib_version, os_version;
    std::string appsflyer_id, static_device_id, global_id, sharing_device_id;
    // In milliseconds since 1970.
    std::uint64_t send_time = 0, install_time = 0;
    // How many packages have been sent since the last one that arrived, counting this one.
    std::uint32_t repeat_num = 0;
    std::vector<UMDEvent> events;

    static void Describe(auto& type) {
        type.Field("is_test", &UMDPackage::is_test);
        type.Field("app_id", &UMDPackage::app_id);
        type.Field("platform", &UMDPackage::platform_id);
        type.Field("version", &UMDPackage::app_version);
        type.Field("lib_version", &UMDPackage::lib_version);
        type.Field("os_version", &UMDPackage::os_version);
        type.Field("appsflyer_id", &UMDPackage::appsflyer_id);
        type.Field("device_id", &UMDPackage::static_device_id);
        type.Field("global_id", &UMDPackage::global_id);
        type.Field("user_id", &UMDPackage::sharing_device_id);
        type.Field("send_time", &UMDPackage::send_time);
        type.Field("repeat_num", &UMDPackage::repeat_num);
        type.Field("install_time", &UMDPackage::install_time);
        type.Field("events", &UMDPackage::events);
    }
};

} // namespace ulvo
