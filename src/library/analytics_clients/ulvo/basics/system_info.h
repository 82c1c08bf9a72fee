// The device's language, time zone and hardware.
#pragma once

#include "library/core/modules/parameters.h"

namespace ulvo {

struct SystemInfo {
    std::string device_code_name;
    float max_cpu0_frequency_mhz = -1;
    std::string web_view_implementation, web_view_version;
};

struct SystemInfoUtils {
    // The two-letter code of the device's language.
    static std::string Locale();
    // How many minutes the device's time zone is ahead of UTC.
    static std::int32_t Timezone();
    // The hardware, from the parameters that the system helper publishes. These may be null.
    static SystemInfo GetSystemInfo(const core::modules::Parameters* published);
};

} // namespace ulvo
