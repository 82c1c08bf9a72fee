/*
 * Adds AudioManagerSettings and four further audio types to the caller's type list in one call.
 */
#include "library/ui_framework/audio/room.h"

#include "library/ui_framework/audio/components.h"

namespace ui_framework::audio {

void RegisterTypes(engine::TypeList& types) {
    types.Add<AudioManagerSettings, AudioAnimator, AudioEvent, ClickAudio, OverrideSound>();
}

} // namespace ui_framework::audio
