/*
 * Declares the one function that adds this folder's types to a list.
 */
#pragma once

#include "engine/base/room.h"

namespace ui_framework::audio {

void RegisterTypes(engine::TypeList& types);

} // namespace ui_framework::audio
