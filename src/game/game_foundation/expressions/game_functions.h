#pragma once

#include "game/game_foundation/expressions/expressions_evaluator.h"

namespace game_foundation::expressions {

// Those that the game's configs know.
struct GameFunctions final : FunctionProvider {
    GameFunctions();
};

} // namespace game_foundation::expressions
