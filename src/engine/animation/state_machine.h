// The states that an animator goes through, as data:
//
//     type: animation.StateMachine
//     start: PopupInvisible
//     states:
//       PopupInvisible: { clip: popup/hidden, exits: { to: PopupShow, when: Show } }
//       PopupShow: { clip: popup/show, exits: { to: PopupIdle } }
//       PopupIdle: { exits: { to: PopupHide, when: Hide, blend: 0.1 } }
//       PopupHide: { clip: popup/hide, exits: { to: PopupInvisible } }
#pragma once

#include "engine/animation/clip.h"

namespace engine::animation {

class Animator;

// Code that runs with a state. Every animator has its own copy of the behaviour.
class StateBehaviour : public Object {
public:
    virtual void Entered(Animator& animator) {}
    // Called in every frame after the one in which the state was entered.
    virtual void Updated(Animator& animator) {}
    virtual void Exited(Animator& animator) {}
    // A behaviour of a group gets these two calls and no others.
    virtual void GroupEntered(Animator& animator) {}
    virtual void GroupExited(Animator& animator) {}
};

struct StateExit {
    std::string to;
    // The triggers and flags that must be set before this exit is taken; "!" before a flag means that it must not be
    // set. An exit without conditions is taken when the clip has been played once.
    std::vector<std::string> when;
    // Seconds in which the pose changes into that of the next state.
    float blend = 0;

    static void Describe(auto& type) {
        type.Field("to", &StateExit::to);
        type.Field("when", &StateExit::when);
        type.Field("blend", &StateExit::blend);
    }
};

struct State {
    // Of several clips, the number called `clip_by` chooses one whenever the state is entered.
    std::vector<std::shared_ptr<Clip>> clips;
    std::string clip_by;
    std::vector<StateExit> exits;
    // The group is entered and left with the first and the last of its states.
    std::string group;
    std::vector<std::shared_ptr<StateBehaviour>> behaviours;

    static void Describe(auto& type) {
        type.Field("clip", &State::clips);
        type.Field("clip_by", &State::clip_by);
        type.Field("exits", &State::exits);
        type.Field("group", &State::group);
        type.Field("behaviours", &State::behaviours);
    }
};

struct StateGroup {
    std::vector<std::shared_ptr<StateBehaviour>> behaviours;
    static void Describe(auto& type) { type.Field("behaviours", &StateGroup::behaviours); }
};

class StateMachine final : public Asset {
public:
    std::string start;
    std::map<std::string, State> states;
    // Exits that all states have, except the one to which they lead.
    std::vector<StateExit> exits;
    std::map<std::string, StateGroup> groups;

    // Throws when an exit, or `start`, names a state that does not exist.
    void OnLoaded() const;

    static void Describe(auto& type) {
        type.Field("start", &StateMachine::start);
        type.Field("states", &StateMachine::states);
        type.Field("exits", &StateMachine::exits);
        type.Field("groups", &StateMachine::groups);
    }
};

} // namespace engine::animation
