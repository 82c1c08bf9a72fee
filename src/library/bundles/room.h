/*
 * Declares the function that adds this room's types to a list.
 */
#pragma once

#include "engine/base/room.h"

namespace bundles {

void RegisterTypes(engine::TypeList& types);

} // namespace bundles
