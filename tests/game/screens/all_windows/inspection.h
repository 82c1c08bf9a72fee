// What no window may have, on any screen and in any language.
#pragma once

#include "engine/scene/scene_object.h"

namespace screens {

// A line for each text that is cut, too small or has no term, each touch target under 96 units, and each of them that
// reaches out of the safe area. Only what is active counts.
std::vector<std::string> FindFlaws(const engine::scene::SceneObject& window);

} // namespace screens
