// The shop's products and every way to pay for them. Its windows are in feature_windows/; docs/shop.md tells the whole.
#pragma once

#include "engine/base/room.h"

namespace shop {

void RegisterServices(engine::Container& services);

} // namespace shop
