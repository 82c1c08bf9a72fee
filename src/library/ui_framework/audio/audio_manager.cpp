/*
 * Turns requests for sounds into sources that play them. The play calls meet in `PlayInternal`,
 * which fills in the default mixer group, takes a source from the plain or the positional pool,
 * notes its group id and hands it to `PlaySource`. The pools and the mixer controller are made
 * only when the settings call back, so a manager can exist while `Ready` still throws. The builder
 * refuses a second manager, because `Current` rests on one static pointer.
 */
#include "library/ui_framework/audio/audio_manager.h"

#include <fmt/format.h>

#include "library/ui_framework/pool/pool_manager.h"

namespace ui_framework::audio {

using engine::Ref;

namespace {

constexpr std::string_view tag = "[Audio Manager]";

class DefaultLogger final : public logger::ILogger {
public:
    void Log(std::string_view, std::string_view) override {}
    void LogError(std::string_view tag, std::string_view message) override {
        engine::LogError("audio.DefaultLogger", fmt::format("{} {}", tag, message));
    }
};

// Plain sources are components on the holder's one object. The reference turns null with the
// holder, so a late request ends in an exception and not in a dangling access.
Source& NewSource(Ref<AudioSourceHolder> holder) {
    if (!holder) throw engine::NullError("AudioManager holder was destroyed.");
    return holder->GetObject().Add<Source>();
}

// A positional source needs an object of its own, because it follows its parent. The dictionary
// keeps it for later sounds, so it has to outlast the scene.
Source& NewSource3D(const Source& pattern) {
    Source& source = pool::PoolManager::Current().Instantiate(pattern);
    source.GetObject().KeepAcrossScenes();
    return source;
}

} // namespace

// `settings` must stay the first member: `mixer_controller` is built from it, and the positional
// factory reads it later through `this`. Because of that captured `this` the object must not be
// moved; `emplace` builds it in its final place.
AudioManager::Equipment::Equipment(AudioSettingsContainer container, const IAudioManagerSettings& given,
                                   AudioSourceHolder& holder)
    : settings(std::move(container)),
      sources([holder = Ref(holder)]() -> Source& { return NewSource(holder); }),
      sources_3d([this]() -> Source& { return NewSource3D(*settings.source_3d); }),
      translation(given.TranslatorUpdateFrequency()),
      mixer_controller(settings.mixer, holder) {
    sources.Warm(given.AudioSourceWarmCount());
    // Only the template pool is warmed. `sources_3d` itself stays empty until the first positional
    // sound asks for a source.
    if (settings.source_3d)
        pool::PoolManager::Current().Warm(settings.source_3d->GetObject(), given.AudioSourceWarmCount());
}

AudioManager::AudioManager(AudioSourceHolder& holder, std::shared_ptr<IAudioManagerSettings> settings,
                           std::shared_ptr<logger::ILogger> logger)
    : holder_(holder), settings_(std::move(settings)), logger_(std::move(logger)) {
    // The answer may come at once or after the manager is gone. Only the manager holds
    // `equipment_` strongly, so a successful `lock` proves that `this` is still valid. If the
    // holder is gone, nothing is built.
    settings_->Initialize([this, weak = std::weak_ptr(equipment_)](const AudioSettingsContainer& container) {
        if (const auto equipment = weak.lock(); equipment && holder_)
            equipment->emplace(container, *settings_, *holder_);
    });
    // Set last: if `Initialize` throws, no destructor runs that would reset the pointer.
    current_ = this;
}

AudioManager::~AudioManager() { current_ = nullptr; }

AudioManager& AudioManager::Current() {
    if (!current_) throw engine::StateError("Audio Manager not initialized. Use AudioManagerBuilder.Build before");
    return *current_;
}

AudioManager::Equipment& AudioManager::Ready() {
    // The shared pointer is filled from the start, so the test is for the optional inside it.
    if (!*equipment_) throw engine::StateError("the settings of the audio manager have not answered yet");
    return **equipment_;
}

void AudioManager::Play(ClipPointer clip, const AudioSourceContext& context) {
    // Even for a null clip `PlayInternal` would take a free source out of its old channel, so that
    // case ends here.
    if (clip) PlayInternal(std::move(clip), "", nullptr, context);
}

void AudioManager::PlayInChannel(ClipPointer clip, const std::string& channel, const AudioSourceContext& context) {
    PlayInternal(std::move(clip), channel, nullptr, context);
}

void AudioManager::Play3D(ClipPointer clip, Parent parent, const AudioSourceContext& context) {
    if (!clip) throw engine::ArgumentError("clip");
    Play3DInChannel(std::move(clip), "", parent, context);
}

void AudioManager::Play3DInChannel(ClipPointer clip, const std::string& channel, Parent parent,
                                   const AudioSourceContext& context) {
    // Has to come before `PlayInternal`, where a null parent selects the plain pool.
    if (!parent) throw engine::ArgumentError("parent");
    // The factory of `sources_3d` dereferences the template, so the call must end here without
    // one.
    if (!Ready().settings.source_3d) return logger_->LogError(tag, "A positional sound needs a positional template");
    PlayInternal(std::move(clip), channel, parent, context);
}

void AudioManager::PlayInternal(ClipPointer clip, const std::string& channel, Parent parent,
                                AudioSourceContext context) {
    Equipment& equipment = Ready();
    if (!context.group) context.group = equipment.settings.group;
    if (!context.group) logger_->LogError(tag, "For the best project audio control all audio must play in a mixer");
    // A loop without a channel could not be replaced by name, and its source would not become free
    // again by itself.
    if (channel.empty()) context.loop = false;

    // Each pool has its own channels, so the same name can stand for two sources. A positional
    // channel is silenced by `Play3DInChannel` without a clip, not by `PlayInChannel`.
    ChannelisedDictionary& sources = parent ? equipment.sources_3d : equipment.sources;
    const Ref<Source> source = channel.empty() ? sources.Get() : sources.GetChannel(channel);
    if (!source) return;
    // Written before the check for a running loop, so that a loop that goes on still takes the new
    // group id. A reused source forgets its earlier id.
    group_ids_[source->InstanceId()] = {source, context.group_id};
    if (source->loops && context.loop && source->GetClip() == clip) return;

    if (parent) equipment.translation.Link(*source, *parent);
    PlaySource(*source, clip, context);
    const std::string where = channel.empty() ? "" : fmt::format(R"( in the channel "{}")", channel);
    logger_->Log(tag,
                 clip ? fmt::format(R"(Play "{}" clip{} for mixer group "{}")", clip->name, where, context.group.name)
                      : fmt::format(R"(Stop channel "{}")", channel));
}

void AudioManager::PlaySource(Source& source, ClipPointer clip, const AudioSourceContext& context) {
    source.SetClip(std::move(clip));
    source.group = context.group;
    source.volume = context.volume;
    source.loops = context.loop;
    if (const Ref<Source> pattern = Ready().settings.source_3d) {
        // Computed from the template and not from the source, so factors do not pile up on a
        // reused source: 20 in the template and a factor of 0.5 give 10 each time.
        source.minimum_distance = pattern->minimum_distance * context.distance_multiplier;
        source.maximum_distance = pattern->maximum_distance * context.distance_multiplier;
    }
    source.Play();
}

void AudioManager::StopGroup(const std::string& group_id) {
    // Sounds without a group id are stored with an empty one, so an empty argument would stop them
    // all.
    if (group_id.empty()) return;
    for (const auto& [source, id] : group_ids_ | std::views::values)
        if (source && id == group_id) source->SetClip(nullptr);
    logger_->Log(tag, fmt::format(R"(Stop all source with id "{}")", group_id));
}

// Reaches only the plain pool. The value holds until the next sound starts in the channel, since
// `PlaySource` writes `loops` anew.
void AudioManager::SetLoopInChannel(const std::string& channel, bool loop) {
    if (const Ref<Source> source = Ready().sources.GetChannel(channel))
        source->loops = loop;
    else
        logger_->LogError(tag, fmt::format("Trying to set loop value ({} to channel {}, but channel doesn'texits)",
                                           loop ? "True" : "False", channel));
}

void AudioManager::PlaySoundWhileMuteExposedParameter(ClipPointer clip, MixerGroup group, const std::string& parameter,
                                                      float fade_size, Bounds bounds) {
    Play(clip, {.group = std::move(group)});
    MixerController().Dip(parameter, clip ? clip->Length() : 0, fade_size, bounds);
}

// ---- the builder

AudioManagerBuilder& AudioManagerBuilder::WithSettings(std::shared_ptr<IAudioManagerSettings> settings) {
    // Null keeps the default, so the manager can use the pointer without a test.
    if (settings) settings_ = std::move(settings);
    return *this;
}
AudioManagerBuilder& AudioManagerBuilder::WithSourceHolder(engine::scene::SceneObject& object) {
    holder_ = object.Add<AudioSourceHolder>();
    return *this;
}
AudioManagerBuilder& AudioManagerBuilder::WithEngineLogger() { return WithLogger(std::make_shared<DefaultLogger>()); }
AudioManagerBuilder& AudioManagerBuilder::WithLogger(std::shared_ptr<logger::ILogger> logger) {
    if (logger) logger_ = std::move(logger);
    return *this;
}

std::unique_ptr<AudioManager> AudioManagerBuilder::Build() const {
    if (AudioManager::IsInit()) throw engine::StateError("Audio Manager is build already");
    // An empty optional means that no holder was given; a null reference inside it means that the
    // given object has been destroyed since.
    if (holder_ && !*holder_) throw engine::ArgumentError("_holder");
    const auto own_holder = []() -> AudioSourceHolder& {
        engine::scene::SceneObject& object = engine::scene::World::Current()->New("AudioSourceHolder");
        object.KeepAcrossScenes();
        return object.Add<AudioSourceHolder>();
    };
    // `std::make_unique` cannot reach the private constructor. `own_holder` runs only when no
    // holder was given, so no spare object is created.
    return std::unique_ptr<AudioManager>(new AudioManager(holder_ ? **holder_ : own_holder(), settings_, logger_));
}

} // namespace ui_framework::audio
