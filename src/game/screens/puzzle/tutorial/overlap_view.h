// The window that explains overlapping grids before the first level that has them. Its text is in the template.
#pragma once

#include "game/window_layer/views/bound_view.h"

namespace screens::puzzle {

class TutorialOverlapWindowView final : public window_layer::EmptyUiElementView {};

} // namespace screens::puzzle
