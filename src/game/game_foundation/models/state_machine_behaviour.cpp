/*
 * Turns an animator's callbacks into Changed events, including custom ones at set times of the
 * clip. Entered must run before Updated, because it gives is_told_ one flag for each custom event.
 */
#include "game/game_foundation/models/state_machine_behaviour.h"

namespace game_foundation::models {

void CommonStateMachineBehaviour::Entered(engine::animation::Animator&) {
    round_ = 0;
    is_told_.assign(custom_events_.size(), false);
    Tell(StateMachineBehaviourEventType::StateEnter);
}

void CommonStateMachineBehaviour::Updated(engine::animation::Animator& animator) {
    Tell(StateMachineBehaviourEventType::StateUpdate);
    const float rounds = animator.CurrentRounds();
    for (std::size_t i = 0; i < custom_events_.size(); ++i) {
        const auto& event = custom_events_[i];
        // In round 2 an event at 0.5 waits until 2.5 rounds have passed.
        if (is_told_[i] || rounds < event.time + float(round_)) continue;
        is_told_[i] = true;
        Tell(StateMachineBehaviourEventType::CustomEvent, event.message);
    }
    // Comes after the loop so that a long frame loses no event: a step from 0.8 to 1.1 still tells
    // the one at 0.9, then begins round 1.
    if (const int round = int(rounds); round > round_) {
        round_ = round;
        for (std::size_t i = 0; i < custom_events_.size(); ++i)
            if (custom_events_[i].loop) is_told_[i] = false;
    }
}

} // namespace game_foundation::models
