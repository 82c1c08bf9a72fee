#pragma once

#include "engine/base/type.h"

namespace sudoku {

// Lists what content can name of the sudoku game.
void RegisterTypes(engine::TypeList& types);

} // namespace sudoku
