// Advertisements, the player's consent, the privacy policy and the help desk. docs/ads.md tells how they fit together.
#pragma once

#include "engine/base/room.h"

namespace ads {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace ads
