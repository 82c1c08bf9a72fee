#pragma once

#include "game/game_foundation/expressions/expressions_evaluator.h"

namespace game_foundation::expressions {

// The functions that conditions in the game's configs can call.
struct GameFunctions final : FunctionProvider {
    GameFunctions();
};

} // namespace game_foundation::expressions
