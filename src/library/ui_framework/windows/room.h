/*
 * Declares the function that adds the windows types to a list.
 */
#pragma once

#include "engine/base/room.h"

namespace ui_framework::windows {

void RegisterTypes(engine::TypeList& types);

} // namespace ui_framework::windows
