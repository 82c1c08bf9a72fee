// Let templates play clips that they hold themselves, without any code.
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

// Plays whenever it is enabled, and whenever an animation writes into it.
class AudioAnimator final : public engine::scene::Component {
public:
    ClipPointer clip;
    // On the source of its own object, whatever the settings say.
    bool custom_source = false;
    AudioClipSettings settings;
    // Only in a channel.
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

// Plays the clip that a call hands it.
class AudioEvent : public engine::scene::Component {
public:
    // A sound cuts off the one that this component played before.
    bool single_channel = false;
    AudioClipSettings settings;
    // A template's call can't hand over a clip: it names one of these, ". PlayAudio creak".
    std::map<std::string, ClipPointer> clips;

    void PlayAudio(ClipPointer clip);
    // Throws `KeyError` for another name.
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
    // When it begins to count the delay, each time anew.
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
