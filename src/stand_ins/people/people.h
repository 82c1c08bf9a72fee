// The made-up people whom the stand-ins of the social network and of the games service know.
#pragma once

#include <string>

namespace stand_ins::people {

struct Person {
    // The name of the person's picture for the panel.
    std::string Portrait() const { return std::string("people/") + id; }

    const char* id;
    const char* name;
    // The score on the leaderboard. Somebody with 0 does not play, and can be invited.
    int score = 0;
};

inline constexpr Person the_player{"robin", "Robin Ashby"};
inline constexpr Person friends[]{
    {"mara", "Mara Linden", 264'300}, {"teo", "Teo Alder", 71'250}, {"june", "June Hazel", 7'900},
    {"otto", "Otto Birch"},           {"pia", "Pia Rowan"},         {"sam", "Sam Willow"}};

} // namespace stand_ins::people
