/*
 * Hands loaded clips to the audio manager, with different rules for effects and for music. An
 * effect is dropped if its settings ask for that and the same clip was played too recently. Music
 * walks around a ring of mixer tracks: a new piece starts on the next track and fades in while the
 * old track fades out, and the old group is stopped at the end.
 */
#include "game/sound/players.h"

#include "library/ui_framework/audio/audio_manager.h"

namespace sound {

using engine::animation::Tween;
using ui_framework::audio::AudioManager;

static void PlayInChannel(const ClipPointer& clip, const AudioClipAdditionalData& settings, const MixerGroup& group,
                          const std::string& group_id) {
    AudioManager::Current().PlayInChannel(
        clip, settings.channel,
        {.volume = settings.volume, .loop = settings.loop, .group = group, .group_id = group_id});
}

void SoundsPlayer::Play(const ClipPointer& clip, const AudioClipAdditionalData& settings, const MixerGroup& group,
                        const std::string& group_id) {
    const float now = engine::scene::World::Current()->Time();
    const auto last = last_played_.find(clip->name);
    // With a delay of 0.1, a clip played at 5.0 is early at 5.05 and not at 5.2. The bound is
    // inclusive, so even a delay of 0 catches a second request at the same time.
    const bool is_early = last != last_played_.end() && now - last->second <= settings.min_repeat_sound_delay;
    if (settings.skip_repeated_sound && is_early) return;
    PlayInChannel(clip, settings, group, group_id);
    // Noted only for a sound that was really played, so skipped requests don't prolong the delay.
    last_played_[clip->name] = now;
}

MusicPlayer::MusicPlayer(const CommonAudioDataProvider& data) : switch_(data.switch_music) {
    for (const auto& [track, parameter] : data.music_track.swapchain) {
        const auto* const volume = data.audio_mixer.FindParameter(parameter);
        // A track whose parameter is unknown keeps its place in the ring as an empty entry; Fade
        // checks for its missing mixer.
        swapchain_.push_back(volume ? TrackData{track, *volume} : TrackData());
    }
}

void MusicPlayer::Play(const ClipPointer& clip, const AudioClipAdditionalData& settings) {
    if (clip == current_clip_ || swapchain_.empty()) return;
    // Ends a crossing still under way before the tracks change roles, so that two fades don't pull
    // at one volume.
    crossing_.Complete();

    const TrackData& sinking = swapchain_[current_track_];
    // With two tracks the pieces go to 1, 0, 1 and so on, as the index moves before it is used.
    current_track_ = (current_track_ + 1) % swapchain_.size();
    const TrackData& rising = swapchain_[current_track_];
    const std::string ending_group_id = std::exchange(current_group_id_, rising.volume.name);
    current_clip_ = clip;

    PlayInChannel(clip, settings, rising.track, current_group_id_);
    crossing_ = engine::animation::Sequence()
                    .Then(Fade(rising, rising.volume.max))
                    .Together(Fade(sinking, sinking.volume.min))
                    .OnEnd([ending_group_id] { AudioManager::Current().StopGroup(ending_group_id); });
}

Tween MusicPlayer::Fade(const TrackData& track, float volume) const {
    // Mixer and name are captured as copies, because the fade runs on after this call and must not
    // depend on the track entry.
    const auto get = [mixer = track.track.mixer, name = track.volume.name] {
        return mixer ? mixer->Get(name).value_or(0) : 0.f;
    };
    const auto set = [mixer = track.track.mixer, name = track.volume.name](float value) {
        if (mixer) mixer->Set(name, value);
    };
    return engine::animation::Change(nullptr, get, set, volume, switch_.duration).With(switch_.easing);
}

} // namespace sound
