#pragma once

#include "engine/base/room.h"

namespace not_yet {

// The entries of the start whose features are not built.
void AddEntries(engine::Container& services);

} // namespace not_yet
