/*
 * Runs tweens and sequences on a State that is shared by the handles and the step given to the
 * Runner. In each frame the step adds the time passed and calls GoTo, which waits for the delay,
 * begins, works out the round and passes the progress to Show. Finish and Stop are the two ways to
 * end, and `is_over` makes sure that one of them counts. A sequence is a State with parts, which
 * it drives through the same methods in place of the Runner.
 */
#include "engine/animation/tween.h"

#include "engine/animation/property.h"
#include "engine/animation/runner.h"
#include "engine/base/log.h"

namespace engine::animation {

using scene::SceneObject;

struct Tween::State {
    std::function<void(float part)> change; // empty in a sequence
    struct Part {
        std::shared_ptr<State> tween;
        float start;
    };
    // Starts are in seconds from the end of the sequence's own delay.
    std::vector<Part> parts;

    Ref<Object> owner;
    bool has_owner = false;
    bool is_in_sequence = false;

    float delay = 0, seconds = 0;
    Ease ease = Ease::OutQuad;
    std::optional<Curve> curve;
    int times = 1;
    Turn turn = Turn::StartOver;
    bool in_real_time = false;
    std::function<void()> on_start, on_end;

    float time = 0;
    int round = 0;
    bool has_started = false, is_over = false;
    Completion<bool> end;

    // `forever` is 0 and counts as one round here.
    float Length() const { return delay + seconds * float(std::max(times, 1)); }

    // Time never goes back, except when a sequence starts over.
    void GoTo(float now) {
        // An owner that is gone looks like none at all, so `has_owner` tells the two apart.
        if (has_owner && !owner) return Stop();
        time = now;
        if (is_over || now < delay) return;
        Begin();
        // With a delay of 0.2 and 0.5 seconds, the time 0.95 is 1.5 rounds: half of round 1.
        // Without a duration, a counted tween finishes at once.
        const float rounds = seconds > 0 ? (now - delay) / seconds : float(times);
        if (times != forever && rounds >= float(times)) return Finish();
        const int present = int(rounds);
        if (std::exchange(round, present) != present)
            for (const Part& part : parts) {
                // A frame may step over the end of a round, so the parts are brought to their last
                // values before they start again.
                part.tween->Finish();
                part.tween->StartOver();
            }
        Show(rounds - float(present), present);
    }

    void Begin() {
        if (!std::exchange(has_started, true) && on_start) on_start();
    }

    void Show(float part, int in_round) {
        // `on_start`, called just before, may already have completed or killed the tween.
        if (is_over) return;
        // Halfway through 2 seconds, a part that starts at 0.6 is sent to its own time 0.4.
        // `is_over` is tested again because a part may end the whole sequence.
        for (const Part& one : parts)
            if (!is_over && part * seconds >= one.start) one.tween->GoTo(part * seconds - one.start);
        if (!change) return;
        // Odd rounds run backwards: 0.25 becomes 0.75.
        if (turn == Turn::GoBack && in_round % 2 == 1) part = 1 - part;
        change(curve ? curve->At(part) : Eased(ease, part));
    }

    // At its last value, and everybody hears of it.
    void Finish() {
        if (has_owner && !owner) return Stop();
        if (is_over) return;
        Begin();
        for (const Part& part : parts) part.tween->Finish();
        // Passes the index of the last round, so that two rounds with GoBack end at the start
        // value.
        Show(1, std::max(times, 1) - 1);
        // Set before `on_end` runs, so a Complete or Kill from there does nothing. If `change` has
        // ended the tween meanwhile, the end is not announced twice.
        if (std::exchange(is_over, true)) return;
        // An exception must not keep `end` from being set, or whoever awaits the tween would wait
        // on.
        try {
            if (on_end) on_end();
        } catch (...) {
            LogCurrentException("animation.Tween");
        }
        end.TrySet(true);
    }
    void Stop() {
        if (std::exchange(is_over, true)) return;
        for (const Part& part : parts) part.tween->Stop();
        end.TrySet(false);
    }
    // Leaves `change` alone, so a tween made by Change starts again from the value it found the
    // first time.
    void StartOver() {
        is_over = has_started = false;
        round = 0;
        for (const Part& part : parts) part.tween->StartOver();
    }
};

Tween Start(Object* owner, float seconds, std::function<void(float part)> change) {
    scene::World* const world = scene::World::Current();
    if (!world) throw StateError("a tween needs a world");
    const auto state = std::make_shared<Tween::State>();
    state->owner = owner;
    state->has_owner = owner != nullptr;
    state->seconds = std::max(seconds, 0.f);
    state->change = std::move(change);
    // The step holds the state, which keeps the tween going without a handle. It is not called
    // here, so settings chained to the result still apply from the beginning.
    world->Part<Runner>().Add([state](const FrameTime& step) {
        // The sequence moves it from now on; a second clock would run it twice as fast.
        if (state->is_in_sequence) return false;
        if (!state->is_over) state->GoTo(state->time + (state->in_real_time ? step.real : step.scaled));
        return !state->is_over;
    });
    return Tween(state);
}

// The setters change the shared state and return another handle to it. They need a tween that came
// from Start, as a default one has no state.
Tween Tween::After(float seconds) const {
    state_->delay = seconds;
    return *this;
}
Tween Tween::With(Ease ease) const {
    state_->ease = ease;
    return *this;
}
Tween Tween::With(Curve curve) const {
    // A curve takes precedence over the easing, whichever was set last.
    state_->curve = std::move(curve);
    return *this;
}
Tween Tween::Repeat(int times, Turn turn) const {
    state_->times = times;
    state_->turn = turn;
    return *this;
}
Tween Tween::InRealTime() const {
    state_->in_real_time = true;
    return *this;
}
Tween Tween::OnStart(std::function<void()> call) const {
    state_->on_start = std::move(call);
    return *this;
}
Tween Tween::OnEnd(std::function<void()> call) const {
    state_->on_end = std::move(call);
    return *this;
}

bool Tween::IsRunning() const { return state_ && !state_->is_over; }
void Tween::Complete() const {
    if (IsRunning()) state_->Finish();
}
void Tween::Kill() const {
    if (IsRunning()) state_->Stop();
}
Task<bool> Tween::End() const { return state_ ? state_->end.Task() : Task<bool>(false); }

// Starts with no length; Take extends it.
Sequence::Sequence(Object* owner) : Tween(Start(owner, 0, {})) {}

Sequence& Sequence::Then(const Tween& tween) {
    Take(tween, state_->seconds);
    return *this;
}
Sequence& Sequence::Together(const Tween& tween) {
    Take(tween, last_start_);
    return *this;
}
// The length is read here, so the delay and the repeats of `tween` must be set before. After Then
// with 1 second and Then with 0.5, the total is 1.5; Together with 0.2 starts at 1 and leaves it
// so.
void Sequence::Take(const Tween& tween, float start) {
    if (tween.state_->times == forever) throw ArgumentError("a sequence never gets past a tween that runs forever");
    tween.state_->is_in_sequence = true;
    state_->parts.push_back({tween.state_, start});
    state_->seconds = std::max(state_->seconds, start + tween.state_->Length());
    last_start_ = start;
}

Tween MoveTo(SceneObject& object, Vector3 world_position, float seconds) {
    // The functions hold a plain reference to the object. Passing it as the owner as well stops
    // the tween before they could use a destroyed one.
    return Change(
        &object, [&object] { return object.Position(); }, [&object](Vector3 position) { object.SetPosition(position); },
        world_position, seconds);
}
Tween MoveLocallyTo(SceneObject& object, Vector3 position, float seconds) {
    return Change(
        &object, [&object] { return object.LocalPosition(); },
        [&object](Vector3 place) { object.SetLocalPosition(place); }, position, seconds);
}
Tween ScaleTo(SceneObject& object, Vector3 scale, float seconds) {
    return Change(
        &object, [&object] { return object.LocalScale(); }, [&object](Vector3 size) { object.SetLocalScale(size); },
        scale, seconds);
}
Tween ScaleTo(SceneObject& object, float scale, float seconds) {
    return ScaleTo(object, {scale, scale, object.LocalScale().z}, seconds);
}
Tween TurnTo(SceneObject& object, float degrees, float seconds) {
    return Change(
        &object, [&object] { return object.LocalRotation().ZDegrees(); },
        [&object](float angle) { object.SetLocalRotation(Rotation::Degrees(angle)); }, degrees, seconds);
}
Tween FadeTo(SceneObject& object, float alpha, float seconds) {
    const auto property = Property::FindAlpha(object);
    // Does nothing but still takes its time, so `OnEnd` and a sequence around it go on as planned.
    if (!property) return Start(&object, seconds, [](float) {});
    return Change(
        &object, [property] { return property->Read(); },
        [property](float number) {
            if (scene::Component* const changed = property->Write(number)) changed->OnAnimated();
        },
        alpha, seconds);
}

} // namespace engine::animation
