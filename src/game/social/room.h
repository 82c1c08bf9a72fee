// All that is between the player and other people: the login with the social network and gifts between friends, a name
// and an avatar, achievements and the leaderboard, and the statistics that the achievements read.
#pragma once

#include "engine/base/room.h"

namespace social {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace social
