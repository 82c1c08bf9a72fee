/*
 * Moves positional sources along with the objects that make the sound. Link takes a translator
 * from the pool, puts it below the parent and subscribes the source to its events: Update reports
 * new positions, and OnDisable silences the source. Run, a routine on the pattern object, looks
 * for sources that are gone or have ended and lets ReleaseIf return their translators.
 */
#include "library/ui_framework/audio/translation.h"

#include "engine/scene/world.h"
#include "library/ui_framework/pool/pool_manager.h"

namespace ui_framework::audio {

using engine::Ref;
using engine::audio::Source;
using pool::PoolManager;

void AudioPositionTranslator::Update(float) {
    const engine::Vector3 position = GetObject().Position();
    if (std::exchange(last_position_, position) != position) PositionChanged.Raise(position);
}

AudioTranslationManager::AudioTranslationManager(float period) {
    engine::scene::SceneObject& object = engine::scene::World::Current()->New("AudioPositionTranslator");
    object.KeepAcrossScenes();
    pattern_ = object.Add<AudioPositionTranslator>();
    PoolManager::Current().Warm(object, 4);
    pattern_->StartRoutine(Run(period));
}

AudioTranslationManager::~AudioTranslationManager() {
    if (pattern_) pattern_->GetObject().Destroy();
}

void AudioTranslationManager::Link(Source& source, engine::scene::SceneObject& parent) {
    // A source has at most one link. Otherwise its former translator would go on moving it too.
    ReleaseIf([&](const AudioSource3D& link) { return link.source == Ref(source); });

    auto& translator = PoolManager::Current().Instantiate(*pattern_, &parent);
    translator.GetObject().SetLocalPosition({});
    // Set the position at once. A translator reports only changes, so a reused copy whose last
    // position equals this one would raise nothing.
    source.GetObject().SetPosition(parent.Position());

    AudioSource3D& link = links_.emplace_back();
    link.source = source;
    link.translator = translator;
    link.subscriptions += translator.PositionChanged.Subscribe([source = link.source](engine::Vector3 position) {
        if (source) source->GetObject().SetPosition(position);
    });
    link.subscriptions += translator.TranslatorDestroyed.Subscribe([source = link.source] {
        if (!source) return;
        source->SetClip(nullptr);
        source->loops = false;
    });
}

engine::Routine AudioTranslationManager::Run(float period) {
    while (true) {
        if (!links_.empty())
            ReleaseIf([](const AudioSource3D& link) { return !link.source || !link.source->IsPlaying(); });
        co_await engine::Seconds(period);
    }
}

void AudioTranslationManager::ReleaseIf(const std::function<bool(const AudioSource3D&)>& is_over) {
    for (auto link = links_.begin(); link != links_.end();) {
        if (!is_over(*link)) {
            ++link;
            continue;
        }
        // Remove the link before the translator falls asleep, because that would silence the source.
        const Ref<AudioPositionTranslator> translator = link->translator;
        // Erasing destroys the entry, hence the copied reference above. It also yields the next
        // link, so this path needs no increment.
        link = links_.erase(link);
        if (translator) PoolManager::Current().Destroy(translator->GetObject());
    }
}

} // namespace ui_framework::audio
