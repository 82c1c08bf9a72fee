// The two ways in which a loaded clip reaches the audio manager.
#pragma once

#include "engine/animation/tween.h"
#include "game/sound/api/audio_data.h"

namespace sound {

using ClipPointer = std::shared_ptr<engine::audio::Clip>;

// Effects, which may refuse to follow themselves too closely.
class SoundsPlayer {
public:
    void Play(const ClipPointer& clip, const AudioClipAdditionalData& settings, const MixerGroup& group,
              const std::string& group_id);

private:
    std::map<std::string, float> last_played_; // by the name of the clip
};

// Music: each piece rises on the next track while the one before sinks on its own.
class MusicPlayer {
public:
    MusicPlayer() = default;
    explicit MusicPlayer(const CommonAudioDataProvider& data);

    // The piece that plays is not begun again.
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
