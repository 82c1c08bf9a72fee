// Lets an object go through the states of a machine.
#pragma once

#include "engine/animation/state_machine.h"
#include "engine/scene/component.h"

namespace engine::animation {

// An animator changes its state at most once a frame, so that code which looks once a frame sees each state. It returns
// to the start when its object is deactivated. While the animator is disabled, it writes nothing, and code may set what
// it animates.
class Animator final : public scene::Component {
public:
    std::shared_ptr<StateMachine> machine;

    // --- what it is told ---
    // A trigger stays set until an exit uses it, or the animator returns to the start.
    void SetTrigger(const std::string& name);
    void ResetTrigger(const std::string& name) { std::erase(triggers_, name); }
    void SetFlag(const std::string& name, bool value) { SetNumber(name, value); }
    void SetNumber(const std::string& name, float value);
    // Enters a state, whether an exit leads there or not.
    void Play(const std::string& state) { BlendTo(state, 0); }
    void BlendTo(const std::string& state, float seconds);
    // Returns to the start. Flags and numbers keep their values.
    void Reset();
    void Advance(float seconds);

    // --- what it does ---
    const std::string& CurrentState() const;
    // How often the clip has run through since the state was entered: 1.5 is the middle of the second round. At least 1
    // once a clip that does not loop has ended, and in a state without a clip.
    float CurrentRounds() const;
    // The length of a clip in seconds; 0 when the machine has no such clip.
    float ClipLength(std::string_view clip_name) const;
    // This animator's own copy of the first behaviour that is a T; null when there is none.
    template <class T>
    T* FindBehaviour() {
        Bind();
        for (const auto& [owner, behaviours] : behaviours_)
            for (const auto& behaviour : behaviours)
                if (T* const found = dynamic_cast<T*>(behaviour.get())) return found;
        return nullptr;
    }

    void OnEnable() override { Wake(); }
    void OnDisable() override;

    static void Describe(auto& type) {
        type.Field("machine", &Animator::machine);
        type.Operation("SetTrigger", &Animator::SetTrigger);
        type.Operation("Play", &Animator::Play);
    }

private:
    void Bind();
    void Wake();
    void GoOn(float seconds);
    void Enter(const std::string& name, float blend_seconds);
    const StateExit* OpenExit() const;
    bool IsThrough() const;
    bool IsAtRest() const;
    void ForBehaviours(const void* owner, void (StateBehaviour::*call)(Animator&));

    std::shared_ptr<StateMachine> bound_; // what the rest of this belongs to
    Pose pose_;
    // By the state or group of the machine that they go with.
    std::map<const void*, std::vector<std::shared_ptr<StateBehaviour>>> behaviours_;

    const std::pair<const std::string, State>* state_ = nullptr; // none before the first frame
    const Clip* clip_ = nullptr;
    float time_ = 0, blend_seconds_ = 0;
    int entry_ = 0; // counts the changes of state
    std::vector<std::string> triggers_;
    std::map<std::string, float> numbers_;
    bool is_new_ = false; // entered by code, and not seen yet
    bool is_moving_ = false;
};

} // namespace engine::animation
