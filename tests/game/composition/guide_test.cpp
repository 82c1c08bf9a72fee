// Runs the examples of docs/architecture.md. The build copies them into the included header.
#include <gtest/gtest.h>

#include "engine/base/container.h"
#include "engine/data/json.h"
#include "engine/scene/world.h"
#include "game/window_layer/example/daily_bonus.h"
#include "tests/game/played_game.h"

namespace engine {
using namespace window_layer::example;
using window_layer::ScenarioType;
#include "architecture_examples.h"
} // namespace engine
