// Waiting for animations, and hearing of them.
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

// For routines and tasks: `co_await WaitForAnimatorState(animator, "PopupIdle")`. An animator that is gone ends every
// wait.
engine::Until WaitForAnimatorState(engine::Ref<engine::animation::Animator> animator, std::string state);
// Until the state's animation has run through once.
engine::Until WaitForAnimatorStateCompleted(engine::Ref<engine::animation::Animator> animator, std::string state);
// Until the end of a frame in which it is active and enabled; not at all when it is.
engine::Task<> WaitForActiveAndEnabled(engine::Ref<engine::animation::Animator> animator);
// Switches the animator on, and then waits in the same way.
engine::Task<> Enable(engine::Ref<engine::animation::Animator> animator);

} // namespace game_foundation::helpers
