/*
 * Declares the function that adds the component types of `engine::ui` to a `TypeList`.
 */
#pragma once

#include "engine/base/room.h"

namespace engine::ui {

void RegisterTypes(TypeList& types);

} // namespace engine::ui
