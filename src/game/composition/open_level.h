// A level without any screen around it, until the game has its own start-up.
#pragma once

#include "engine/application/application.h"
#include "game/sudoku/api/level.h"

namespace composition {

// Numbers are entered by keys; N is for notes, U takes a move back, C changes the colours.
std::shared_ptr<sudoku::level::ISudokuGameLevelController> OpenLevel(engine::application::Application& application,
                                                                     const std::string& level_id);

} // namespace composition
