// Small services that many screens share.
#pragma once

#include "engine/base/room.h"

namespace app::services {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace app::services
