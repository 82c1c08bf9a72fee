// Runs the examples of docs/architecture.md. The build copies them into the included header.
#include <gtest/gtest.h>

#include "engine/base/container.h"
#include "engine/data/json.h"
#include "engine/scene/world.h"
#include "game/feature_windows/api/buy_booster.h"
#include "tests/game/customer.h"
#include "tests/game/played_game.h"

namespace engine {
using economy::boosters::BoosterType;
using namespace feature_windows;
using window_layer::ScenarioType;
#include "architecture_examples.h"
} // namespace engine
