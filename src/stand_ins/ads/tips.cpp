/*
 * Turns any number into one of twelve tips by building text terms and a picture path from a fixed
 * table.
 */
#include "stand_ins/ads/tips.h"

#include <array>

namespace stand_ins::ads {

Tip TipNumber(unsigned number) {
    static constexpr std::array<std::pair<const char*, const char*>, 12> tips{{
        {"LastInRow", "last_in_row"},
        {"LastInBox", "last_in_box"},
        {"CrossOut", "cross_out"},
        {"OnlyNumber", "only_number"},
        {"Frequent", "frequent"},
        {"Crowded", "crowded"},
        {"OnlyPlace", "only_place"},
        {"Notes", "notes"},
        {"Pair", "pair"},
        {"Pointing", "pointing"},
        {"Joined", "joined"},
        {"LookAgain", "look_again"},
    }};
    // The remainder wraps the number: 12 gives entry 0 again, with "StandInAds/LastInRow",
    // "StandInAds/LastInRow_Text" and "tips/last_in_row".
    const auto [name, picture] = tips[number % tips.size()];
    const std::string term = std::string("StandInAds/") + name;
    return {term, term + "_Text", std::string("tips/") + picture};
}

} // namespace stand_ins::ads
