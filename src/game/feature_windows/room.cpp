#include "game/feature_windows/room.h"

#include "game/feature_windows/friends/room.h"

namespace feature_windows {

void RegisterTypes(engine::TypeList& types) { friends::RegisterTypes(types); }

void RegisterServices(engine::Container& services) { friends::RegisterServices(services); }

} // namespace feature_windows
