/*
 * Runs gradual changes as routines on the holder, which write `value_at(time)` to the mixer step
 * by step. The public methods only shape that function; `AddTween` keeps one routine for each
 * mixer and parameter in `tweens_`.
 */
#include "library/ui_framework/audio/mixer_controller.h"

namespace ui_framework::audio {

static constexpr float step_seconds = 0.1f, steps_a_second = 10;

static float ValueOf(const std::shared_ptr<Mixer>& mixer, const std::string& name) {
    return mixer ? mixer->Get(name).value_or(0) : 0;
}

// The routines use `tweens_` and captured `this` pointers, so they must end before the controller
// does. This stops every routine of the holder.
AudioMixerController::~AudioMixerController() {
    if (holder_) holder_->StopAllRoutines();
}

void AudioMixerController::ChangeMixerParameter(const MixerPointer& mixer, const std::string& name, float value) {
    if (mixer) mixer->Set(name, value);
}

float AudioMixerController::GetMixerParameterValue(const std::string& name) const { return ValueOf(mixer_, name); }

void AudioMixerController::SmoothExposedParameter(const MixerPointer& mixer, const std::string& name, Course course) {
    const float start = course.start.value_or(ValueOf(mixer, name));
    AddTween({mixer, name, course.seconds, [=](float time) {
                  // The first case also avoids a division by zero when `seconds` is 0. From -80 to
                  // 0 in 0.4 seconds, the step at 0.1 gives -60.
                  return time >= course.seconds ? course.target
                                                : start + (course.target - start) * (time / course.seconds);
              }});
}

void AudioMixerController::StartGroupsFading(const std::string& falling, const std::string& rising, float seconds,
                                             Fading fading, Bounds bounds) {
    if (seconds <= 0) {
        SmoothExposedParameter(falling, {.target = bounds.low});
        SmoothExposedParameter(rising, {.target = bounds.high});
        return;
    }
    const float rate = (bounds.high - bounds.low) / seconds;
    // Returns the distance covered so far. Taking turns from -80 to 0 in 4 seconds, the rate is
    // 20: after 1 second the rising one is at -40 and the falling one still at 0; after 3 seconds
    // they are at 0 and -40.
    const auto way = [=](float time, float wait) {
        return rate * (fading == Fading::TakeTurns ? std::clamp(2 * time - wait, 0.f, seconds) : time);
    };
    AddTween({mixer_, falling, seconds, [=](float time) { return bounds.high - way(time, seconds); }});
    AddTween({mixer_, rising, seconds, [=](float time) { return bounds.low + way(time, 0); }});
}

void AudioMixerController::Dip(const std::string& name, float length, float fade_size, Bounds bounds) {
    const float low = bounds.low, high = bounds.high;
    // For a length of 5 and a fade size of 3, `fade` becomes 2.5 and `hold` 0.
    const float fade = std::clamp(fade_size, 0.f, length / 2), hold = length - 2 * fade;
    const float rate = fade > 0 ? steps_a_second * (high - low) / (length * fade) : 0;
    const auto down = [=](float time) { return fade > 0 ? std::max(high - rate * time, low) : low; };
    const auto up = [=](float time) { return std::min(low + rate * std::clamp(time - hold, 0.f, fade), high); };
    // The second tween starts from the completion of the first, so a new tween of the parameter
    // during the fall cancels the rise too.
    AddTween({mixer_, name, fade, down, [=, this] {
                  ChangeMixerParameter(name, low);
                  AddTween({mixer_, name, hold + fade, up, [=, this] { ChangeMixerParameter(name, high); }});
              }});
}

void AudioMixerController::FadeMixerSnapshots(const std::vector<AudioSnapshotFadeModel>& models, float seconds) {
    std::vector<Mixer::Part> parts;
    for (const auto& [snapshot, weight] : models) parts.push_back({snapshot.name, weight});
    if (mixer_) mixer_->MoveTo(parts, seconds);
}

void AudioMixerController::AddTween(ParameterTween tween) {
    if (!tween.mixer || !holder_) return;
    // Taken before `tween` is moved from. The old routine is stopped before the new one starts, so
    // two never write the same parameter.
    const std::pair key(tween.mixer.get(), tween.name);
    if (const auto running = tweens_.extract(key)) holder_->StopRoutine(running.mapped());
    if (const auto started = holder_->StartRoutine(TweenExposedParameter(std::move(tween)))) tweens_[key] = started;
}

engine::Routine AudioMixerController::TweenExposedParameter(ParameterTween tween) {
    // Because of `<=` a length of 0 still writes once.
    for (float time = 0; time <= tween.seconds;) {
        time += step_seconds;
        tween.mixer->Set(tween.name, tween.value_at(time));
        co_await engine::Seconds(step_seconds);
    }
    // Must come before `completed`, which may add a tween under the same key: `AddTween` would
    // otherwise find this routine and stop it while it is running.
    tweens_.erase({tween.mixer.get(), tween.name});
    if (tween.completed) tween.completed();
}

} // namespace ui_framework::audio
