#include "engine/base/guid.h"

#include <cstdint>
#include <cstdio>
#include <random>

namespace engine {

std::string NewGuid() {
    std::random_device random;
    std::uint32_t parts[4];
    for (std::uint32_t& part : parts) part = random();
    parts[1] = (parts[1] & 0xffff0fff) | 0x4000;
    parts[2] = (parts[2] & 0x3fffffff) | 0x80000000;
    char text[37];
    std::snprintf(text, sizeof text, "%08x-%04x-%04x-%04x-%04x%08x", parts[0], parts[1] >> 16, parts[1] & 0xffff,
                  parts[2] >> 16, parts[2] & 0xffff, parts[3]);
    return text;
}

} // namespace engine
