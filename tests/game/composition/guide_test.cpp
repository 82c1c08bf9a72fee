// The examples of docs/architecture.md, taken out of it by the build.
#include <gtest/gtest.h>

#include "engine/base/container.h"
#include "engine/data/json.h"
#include "engine/scene/world.h"
#include "library/ui_framework/bindings/binding_controller.h"
#include "library/ui_framework/navigation/navigation_manager.h"

namespace engine {
using namespace ui_framework::bindings;
using namespace ui_framework::navigation;
using ui_framework::values::DynamicValueModel;
#include "architecture_examples.h"
} // namespace engine
