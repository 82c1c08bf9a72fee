/*
 * Gathers events, ids and versions into one request body and writes it as JSON. Signing works on
 * the package's own events, so the queued JSON stays as it was, and an event that is sent again is
 * signed again.
 */
#include "library/analytics_clients/ulvo/sending/package.h"

#include "engine/data/json.h"
#include "library/analytics_clients/ulvo/basics/tools.h"
#include "library/server/http/messages/secrets.h"

namespace ulvo {

UMDPackage UMDPackage::Of(std::vector<UMDEvent> events, std::uint32_t repeat_num, const UMDOptions& options,
                          const UMDInternalOptions& internal_options, const UMDCrypt& crypt) {
    for (UMDEvent& event : events) event.Sign(options, crypt);
    // A test flag in the configuration wins over the internal one. The install time is widened
    // before it is multiplied: 1700000000 seconds become 1700000000000 milliseconds, too many for
    // 32 bits.
    return {.is_test = options.config.GetIsTest().value_or(internal_options.is_test),
            .app_id = options.AppId(),
            .platform_id = options.PlatformId(),
            .app_version = options.AppVersion(),
            .lib_version = Consts::Version,
            .os_version = internal_options.os_version,
            .appsflyer_id = options.appsflyer_id,
            .static_device_id = options.static_device_id,
            .global_id = options.global_id,
            .sharing_device_id = options.sharing_device_id,
            .send_time = UMDTools::MillisecondsFromUnixEra(),
            .install_time = std::uint64_t(internal_options.InstallTime()) * 1000,
            .repeat_num = repeat_num,
            .events = std::move(events)};
}

std::string UMDPackage::Json() const { return engine::WriteJson(engine::ToValue(*this), {.indent = 1}); }

std::string UMDPackage::JsonForLog() const {
    UMDPackage masked = *this;
    // Parameters are masked one by one while their keys are known, then the whole text once more.
    for (UMDEvent& event : masked.events)
        for (auto& [key, value] : event.parameters) value = server::http::MaskedField(key, value);
    return server::http::Masked(masked.Json());
}

} // namespace ulvo
