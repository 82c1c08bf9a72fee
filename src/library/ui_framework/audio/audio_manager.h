// Plays all sounds: either on any free source, or in a channel, where a new sound replaces the one before.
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

// Settings with which a sound is played.
struct AudioSourceContext {
    float volume = 1;
    // Ignored without a channel: only sounds in a channel can loop.
    bool loop = false;
    // A factor for the distance at which a positional sound can be heard.
    float distance_multiplier = 1;
    // Without a group the sound plays in the default one.
    MixerGroup group;
    // Sounds with the same id can be stopped together by `StopGroup`.
    std::string group_id;
};

class AudioManager {
public:
    ~AudioManager();
    AudioManager(const AudioManager&) = delete;
    // The current audio manager. Throws `StateError` when none was built.
    static AudioManager& Current();
    static bool IsInit() { return current_ != nullptr; }
    // False before the manager is built, and while the scene is being destroyed.
    static bool CanPlay() { return current_ && current_->holder_; }

    // Plays the clip on any free source. Does nothing without a clip.
    void Play(ClipPointer clip, const AudioSourceContext& context = {});
    // Plays the clip in place of the channel's present sound. Without a clip the channel falls silent. A loop that is
    // already playing goes on. An empty channel name means any free source.
    void PlayInChannel(ClipPointer clip, const std::string& channel, const AudioSourceContext& context = {});

    // Positional sounds. They follow the parent and end when it becomes inactive. Both throw `ArgumentError` without a
    // parent, and `Play3D` also without a clip.
    using Parent = engine::scene::SceneObject*;
    void Play3D(ClipPointer clip, Parent parent, const AudioSourceContext& context = {});
    void Play3DInChannel(ClipPointer clip, const std::string& channel, Parent parent,
                         const AudioSourceContext& context = {});

    // Stops every source whose last sound had this group id.
    void StopGroup(const std::string& group_id);
    void SetLoopInChannel(const std::string& channel, bool loop);

    // Plays the clip, and lowers a parameter of the mixer meanwhile.
    void PlaySoundWhileMuteExposedParameter(ClipPointer clip, MixerGroup group, const std::string& parameter,
                                            float fade_size, Bounds bounds);
    // Throws `StateError` until the settings have called back. So do all operations above.
    AudioMixerController& MixerController() { return Ready().mixer_controller; }
    const MixerGroup& DefaultMixerGroup() { return Ready().settings.group; }

private:
    friend class AudioManagerBuilder;
    AudioManager(AudioSourceHolder& holder, std::shared_ptr<IAudioManagerSettings> settings,
                 std::shared_ptr<logger::ILogger> logger);

    // Everything that can only be made once the settings have called back.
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
    // Shared with the callback of the settings, which may come after the manager was destroyed.
    std::shared_ptr<std::optional<Equipment>> equipment_ = std::make_shared<std::optional<Equipment>>();
    // by the id of the source: the source and the group id of its last sound
    std::map<std::int32_t, std::pair<engine::Ref<Source>, std::string>> group_ids_;
};

class AudioManagerBuilder {
public:
    static AudioManagerBuilder New() { return {}; }

    AudioManagerBuilder& WithSettings(std::shared_ptr<IAudioManagerSettings> settings);
    // By default the manager creates a scene object for its sources.
    AudioManagerBuilder& WithSourceHolder(engine::scene::SceneObject& object);
    // By default nothing is logged. The engine's logger writes only errors.
    AudioManagerBuilder& WithEngineLogger();
    AudioManagerBuilder& WithLogger(std::shared_ptr<logger::ILogger> logger);

    // The new manager is `AudioManager::Current` as long as it lives. Throws `StateError` when there is one already.
    std::unique_ptr<AudioManager> Build() const;

private:
    std::shared_ptr<IAudioManagerSettings> settings_ = std::make_shared<AudioManagerSettings>();
    std::optional<engine::Ref<AudioSourceHolder>> holder_;
    std::shared_ptr<logger::ILogger> logger_ = std::make_shared<logger::FakeLogger>();
};

} // namespace ui_framework::audio
