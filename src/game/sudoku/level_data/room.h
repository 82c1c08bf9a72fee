/*
 * Declares the functions that register the level data's asset types and services.
 */
#pragma once

#include "engine/base/room.h"

namespace sudoku::level_data {

void RegisterTypes(engine::TypeList& types);
void RegisterServices(engine::Container& services);

} // namespace sudoku::level_data
