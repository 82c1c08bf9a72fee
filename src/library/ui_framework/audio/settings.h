// The settings of the audio manager.
#pragma once

#include "engine/audio/source.h"
#include "engine/scene/world.h"

namespace ui_framework::audio {

using engine::audio::Mixer;
using engine::audio::MixerGroup;
using engine::audio::MixerSnapshot;
using engine::audio::Source;
using ClipPointer = std::shared_ptr<engine::audio::Clip>;

struct AudioSettingsContainer {
    std::shared_ptr<Mixer> mixer;
    // The group for sounds that name none.
    MixerGroup group;
    // The template of positional sources. Without it there are no positional sounds.
    engine::Ref<Source> source_3d;
};

class IAudioManagerSettings {
public:
    virtual ~IAudioManagerSettings() = default;

    // Calls `ready` at once or later.
    virtual void Initialize(std::function<void(const AudioSettingsContainer&)> ready) = 0;
    virtual int AudioSourceWarmCount() const = 0;
    // How often the manager looks for positional sounds that have ended, in seconds.
    virtual float TranslatorUpdateFrequency() const = 0;
};

class AudioManagerSettings final : public engine::Asset, public IAudioManagerSettings {
public:
    std::shared_ptr<Mixer> mixer;
    MixerGroup default_group;
    int warm_count = 4;
    std::shared_ptr<engine::scene::Template> positional_template;
    float translator_period = 0;

    void Initialize(std::function<void(const AudioSettingsContainer&)> ready) override {
        const auto* const root = positional_template ? positional_template->Root() : nullptr;
        ready({mixer, default_group, root ? root->Get<Source>() : nullptr});
    }
    int AudioSourceWarmCount() const override { return warm_count; }
    float TranslatorUpdateFrequency() const override { return translator_period; }

    static void Describe(auto& type) {
        type.Field("mixer", &AudioManagerSettings::mixer);
        type.Field("default_group", &AudioManagerSettings::default_group);
        type.Field("warm_count", &AudioManagerSettings::warm_count);
        type.Field("positional_template", &AudioManagerSettings::positional_template);
        type.Field("translator_period", &AudioManagerSettings::translator_period);
    }
};

// Its object carries the sources of all sounds that are not positional, and runs the mixer's tweens.
class AudioSourceHolder final : public engine::scene::Component {};

} // namespace ui_framework::audio
