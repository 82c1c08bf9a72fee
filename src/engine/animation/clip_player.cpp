/*
 * Plays one clip at a time by handing the runner a step for it. `Play` makes a new `Playing` with
 * its own pose, and `Advance` moves its time on, writes the pose and calls the events. A step
 * belongs to its `Playing`, and ends as soon as `playing_` holds another or none.
 */
#include "engine/animation/clip_player.h"

#include "engine/animation/runner.h"

namespace engine::animation {

void ClipPlayer::Add(std::shared_ptr<Clip> clip) {
    const auto present = std::ranges::find(clips, clip->name, &Clip::name);
    if (present == clips.end())
        clips.push_back(std::move(clip));
    else
        *present = std::move(clip);
}

bool ClipPlayer::Play(const std::string& name) {
    const auto clip = std::ranges::find(clips, name, &Clip::name);
    if (clip == clips.end()) LogWarning("animation.ClipPlayer", GetObject().name + " has no clip " + name);
    if (clip == clips.end() || !IsActiveAndEnabled()) return false;
    playing_ = std::make_shared<Playing>(*clip, Pose(GetObject(), {clip->get()}));
    // Sharing `playing` keeps the clip and pose alive through the step, even if an event stops or
    // replaces them.
    GetWorld().Part<Runner>().Add([self = Ref(this), playing = playing_](const FrameTime& step) {
        return self && self->playing_ == playing && self->Advance(*playing, step.scaled);
    });
    return true;
}

// What the clip moves or calls may stop it, or play another one.
bool ClipPlayer::Advance(Playing& playing, float seconds) {
    const Clip& clip = *playing.clip;
    const float before = std::exchange(playing.time, playing.time + seconds);
    const bool is_through = !clip.loops && playing.time >= clip.length;
    playing.pose.Show(&clip, playing.time);
    clip.CallEvents(GetObject(), before, is_through ? INFINITY : playing.time);
    // An event may have started another clip, which must not be stopped here.
    if (is_through && playing_.get() == &playing) Stop();
    return playing_.get() == &playing;
}

void ClipPlayer::Stop() {
    // Cleared first, so that a handler of `Stopped` finds the player idle and may play the next
    // clip.
    const auto stopped = std::exchange(playing_, nullptr);
    if (!stopped) return;
    const bool is_through = !stopped->clip->loops && stopped->time >= stopped->clip->length;
    // Showing no clip writes back the values from when `Play` made the pose.
    if (puts_back && !is_through) stopped->pose.Show(nullptr, 0);
    Stopped.RaiseSafely();
}

void ClipPlayer::OnEnable() {
    if (plays_when_enabled && !clips.empty()) Play(clips.front()->name);
}

} // namespace engine::animation
