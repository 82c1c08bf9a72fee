// The examples of docs/architecture.md, taken out of it by the build.
#include <gtest/gtest.h>

#include "engine/base/container.h"
#include "engine/base/json.h"
#include "engine/scene/world.h"

namespace engine {
#include "architecture_examples.h"
} // namespace engine
