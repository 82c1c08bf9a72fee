/*
 * Makes the bar views known to the engine; views built on the template `UiSliderNoLineView` are
 * not among them.
 */
#include "game/window_layer/bars/room.h"

#include "game/window_layer/bars/progress_image.h"
#include "game/window_layer/bars/slider_view.h"
#include "game/window_layer/bars/timer_slider.h"

namespace window_layer::bars {

void RegisterTypes(engine::TypeList& types) { types.Add<UiSliderView, TimerSliderView, VfxProgressImageView>(); }

} // namespace window_layer::bars
