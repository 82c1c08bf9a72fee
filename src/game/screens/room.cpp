#include "game/screens/room.h"

#include "game/screens/loading/room.h"

namespace screens {

void RegisterTypes(engine::TypeList& types) { loading::RegisterTypes(types); }

void RegisterServices(engine::Container& services) { loading::RegisterServices(services); }

} // namespace screens
