// A sound as content names it: which clip, and how it is played.
//
//     { clip: music/menu, sound_type: Music, channel: menu, loop: yes }
#pragma once

#include "engine/audio/clip.h"
#include "library/bundles/references/references.h"

namespace sound {

using bundles::references::AudioClipReference;

NAMED_ENUM(SoundType, std::int32_t, Music, Sound)

struct AudioClipAdditionalData {
    SoundType sound_type = SoundType::Sound;
    float volume = 1;
    // The mixer group of an effect; empty for the usual one.
    std::string mixer;
    // Only sounds with a channel can loop. Pieces of music need different ones, or they cut each other off.
    std::string channel;
    bool loop = false;
    // Whether the effect is skipped when it was played less than `min_repeat_sound_delay` seconds ago.
    bool skip_repeated_sound = false;
    float min_repeat_sound_delay = 0.1f;

    static void Describe(auto& type) {
        type.Field("sound_type", &AudioClipAdditionalData::sound_type);
        type.Field("volume", &AudioClipAdditionalData::volume);
        type.Field("mixer", &AudioClipAdditionalData::mixer);
        type.Field("channel", &AudioClipAdditionalData::channel);
        type.Field("loop", &AudioClipAdditionalData::loop);
        type.Field("skip_repeated_sound", &AudioClipAdditionalData::skip_repeated_sound);
        type.Field("min_repeat_sound_delay", &AudioClipAdditionalData::min_repeat_sound_delay);
    }
};

struct SoundModel : AudioClipAdditionalData {
    AudioClipReference clip;

    static void Describe(auto& type) {
        type.template Base<AudioClipAdditionalData>();
        type.Field("clip", &SoundModel::clip);
    }
};

} // namespace sound
