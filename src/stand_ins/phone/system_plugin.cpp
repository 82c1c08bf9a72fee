/*
 * Asks the system itself: `uname` gives the release and the machine, and a file under `/sys` the
 * top frequency in kilohertz, as text that stays empty where that file cannot be read.
 */
#include "stand_ins/phone/system_plugin.h"

#include <sys/utsname.h>

#include <fstream>

namespace stand_ins::phone {

static utsname System() {
    utsname system{};
    uname(&system);
    return system;
}

std::string SystemPlugin::GetOsReleaseVersion() { return System().release; }
std::string SystemPlugin::GetDeviceCodeName() { return System().machine; }

std::string SystemPlugin::GetDeviceMaxCpu0Freq() {
    std::string kilohertz;
    std::ifstream("/sys/devices/system/cpu/cpu0/cpufreq/cpuinfo_max_freq") >> kilohertz;
    return kilohertz;
}

} // namespace stand_ins::phone
