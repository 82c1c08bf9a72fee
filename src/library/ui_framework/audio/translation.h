// Lets positional sounds follow the objects that make them.
#pragma once

#include <list>

#include "engine/audio/source.h"
#include "engine/base/event.h"
#include "engine/scene/scene_object.h"

namespace ui_framework::audio {

// Rides on the object in place of the source, which must not go down with it.
class AudioPositionTranslator final : public engine::scene::Component {
public:
    engine::Event<engine::Vector3> PositionChanged;
    // The object was hidden or destroyed.
    engine::Event<> TranslatorDestroyed;

    void Update(float seconds) override;
    void OnDisable() override { TranslatorDestroyed.Raise(); }

private:
    engine::Vector3 last_position_;
};

class AudioTranslationManager {
public:
    // Translators of sounds that have ended go back to their pool every so many seconds.
    explicit AudioTranslationManager(float period);
    ~AudioTranslationManager();
    AudioTranslationManager(const AudioTranslationManager&) = delete;

    // In place of whatever it followed before. It falls silent when the parent goes.
    void Link(engine::audio::Source& source, engine::scene::SceneObject& parent);

private:
    struct AudioSource3D {
        engine::Ref<engine::audio::Source> source;
        engine::Ref<AudioPositionTranslator> translator;
        engine::Subscriptions subscriptions;
    };
    engine::Routine Run(float period);
    void ReleaseIf(const std::function<bool(const AudioSource3D&)>& is_over);

    engine::Ref<AudioPositionTranslator> pattern_;
    std::list<AudioSource3D> links_;
};

} // namespace ui_framework::audio
