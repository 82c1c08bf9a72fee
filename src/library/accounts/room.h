// Logging in with other companies' networks: the registry of logins, their common base, and the one login there is.
#pragma once

#include "engine/base/room.h"

namespace accounts {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace accounts
