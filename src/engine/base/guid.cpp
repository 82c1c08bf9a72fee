/*
 * Makes random GUIDs of version 4 and checks text for that form. `NewGuid` draws 128 bits,
 * overwrites those that mark version and variant, and prints them; `IsGuid` compares letter by
 * letter with a pattern.
 */
#include "engine/base/guid.h"

#include <algorithm>
#include <cstdint>
#include <cstdio>
#include <random>

namespace engine {

std::string NewGuid() {
    std::random_device random;
    std::uint32_t parts[4];
    for (std::uint32_t& part : parts) part = random();
    // The version digit becomes 4, and the top two bits of the next part become 10, so its first
    // digit is 8, 9, a or b.
    parts[1] = (parts[1] & 0xffff0fff) | 0x4000;
    parts[2] = (parts[2] & 0x3fffffff) | 0x80000000;
    // 32 digits, 4 hyphens and the closing zero.
    char text[37];
    std::snprintf(text, sizeof text, "%08x-%04x-%04x-%04x-%04x%08x", parts[0], parts[1] >> 16, parts[1] & 0xffff,
                  parts[2] >> 16, parts[2] & 0xffff, parts[3]);
    return text;
}

bool IsGuid(std::string_view text) {
    // An x stands for any digit, and a v for the four digits that mark the variant.
    constexpr std::string_view form = "xxxxxxxx-xxxx-4xxx-vxxx-xxxxxxxxxxxx";
    return std::ranges::equal(text, form, [](char letter, char wanted) {
        const std::string_view letters = wanted == 'x'   ? "0123456789abcdef"
                                         : wanted == 'v' ? "89ab"
                                                         : std::string_view(&wanted, 1);
        return letters.find(letter) != letters.npos;
    });
}

} // namespace engine
