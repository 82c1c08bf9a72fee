// The shop's window with its cards.
#pragma once

#include "engine/base/room.h"

namespace feature_windows::shop_window {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace feature_windows::shop_window
