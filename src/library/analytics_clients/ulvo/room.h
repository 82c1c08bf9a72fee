// The client of the maker's own analytics collector. `ulvo_client.h` shows how to use it, `umd.h` how it works.
#pragma once

#include "engine/base/room.h"

namespace ulvo {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace ulvo
