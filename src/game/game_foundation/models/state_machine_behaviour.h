// Tells code what an animator does: put the behaviour on a state of its machine, and listen to
// `animator.FindBehaviour<CommonStateMachineBehaviour>()->Changed`.
#pragma once

#include "engine/animation/animator.h"
#include "engine/base/event.h"

namespace game_foundation::models {

NAMED_ENUM(StateMachineBehaviourEventType, int, Unknown, StateEnter, StateUpdate, StateExit, StateMachineEnter,
           StateMachineExit, CustomEvent)

struct StateMachineBehaviourDataModel {
    StateMachineBehaviourEventType event_type = StateMachineBehaviourEventType::Unknown;
    std::string state_id;
    // The message of a custom event. Empty for all others.
    std::string message;
};

struct StateMachineBehaviourCustomEventParams {
    // The time of the event in rounds of the state's clip: 0.5 is the middle of the clip.
    float time = 0;
    std::string message;
    // Whether the event comes in every round of the clip, or in the first only.
    bool loop = false;

    static void Describe(auto& type) {
        type.Field("time", &StateMachineBehaviourCustomEventParams::time);
        type.Field("message", &StateMachineBehaviourCustomEventParams::message);
        type.Field("loop", &StateMachineBehaviourCustomEventParams::loop);
    }
};

class CommonStateMachineBehaviour final : public engine::animation::StateBehaviour {
public:
    engine::Event<const StateMachineBehaviourDataModel&> Changed;

    void Entered(engine::animation::Animator& animator) override;
    void Updated(engine::animation::Animator& animator) override;
    void Exited(engine::animation::Animator&) override { Tell(StateMachineBehaviourEventType::StateExit); }
    void GroupEntered(engine::animation::Animator&) override {
        Tell(StateMachineBehaviourEventType::StateMachineEnter);
    }
    void GroupExited(engine::animation::Animator&) override { Tell(StateMachineBehaviourEventType::StateMachineExit); }

    static void Describe(auto& type) {
        type.Field("state_id", &CommonStateMachineBehaviour::state_id_);
        type.Field("custom_events", &CommonStateMachineBehaviour::custom_events_);
    }

private:
    void Tell(StateMachineBehaviourEventType type, const std::string& message = {}) {
        Changed.Raise({type, state_id_, message});
    }

    std::string state_id_;
    std::vector<StateMachineBehaviourCustomEventParams> custom_events_;
    // For each custom event, whether it was told in this round.
    std::vector<bool> is_told_;
    int round_ = 0;
};

} // namespace game_foundation::models
