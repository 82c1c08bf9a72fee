#pragma once

#include "engine/base/container.h"

namespace sudoku {

// Throws when the packaged assets lack a config of the game.
void RegisterServices(engine::Container& services);

} // namespace sudoku
