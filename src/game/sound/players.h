// The two ways in which a loaded clip reaches the audio manager.
#pragma once

#include "engine/animation/tween.h"
#include "game/sound/api/audio_data.h"

namespace sound {

using ClipPointer = std::shared_ptr<engine::audio::Clip>;

// Plays effects. Some are skipped when they were played a moment ago.
class SoundsPlayer {
public:
    void Play(const ClipPointer& clip, const AudioClipAdditionalData& settings, const MixerGroup& group,
              const std::string& group_id);

private:
    std::map<std::string, float> last_played_; // by the name of the clip
};

// Plays music. Each piece fades in on the next track while the one before fades out on its own.
class MusicPlayer {
public:
    MusicPlayer() = default;
    explicit MusicPlayer(const CommonAudioDataProvider& data);

    // Does nothing when this piece is playing already.
    void Play(const ClipPointer& clip, const AudioClipAdditionalData& settings);

private:
    struct TrackData {
        MixerGroup track;
        AudioMixerParameterData volume;
    };
    engine::animation::Tween Fade(const TrackData& track, float volume) const;

    std::vector<TrackData> swapchain_;
    SwitchMusicModel switch_;
    std::size_t current_track_ = 0;
    ClipPointer current_clip_;
    std::string current_group_id_;
    engine::animation::Tween crossing_;
};

} // namespace sound
