#pragma once

#include "engine/base/room.h"

namespace sudoku::board {

void RegisterTypes(engine::TypeList& types);

} // namespace sudoku::board
