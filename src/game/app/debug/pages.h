// The debug menu's pages about time, language, ids, switches, links and the choice of progress.
#pragma once

#include "engine/base/room.h"

namespace app {

void AddDebugPages(engine::Container& services);

} // namespace app
