/*
 * Declares the function that puts this folder's types on the list.
 */
#pragma once

#include "engine/base/room.h"

namespace window_layer::reward_views {

void RegisterTypes(engine::TypeList& types);

} // namespace window_layer::reward_views
