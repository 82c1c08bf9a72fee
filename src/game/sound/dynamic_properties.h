// What conditions may ask about the sound: 1 is on, 0 is off.
#pragma once

#include "game/sound/api/sound_manager.h"

namespace sound {

inline int MusicStateDynamicProperty(ISoundManager& sound) { return sound.IsMusicEnabled(); }
inline int SoundStateDynamicProperty(ISoundManager& sound) { return sound.IsSoundsEnabled(); }

} // namespace sound
