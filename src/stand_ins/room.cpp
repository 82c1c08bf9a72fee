#include "stand_ins/room.h"

#include "stand_ins/backend/room.h"

namespace stand_ins {

void RegisterServices(engine::Container& services) { backend::RegisterServices(services); }

} // namespace stand_ins
