#include "game/window_layer/scenarios/window_flow.h"

#include "engine/animation/animator.h"
#include "engine/scene/scene_object.h"

namespace window_layer {

using engine::Ref;
using engine::Task;
using engine::animation::Animator;

// An animator that sleeps, as that of a window in the pool does, will never get there.
static Task<> Reach(Ref<Animator> animator, std::string state) {
    co_await engine::Until([&] {
        return !animator || !animator->IsActiveAndEnabled() || !animator->machine || animator->CurrentState() == state;
    });
}

static Task<> Trigger(Animator* animator, const std::string& trigger, std::string state) {
    if (animator) animator->SetTrigger(trigger);
    return Reach(animator, std::move(state));
}

Task<> AnimatorWindowAsyncFlowComponent::ShowInternal() {
    const Ref animator = GetObject().Get<Animator>();
    if (!animator) return {};
    // The object comes from a pool, to which it may have returned during a pause.
    is_paused_ = false;
    animator->Reset();
    animator->SetTrigger("Show");
    // Enters the first state and leaves it, so that the window begins to move in this frame.
    for (int step = 0; step < 2 && animator; ++step) animator->Advance(0);
    return Reach(animator, "PopupIdle");
}

Task<> AnimatorWindowAsyncFlowComponent::HideInternal() {
    return Trigger(GetObject().Get<Animator>(), "Hide", "PopupInvisible");
}

Task<> AnimatorWindowAsyncFlowComponent::PauseInternal() {
    auto* const animator = GetObject().Get<Animator>();
    if (!animator || std::exchange(is_paused_, true)) return {};
    // A trigger that the animator has not used yet would undo the pause later.
    animator->ResetTrigger("Resume");
    return Trigger(animator, "Pause", "Pause");
}

Task<> AnimatorWindowAsyncFlowComponent::ResumeInternal() {
    auto* const animator = GetObject().Get<Animator>();
    if (!animator || !std::exchange(is_paused_, false)) return {};
    animator->ResetTrigger("Pause");
    return Trigger(animator, "Resume", "PopupIdle");
}

} // namespace window_layer
