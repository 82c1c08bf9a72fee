// Ways to wait for animations and to hear of their events.
#pragma once

#include "engine/animation/animator.h"
#include "engine/base/event.h"
#include "engine/waiting/task.h"

namespace game_foundation::helpers {

struct AnimationEventData {
    std::string function_name, text;
};

// Stands on an animated object and passes on the events of its clips.
class AnimationEventListener final : public engine::scene::Component {
public:
    engine::Event<const AnimationEventData&> EventRaised;

    void OnAnimationEvent(const std::string& text) { EventRaised.Raise({"AnimationEvent", text}); }
    static void Describe(auto& type) { type.Operation("OnAnimationEvent", &AnimationEventListener::OnAnimationEvent); }
};

// For routines and tasks: `co_await WaitForAnimatorState(animator, "PopupIdle")`. A wait also ends when the animator is
// destroyed.
engine::Until WaitForAnimatorState(engine::Ref<engine::animation::Animator> animator, std::string state);
// Waits until the animation of the state has run through once.
engine::Until WaitForAnimatorStateCompleted(engine::Ref<engine::animation::Animator> animator, std::string state);
// Waits until the end of a frame in which the animator is active and enabled. It does not wait when the animator is so
// already.
engine::Task<> WaitForActiveAndEnabled(engine::Ref<engine::animation::Animator> animator);
// Switches the animator on and waits until it is active and enabled.
engine::Task<> Enable(engine::Ref<engine::animation::Animator> animator);

} // namespace game_foundation::helpers
