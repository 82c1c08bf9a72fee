// Lets positional sounds follow the objects that make them.
#pragma once

#include <list>

#include "engine/audio/source.h"
#include "engine/base/event.h"
#include "engine/scene/scene_object.h"

namespace ui_framework::audio {

// Reports the position of the object that makes the sound. The audio source itself is no child of that object, since it
// must not be destroyed with it.
class AudioPositionTranslator final : public engine::scene::Component {
public:
    engine::Event<engine::Vector3> PositionChanged;
    // Raised when the object becomes inactive or is destroyed.
    engine::Event<> TranslatorDestroyed;

    void Update(float seconds) override;
    void OnDisable() override { TranslatorDestroyed.Raise(); }

private:
    engine::Vector3 last_position_;
};

class AudioTranslationManager {
public:
    // Every `period` seconds, the translators of sounds that have ended go back to the pool.
    explicit AudioTranslationManager(float period);
    ~AudioTranslationManager();
    AudioTranslationManager(const AudioTranslationManager&) = delete;

    // Makes the source follow `parent` instead of whatever it followed before. It falls silent when `parent` becomes
    // inactive.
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
