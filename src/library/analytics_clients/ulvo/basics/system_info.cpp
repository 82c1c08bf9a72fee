/*
 * Asks the device for its language and time zone, and picks the hardware details out of the
 * parameters that the system helper has published.
 */
#include "library/analytics_clients/ulvo/basics/system_info.h"

#include "engine/base/time.h"
#include "engine/device/language_code.h"
#include "library/device_services/system_helper/system_info.h"

namespace ulvo {

std::string SystemInfoUtils::Locale() { return engine::device::LanguageCode(); }

std::int32_t SystemInfoUtils::Timezone() {
    const engine::DateTime now = engine::Clock::UtcNow();
    // Both times denote the same moment, so their difference is the current offset: 120 for a zone
    // two hours ahead of UTC, and negative west of it.
    return std::int32_t((now.ToLocal() - now).TotalMinutes());
}

SystemInfo SystemInfoUtils::GetSystemInfo(const core::modules::Parameters* published) {
    if (!published) return {};
    using namespace device_services::system_helper;
    return {GetAndroidDeviceCodeName(*published), GetAndroidMaxCpu0FrequencyMhz(*published),
            GetAndroidWebViewImplementation(*published), GetAndroidWebViewVersion(*published)};
}

} // namespace ulvo
