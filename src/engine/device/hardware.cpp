/*
 * Reads the device's name, processor and battery level from the system, with a fallback value for
 * the processor and battery facts that it doesn't tell.
 */
#include "engine/device/hardware.h"

#include <unistd.h>

#include <fstream>
#include <thread>

#include "engine/base/numbers.h"
#include "engine/base/text.h"

namespace engine::device {

std::string Name() {
    char name[256] = {};
    // One byte is held back, so that a zero ends even a name that fills the rest.
    gethostname(name, sizeof name - 1);
    return name;
}

static Processor ReadProcessor() {
    Processor processor{.count = int(std::thread::hardware_concurrency())};
    std::ifstream file("/proc/cpuinfo");
    // An empty line ends the first core; asking all the others takes time.
    for (std::string line; std::getline(file, line) && !line.empty();) {
        // Without a colon `find` gives `npos`, and adding 1 wraps to 0: the whole line is the
        // value.
        const std::string_view value = Trimmed(std::string_view(line).substr(line.find(':') + 1));
        if (line.starts_with("model name")) processor.type = value;
        if (line.starts_with("cpu MHz")) processor.megahertz = int(ParseNumber<float>(value).value_or(0));
    }
    return processor;
}

const Processor& MainProcessor() {
    static const Processor processor = ReadProcessor();
    // Read once, at the first call; the megahertz stay as they were then.
    return processor;
}

float BatteryLevel() {
    int percent = 0;
    return std::ifstream("/sys/class/power_supply/BAT0/capacity") >> percent ? float(percent) / 100 : -1;
}

} // namespace engine::device
