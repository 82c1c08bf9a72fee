/*
 * Builds waits from conditions on an animator's state, with a null check first so that a missing
 * animator ends the wait.
 */
#include "game/game_foundation/helpers/animations.h"

namespace game_foundation::helpers {

using engine::Ref;
using engine::animation::Animator;

engine::Until WaitForAnimatorState(Ref<Animator> animator, std::string state) {
    return engine::Until(
        [animator, state = std::move(state)] { return !animator || animator->CurrentState() == state; });
}

engine::Until WaitForAnimatorStateCompleted(Ref<Animator> animator, std::string state) {
    return engine::Until([animator, state = std::move(state)] {
        // If the animator leaves the state before a full round is seen, the condition stays false
        // until it plays the state again.
        return !animator || (animator->CurrentState() == state && animator->CurrentRounds() >= 1);
    });
}

engine::Task<> WaitForActiveAndEnabled(Ref<Animator> animator) {
    while (animator && !animator->IsActiveAndEnabled()) co_await engine::EndOfFrame();
}

engine::Task<> Enable(Ref<Animator> animator) {
    if (animator) animator->SetEnabled(true);
    // Enabling the component is not enough while its object is inactive, so this waits for both.
    co_await WaitForActiveAndEnabled(animator);
}

} // namespace game_foundation::helpers
