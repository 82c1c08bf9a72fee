// Comes before the first level whose grids overlap. The puzzle screen opens it; all that it says is in its template.
#pragma once

#include "game/window_layer/views/bound_view.h"

namespace screens::puzzle {

class TutorialOverlapWindowView final : public window_layer::EmptyUiElementView {};

} // namespace screens::puzzle
