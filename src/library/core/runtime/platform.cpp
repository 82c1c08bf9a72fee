/*
 * Turns a device language into two letters by using its enumeration value as the index into a
 * fixed table.
 */
#include "library/core/runtime/platform.h"

namespace core::runtime {

std::string_view ToISO_3166_1_alpha2(engine::device::Language language) {
    static constexpr std::string_view codes[] = {"AF", "AR", "EU", "BY", "BG", "CA", "CN", "CZ", "DA", "NL", "EN",
                                                 "EE", "FO", "FI", "FR", "DE", "GR", "HE", "HU", "IS", "ID", "IT",
                                                 "JP", "KR", "LV", "LT", "NO", "PL", "PT", "RO", "RU", "RS", "SK",
                                                 "SI", "ES", "SE", "TH", "TR", "UA", "VN", "CN", "CN"};
    // Catches a missing or surplus entry, but not two that are swapped.
    static_assert(std::size(codes) == std::size_t(engine::device::Language::Unknown));
    const auto index = std::size_t(language);
    // `Unknown` is the first index past the table and reads "EN".
    return index < std::size(codes) ? codes[index] : "EN";
}

} // namespace core::runtime
