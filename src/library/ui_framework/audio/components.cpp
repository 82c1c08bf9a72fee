/*
 * Turns the fields of components into calls on the current `AudioManager`, except that an animator
 * can also drive a source on its own object. A sound in a channel can be replaced or silenced
 * later; without one the component has no hold on it.
 */
#include "library/ui_framework/audio/components.h"

#include "library/ui_framework/audio/audio_manager.h"

namespace ui_framework::audio {

void AudioAnimator::Play() {
    if (!custom_source) {
        const AudioSourceContext context{.volume = settings.volume, .loop = settings.loop, .group = settings.mixer};
        if (settings.channel.empty()) return AudioManager::Current().Play(clip, context);
        return AudioManager::Current().PlayInChannel(clip, settings.channel, context);
    }
    Source* const source = GetObject().Get<Source>();
    if (!source) throw engine::ArgumentError("_source");
    // Otherwise the source could also start by itself when it is enabled.
    source->plays_when_enabled = false;
    if (!source->group) source->group = AudioManager::Current().DefaultMixerGroup();
    source->SetClip(clip);
    source->Play();
}

void AudioAnimator::OnDisable() {
    // `CanPlay` comes first because `Current` throws without a manager.
    if (!custom_source && stop_on_disable && !settings.channel.empty() && AudioManager::CanPlay())
        AudioManager::Current().PlayInChannel(nullptr, settings.channel);
}

void AudioEvent::PlayAudio(ClipPointer clip) {
    const AudioSourceContext context{.volume = settings.volume, .group = settings.mixer};
    // The instance id keeps components apart: number 41 plays in channel "41".
    if (single_channel)
        AudioManager::Current().PlayInChannel(std::move(clip), std::to_string(InstanceId()), context);
    else
        AudioManager::Current().Play(std::move(clip), context);
}

void AudioEvent::PlayNamed(const std::string& name) {
    // Without this check `clips[name]` would add a null clip.
    if (!clips.contains(name)) throw engine::KeyError(GetObject().name + " has no clip " + name);
    PlayAudio(clips[name]);
}

void OverrideSound::BeginAt(EngineState moment) {
    // With `Awake` and `Enable` set, `state` is 5: 5 & 4 goes on, 5 & 2 is 0 and returns.
    if ((std::int32_t(state) & std::int32_t(moment)) == 0) return;
    StopAllRoutines();
    StartRoutine(PlayLater());
}

engine::Routine OverrideSound::PlayLater() {
    co_await engine::Seconds(delay);
    AudioManager::Current().PlaySoundWhileMuteExposedParameter(clip, group, parameter, fade_size, {low, high});
}

void OverrideSound::OnDisable() {
    if (AudioManager::IsInit()) AudioManager::Current().MixerController().ChangeMixerParameter(parameter, high);
}

} // namespace ui_framework::audio
