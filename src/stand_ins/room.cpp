#include "stand_ins/room.h"

namespace stand_ins {

void RegisterServices(engine::Container& services) {}

} // namespace stand_ins
