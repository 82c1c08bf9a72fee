// The player's consent to the use of his personal data, and to tracking. Begin with `personal_data_consent.h`.
#pragma once

#include "engine/base/room.h"

namespace consent {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace consent
