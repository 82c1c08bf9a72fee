// The one way to play a sound: on any free source, or in a channel, where it takes the place of the one before.
//
//     AudioManager::Current().Play(knock, {.volume = 0.5f});
//     AudioManager::Current().PlayInChannel(rain, "weather", {.loop = true, .group_id = "outside"});
//     AudioManager::Current().StopGroup("outside");
#pragma once

#include "library/ui_framework/audio/channelised_dictionary.h"
#include "library/ui_framework/audio/mixer_controller.h"
#include "library/ui_framework/audio/translation.h"
#include "library/ui_framework/logger/logger.h"

namespace ui_framework::audio {

// How one sound plays.
struct AudioSourceContext {
    float volume = 1;
    // Only in a channel.
    bool loop = false;
    // How much further than usual a positional sound is heard.
    float distance_multiplier = 1;
    // None is the default one.
    MixerGroup group;
    // By which it can be stopped together with others.
    std::string group_id;
};

class AudioManager {
public:
    ~AudioManager();
    AudioManager(const AudioManager&) = delete;
    // The one of the running program; throws when there is none.
    static AudioManager& Current();
    static bool IsInit() { return current_ != nullptr; }
    // Not before it is built, nor while the scene is taken down.
    static bool CanPlay() { return current_ && current_->holder_; }

    // Nothing without a clip.
    void Play(ClipPointer clip, const AudioSourceContext& context = {});
    // No clip silences the channel. A loop that is asked for again plays on. An empty channel is any free source.
    void PlayInChannel(ClipPointer clip, const std::string& channel, const AudioSourceContext& context = {});

    // From where the parent is, for as long as it is active. Throw `ArgumentError` without a parent, the first one also
    // without a clip.
    using Parent = engine::scene::SceneObject*;
    void Play3D(ClipPointer clip, Parent parent, const AudioSourceContext& context = {});
    void Play3DInChannel(ClipPointer clip, const std::string& channel, Parent parent,
                         const AudioSourceContext& context = {});

    // Every source whose last sound had this id.
    void StopGroup(const std::string& group_id);
    void SetLoopInChannel(const std::string& channel, bool loop);

    // Plays the clip while the parameter dips.
    void PlaySoundWhileMuteExposedParameter(ClipPointer clip, MixerGroup group, const std::string& parameter,
                                            float fade_size, Bounds bounds);
    // Throws `StateError` until the settings have answered, as all of the above do.
    AudioMixerController& MixerController() { return Ready().mixer_controller; }
    const MixerGroup& DefaultMixerGroup() { return Ready().settings.group; }

private:
    friend class AudioManagerBuilder;
    AudioManager(AudioSourceHolder& holder, std::shared_ptr<IAudioManagerSettings> settings,
                 std::shared_ptr<logger::ILogger> logger);

    // What there is once the settings have answered.
    struct Equipment {
        Equipment(AudioSettingsContainer container, const IAudioManagerSettings& settings, AudioSourceHolder& holder);
        AudioSettingsContainer settings;
        ChannelisedDictionary sources, sources_3d;
        AudioTranslationManager translation;
        AudioMixerController mixer_controller;
    };
    Equipment& Ready();
    void PlayInternal(ClipPointer clip, const std::string& channel, Parent parent, AudioSourceContext context);
    void PlaySource(Source& source, ClipPointer clip, const AudioSourceContext& context);

    inline static AudioManager* current_ = nullptr;
    engine::Ref<AudioSourceHolder> holder_;
    std::shared_ptr<IAudioManagerSettings> settings_;
    std::shared_ptr<logger::ILogger> logger_;
    // Shared with the call-back of the settings, which may come after the manager's end.
    std::shared_ptr<std::optional<Equipment>> equipment_ = std::make_shared<std::optional<Equipment>>();
    std::map<std::int32_t, std::pair<engine::Ref<Source>, std::string>> group_ids_; // by the id of the source
};

class AudioManagerBuilder {
public:
    static AudioManagerBuilder New() { return {}; }

    AudioManagerBuilder& WithSettings(std::shared_ptr<IAudioManagerSettings> settings);
    // Without one it makes an object of its own.
    AudioManagerBuilder& WithSourceHolder(engine::scene::SceneObject& object);
    // Without either of them nothing is written; the first one writes errors only.
    AudioManagerBuilder& WithEngineLogger();
    AudioManagerBuilder& WithLogger(std::shared_ptr<logger::ILogger> logger);

    // The `Current` one for as long as it lives. Throws `StateError` when there is one already.
    std::unique_ptr<AudioManager> Build() const;

private:
    std::shared_ptr<IAudioManagerSettings> settings_ = std::make_shared<AudioManagerSettings>();
    std::optional<engine::Ref<AudioSourceHolder>> holder_;
    std::shared_ptr<logger::ILogger> logger_ = std::make_shared<logger::FakeLogger>();
};

} // namespace ui_framework::audio
