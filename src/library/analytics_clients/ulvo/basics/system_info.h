// Where the player is, and on what.
#pragma once

#include "library/core/modules/parameters.h"

namespace ulvo {

struct SystemInfo {
    std::string device_code_name;
    float max_cpu0_frequency_mhz = -1;
    std::string web_view_implementation, web_view_version;
};

struct SystemInfoUtils {
    // Two letters.
    static std::string Locale();
    // Minutes ahead of UTC.
    static std::int32_t Timezone();
    // Of what the system helper publishes, which may be null.
    static SystemInfo GetSystemInfo(const core::modules::Parameters* published);
};

} // namespace ulvo
