/*
 * Declares the two calls that register the cross-promotion module.
 */
#pragma once

#include "engine/base/room.h"

namespace cross_promo {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace cross_promo
