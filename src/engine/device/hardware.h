// What the device is made of, for those who look for the cause of a fault.
#pragma once

#include <string>

namespace engine::device {

// The name that the device's owner has given it.
std::string Name();

struct Processor {
    // The type is empty, and the numbers are 0, where the device does not tell them.
    std::string type;
    int megahertz = 0;
    int count = 0;
};
const Processor& MainProcessor();

// From 0 to 1; -1 without a battery.
float BatteryLevel();

} // namespace engine::device
