/*
 * Lets a state ask for the next one while knowing its machine only through an interface.
 * ChangeState just forwards the request; calling Exit and Enter around the switch is left to the
 * machine's implementation.
 */
#pragma once

namespace game_foundation::models {

template <class StateId>
class ISimpleStateMachine {
public:
    virtual ~ISimpleStateMachine() = default;
    virtual StateId CurrentState() const = 0;
    virtual void ChangeState(StateId state) = 0;
};

template <class Id>
class SimpleState {
public:
    // The machine owns its states, so it outlives them.
    explicit SimpleState(ISimpleStateMachine<Id>& machine) : machine_(machine) {}
    virtual ~SimpleState() = default;

    virtual Id StateId() const = 0;
    virtual void Enter() {}
    virtual void Exit() {}

protected:
    void ChangeState(Id state) { machine_.ChangeState(state); }

private:
    ISimpleStateMachine<Id>& machine_;
};

} // namespace game_foundation::models
