/*
 * Adds the label components to the engine's type list: texts, text counters, localized texts with
 * parameters, the dictionary of text references and the timers.
 */
#include "game/window_layer/labels/room.h"

#include "game/window_layer/labels/parameter_views.h"
#include "game/window_layer/labels/text_counter.h"
#include "game/window_layer/labels/texts_dictionary.h"
#include "game/window_layer/labels/timer_views.h"

namespace window_layer::labels {

void RegisterTypes(engine::TypeList& types) {
    types.Add<UiTextView, WorldTextView, AnimatedTextCounter, AnimatedTextCounterView>();
    types.Add<CommonLocalizationParamsView, LocalizationParamsView, LocalizationTextsReferencesDictionary>();
    types.Add<TimerView, PlumtileTimerView>();
}

} // namespace window_layer::labels
