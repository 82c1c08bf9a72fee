/*
 * Declares the two calls that register the types and services of sudoku.
 */
#pragma once

#include "engine/base/room.h"

namespace sudoku {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace sudoku
