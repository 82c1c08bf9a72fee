// One sentence that changes something over time:
//
//     MoveTo(board, {0, 4}, 0.5f).With(Ease::OutBack).After(0.2f);
//     FadeTo(hint, 0, 0.3f).OnEnd([] { ... });
//     if (co_await ScaleTo(star, 1.2f, 0.1f)) ...
//     Sequence(star).Then(ScaleTo(star, 1.2f, 0.1f)).Then(ScaleTo(star, 1, 0.2f)).Together(FadeTo(glow, 0, 0.2f));
//
// It starts from the value that it finds when its delay is over, and ends without a word when its owner is destroyed.
// Whether the owner is active does not matter to it.
#pragma once

#include "engine/animation/curve.h"
#include "engine/scene/world.h"

namespace engine::animation {

// A handle to a running tween, which goes on when the handle is destroyed.
class Tween {
public:
    Tween() = default;

    // --- how it runs, said before it starts ---
    Tween After(float seconds) const;
    // Sets the easing, which is otherwise `Ease::OutQuad`.
    Tween With(Ease ease) const;
    Tween With(Curve curve) const;
    enum class Turn { StartOver, GoBack };
    // `forever` or a number of times. A sequence always starts over.
    static constexpr int forever = 0;
    Tween Repeat(int times, Turn turn = Turn::StartOver) const;
    // Ignores the world's time scale.
    Tween InRealTime() const;
    Tween OnStart(std::function<void()> call) const;
    Tween OnEnd(std::function<void()> call) const;

    // --- its end ---
    bool IsRunning() const;
    // Jumps to the final value, and ends as if the time were over.
    void Complete() const;
    // Stops with the present value, without calling `OnEnd`.
    void Kill() const;
    // `co_await tween` waits for the end. The result is false when the tween was killed or its owner destroyed.
    auto operator co_await() const { return End().operator co_await(); }

private:
    friend class Sequence;
    struct State;
    friend Tween Start(Object* owner, float seconds, std::function<void(float part)> change);

    explicit Tween(std::shared_ptr<State> state) : state_(std::move(state)) {}
    Task<bool> End() const;

    std::shared_ptr<State> state_;
};

// Calls `change` every frame with the eased progress, from 0 to 1. All other tweens are made from this one. A tween
// without an owner belongs to the program.
Tween Start(Object* owner, float seconds, std::function<void(float part)> change);

Tween MoveTo(scene::SceneObject& object, Vector3 world_position, float seconds);
Tween MoveLocallyTo(scene::SceneObject& object, Vector3 position, float seconds);
Tween ScaleTo(scene::SceneObject& object, Vector3 scale, float seconds);
Tween ScaleTo(scene::SceneObject& object, float scale, float seconds);
// Turns around the z axis. More than 180 degrees are not shortened.
Tween TurnTo(scene::SceneObject& object, float degrees, float seconds);
// Changes the alpha of whatever the object has: a group, a picture or a text.
Tween FadeTo(scene::SceneObject& object, float alpha, float seconds);

// Any value that has a getter and a setter; whole numbers pass through whole numbers.
template <class Get, class Set>
Tween Change(Object* owner, Get get, Set set, std::invoke_result_t<Get> target, float seconds) {
    using T = std::invoke_result_t<Get>;
    return Start(owner, seconds, [get, set, target, start = std::optional<T>()](float part) mutable {
        if (!start) start = get();
        if constexpr (std::is_integral_v<T>)
            set(T(std::llround(double(*start) + (double(target) - double(*start)) * part)));
        else
            set(part == 1 ? target : Lerp(*start, target, part));
    });
}

// Tweens one after another, or at the same time. Each is taken over as it is and runs no more by itself; the sequence
// has no easing of its own.
class Sequence : public Tween {
public:
    explicit Sequence(Object* owner = nullptr);
    explicit Sequence(Object& owner) : Sequence(&owner) {}

    // Begins when everything before it has ended.
    Sequence& Then(const Tween& tween);
    // Begins together with the one before it.
    Sequence& Together(const Tween& tween);

private:
    void Take(const Tween& tween, float start);
    float last_start_ = 0;
};

} // namespace engine::animation
