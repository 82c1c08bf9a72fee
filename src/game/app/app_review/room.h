// Decides when the player is asked for a review, and hands over to the store.
#pragma once

#include "engine/base/room.h"

namespace app::app_review {

void RegisterServices(engine::Container& services);

} // namespace app::app_review
