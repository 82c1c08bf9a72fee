// Components by which templates play audio clips without any code.
#pragma once

#include "engine/ui/pointer.h"
#include "library/ui_framework/audio/settings.h"

namespace ui_framework::audio {

struct AudioClipSettings {
    float volume = 1;
    MixerGroup mixer;
    std::string channel;
    bool loop = false;
    static void Describe(auto& type) {
        type.Field("volume", &AudioClipSettings::volume);
        type.Field("mixer", &AudioClipSettings::mixer);
        type.Field("channel", &AudioClipSettings::channel);
        type.Field("loop", &AudioClipSettings::loop);
    }
};

// Plays its clip whenever the component is enabled, and whenever an animation changes one of its fields.
class AudioAnimator final : public engine::scene::Component {
public:
    ClipPointer clip;
    // Plays on the audio source of its own object. The settings below are ignored then.
    bool custom_source = false;
    AudioClipSettings settings;
    // Stops the sound when the component is disabled. Works only with a channel.
    bool stop_on_disable = false;

    void OnEnable() override { Play(); }
    void OnAnimated() override { Play(); }
    void OnDisable() override;

    static void Describe(auto& type) {
        type.Field("clip", &AudioAnimator::clip);
        type.Field("custom_source", &AudioAnimator::custom_source);
        type.Field("settings", &AudioAnimator::settings);
        type.Field("stop_on_disable", &AudioAnimator::stop_on_disable);
    }

private:
    void Play();
};

// Plays the clip that is passed to `PlayAudio`.
class AudioEvent : public engine::scene::Component {
public:
    // Whether a new sound cuts off the one that this component played before.
    bool single_channel = false;
    AudioClipSettings settings;
    // The clips that calls in a template can play by name, as in ". PlayAudio creak".
    std::map<std::string, ClipPointer> clips;

    void PlayAudio(ClipPointer clip);
    // Throws `KeyError` when `clips` has no such name.
    void PlayNamed(const std::string& name);

    static void Describe(auto& type) {
        type.Field("single_channel", &AudioEvent::single_channel);
        type.Field("settings", &AudioEvent::settings);
        type.Field("clips", &AudioEvent::clips);
        type.Operation("PlayAudio", &AudioEvent::PlayNamed);
    }
};

class ClickAudio final : public AudioEvent, public engine::ui::IPressReceiver {
public:
    ClipPointer clip;

    void OnPointerClick(const engine::ui::PointerEvent&) override { PlayAudio(clip); }

    static void Describe(auto& type) {
        type.template Base<AudioEvent>();
        type.Field("clip", &ClickAudio::clip);
    }
};

NAMED_FLAGS(EngineState, std::int32_t, Awake = 1, Start = 2, Enable = 4)

// Plays a clip, and lowers a parameter of the mixer meanwhile.
class OverrideSound final : public engine::scene::Component {
public:
    ClipPointer clip;
    MixerGroup group;
    std::string parameter;
    // The moments at which the delay begins, each time from the start.
    EngineState state{};
    float delay = 0, fade_size = 1, low = -80, high = 0;

    void Awake() override { BeginAt(EngineState::Awake); }
    void Start() override { BeginAt(EngineState::Start); }
    void OnEnable() override { BeginAt(EngineState::Enable); }
    void OnDisable() override;

    static void Describe(auto& type) {
        type.Field("clip", &OverrideSound::clip);
        type.Field("group", &OverrideSound::group);
        type.Field("parameter", &OverrideSound::parameter);
        type.Field("state", &OverrideSound::state);
        type.Field("delay", &OverrideSound::delay);
        type.Field("fade_size", &OverrideSound::fade_size);
        type.Field("low", &OverrideSound::low);
        type.Field("high", &OverrideSound::high);
    }

private:
    void BeginAt(EngineState moment);
    engine::Routine PlayLater();
};

} // namespace ui_framework::audio
