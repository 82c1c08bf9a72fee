/*
 * Declares the function with which a caller adds the types of `engine::ui` to its list.
 */
#pragma once

#include "engine/base/type.h"

namespace engine::ui {

void RegisterTypes(TypeList& types);

} // namespace engine::ui
