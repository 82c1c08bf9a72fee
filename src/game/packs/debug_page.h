// The debug menu's page that loads and unloads bundles.
#pragma once

#include "engine/base/room.h"

namespace packs {

void AddDebugPage(engine::Container& services);

} // namespace packs
