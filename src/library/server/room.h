// Talking to servers, in three layers: `http/` sends and repeats, `requests/` speaks the backend's protocol, and
// `client/` knows the player. Libraries begin at `client/manager.h`.
#pragma once

#include "engine/base/room.h"

namespace server {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace server
