/*
 * Takes an object through the states of a machine. Each frame the runner calls `Advance`, which
 * binds the machine if it is new, enters the start state or goes on with the present one, and then
 * writes the pose. Every change of state raises `entry_`. Code that calls events or behaviours
 * remembers the count and stops when it differs afterwards, because the callee has changed the
 * state itself. An animator at rest leaves the runner until `Wake` adds it again.
 */
#include "engine/animation/animator.h"

#include "engine/animation/runner.h"
#include "engine/base/log.h"

namespace engine::animation {

// `Enter` dereferences the state it looks up without a check, and relies on this for the start and
// for every exit.
void StateMachine::OnLoaded() const {
    const auto check = [this](const std::string& state) {
        if (!states.contains(state)) throw FormatError("there is no state " + state);
    };
    check(start);
    for (const StateExit& exit : exits) check(exit.to);
    for (const auto& [name, state] : states)
        for (const StateExit& exit : state.exits) check(exit.to);
}

// The machine is shared by all its animators, what its behaviours remember is not.
static std::shared_ptr<StateBehaviour> Copied(const StateBehaviour& original) {
    for (const auto& [name, type] : TypeList::Common().All()) {
        if (*type->id != typeid(original)) continue;
        auto copy = std::dynamic_pointer_cast<StateBehaviour>(type->share());
        // Casting to `void*` gives the address of the whole object, whatever base the pointer was
        // of.
        type->CopyFields(dynamic_cast<const void*>(&original), dynamic_cast<void*>(copy.get()));
        return copy;
    }
    throw ArgumentError("a state behaviour is in no list of types: " + NameOf(typeid(original)));
}

void Animator::Bind() {
    if (bound_ == machine) return;
    // Also keeps the machine alive: `state_`, `clip_`, the pose and the keys of `behaviours_` all
    // point into it.
    bound_ = machine;
    ++entry_;
    state_ = nullptr;
    clip_ = nullptr;
    behaviours_.clear();
    pose_ = {};
    if (!bound_) return;
    std::vector<const Clip*> clips;
    const auto copy_all = [this](const void* owner, const auto& behaviours) {
        for (const auto& behaviour : behaviours) behaviours_[owner].push_back(Copied(*behaviour));
    };
    for (const auto& [name, state] : bound_->states) {
        for (const auto& clip : state.clips) clips.push_back(clip.get());
        copy_all(&state, state.behaviours);
    }
    for (const auto& [name, group] : bound_->groups) copy_all(&group, group.behaviours);
    pose_ = Pose(GetObject(), std::move(clips));
}

void Animator::Wake() {
    // `is_moving_` keeps the animator from being in the runner twice.
    if (is_moving_ || !machine || !IsActiveAndEnabled()) return;
    is_moving_ = true;
    GetWorld().Part<Runner>().Add([self = Ref(this)](const FrameTime& step) {
        if (!self) return false;
        if (self->IsActiveAndEnabled()) self->Advance(step.scaled);
        // `Advance` may have destroyed the animator, hence the second look at `self`. The flag is
        // also the answer to the runner, so leaving it and being ready for the next `Wake` go
        // together.
        return self && (self->is_moving_ = self->IsActiveAndEnabled() && !self->IsAtRest());
    });
}

void Animator::OnDisable() {
    // Disabling only the component keeps its state; deactivating the object loses it.
    if (!GetObject().IsActive()) Reset();
}

void Animator::Reset() {
    ++entry_;
    state_ = nullptr;
    clip_ = nullptr;
    triggers_.clear();
    Wake();
}

void Animator::SetTrigger(const std::string& name) {
    if (std::ranges::count(triggers_, name) == 0) triggers_.push_back(name);
    Wake();
}

void Animator::SetNumber(const std::string& name, float value) {
    // A new name starts at 0, so setting it to 0 wakes nothing. That is right, as `OpenExit`
    // treats a missing number like 0.
    if (std::exchange(numbers_[name], value) != value) Wake();
}

void Animator::BlendTo(const std::string& state, float seconds) {
    if (!machine || !machine->states.contains(state)) {
        LogWarning("animation.Animator", GetObject().name + " has no state " + state);
        return;
    }
    Bind();
    Enter(state, seconds);
    // Makes the next `Advance` show the state at time 0 instead of moving on, so that it is seen
    // for a frame.
    is_new_ = true;
    Wake();
}

void Animator::Advance(float seconds) {
    if (!machine) return;
    Bind();
    if (!state_)
        Enter(bound_->start, 0);
    else if (!std::exchange(is_new_, false))
        GoOn(seconds);
    // With a blend of 0.5 s, 0.2 s after entering gives 0.4. Without a blend the comparison fails
    // at once, and nothing is divided by 0.
    if (state_) pose_.Show(clip_, time_, time_ < blend_seconds_ ? time_ / blend_seconds_ : 1);
}

// Events and behaviours may change the state, put the object to sleep or end it.
void Animator::GoOn(float seconds) {
    const int entry = entry_;
    // A clip of length 0 is through from the start. Asking for `time_ > 0` lets its events still
    // run once.
    const bool was_through = time_ > 0 && IsThrough();
    const float before = std::exchange(time_, time_ + seconds);
    if (clip_ && (clip_->loops || !was_through))
        clip_->CallEvents(GetObject(), before, !clip_->loops && IsThrough() ? INFINITY : time_);
    if (entry == entry_) ForBehaviours(&state_->second, &StateBehaviour::Updated);
    if (entry != entry_) return;
    const StateExit* const exit = OpenExit();
    if (!exit) return;
    // Only triggers that this exit names are used up. This comes before `Enter`, so that a trigger
    // set by a behaviour during the change survives.
    std::erase_if(triggers_, [&](const std::string& name) { return std::ranges::count(exit->when, name) > 0; });
    Enter(exit->to, exit->blend);
}

// Behaviours hear `Exited`, `GroupExited`, `GroupEntered` and `Entered` in this order; a change
// within one group leaves out the two in the middle. The new state is in place before anything is
// told that it was entered.
void Animator::Enter(const std::string& name, float blend_seconds) {
    const int entry = ++entry_;
    const auto* const next = &*bound_->states.find(name);
    const auto group_of = [this](const auto* state) -> const StateGroup* {
        const auto group = state ? bound_->groups.find(state->second.group) : bound_->groups.end();
        return group == bound_->groups.end() ? nullptr : &group->second;
    };
    const StateGroup *const old_group = group_of(state_), *const new_group = group_of(next);
    if (state_) ForBehaviours(&state_->second, &StateBehaviour::Exited);
    if (entry == entry_ && old_group != new_group) ForBehaviours(old_group, &StateBehaviour::GroupExited);
    if (entry != entry_) return;

    state_ = next;
    clip_ = nullptr;
    time_ = 0;
    blend_seconds_ = blend_seconds;
    // The blend starts from what the object shows now, even if that is halfway through another
    // blend.
    if (blend_seconds > 0) pose_.Hold();
    if (old_group != new_group) ForBehaviours(new_group, &StateBehaviour::GroupEntered);
    if (entry == entry_) ForBehaviours(&next->second, &StateBehaviour::Entered);
    const auto& clips = next->second.clips;
    if (entry != entry_ || clips.empty()) return;
    const auto chosen = numbers_.find(next->second.clip_by);
    // Rounded, then kept in range: with three clips, 1.6 picks the last, 7 also the last, and -1
    // the first.
    const int place = chosen == numbers_.end() ? 0 : int(std::lround(chosen->second));
    clip_ = clips[std::size_t(std::clamp(place, 0, int(clips.size()) - 1))].get();
}

void Animator::ForBehaviours(const void* owner, void (StateBehaviour::*call)(Animator&)) {
    const int entry = entry_;
    const auto found = behaviours_.find(owner);
    if (found == behaviours_.end()) return;
    // One of them may give the animator another machine.
    const auto behaviours = found->second;
    for (const auto& behaviour : behaviours)
        if (entry == entry_) (behaviour.get()->*call)(*this);
}

const StateExit* Animator::OpenExit() const {
    const auto is_set = [this](const std::string& name) {
        const auto number = numbers_.find(name);
        return std::ranges::count(triggers_, name) > 0 || (number != numbers_.end() && number->second != 0);
    };
    const auto is_open = [&](const StateExit& exit) {
        // An exit without conditions opens when the clip has run through, for a looping clip after
        // its first round.
        return exit.when.empty() ? IsThrough() : std::ranges::all_of(exit.when, [&](const std::string& condition) {
            return condition.starts_with('!') ? !is_set(condition.substr(1)) : is_set(condition);
        });
    };
    // The machine's own exits come first. One that leads to the present state is skipped, or a
    // flag that stays set would enter that state again every frame.
    for (const StateExit& exit : bound_->exits)
        if (exit.to != state_->first && is_open(exit)) return &exit;
    for (const StateExit& exit : state_->second.exits)
        if (is_open(exit)) return &exit;
    return nullptr;
}

bool Animator::IsThrough() const { return !clip_ || time_ >= clip_->length; }

bool Animator::IsAtRest() const {
    const bool is_moving = !IsThrough() || (clip_ && clip_->loops) || time_ < blend_seconds_;
    // A state with behaviours never rests, since they are to be told `Updated` each frame.
    return state_ && !is_new_ && !is_moving && !behaviours_.contains(&state_->second) && !OpenExit();
}

const std::string& Animator::CurrentState() const {
    static const std::string none;
    return state_ ? state_->first : machine ? machine->start : none;
}

float Animator::CurrentRounds() const {
    if (!state_) return 0;
    return clip_ && clip_->length > 0 ? time_ / clip_->length : 1;
}

float Animator::ClipLength(std::string_view clip_name) const {
    if (machine)
        for (const auto& [name, state] : machine->states)
            for (const auto& clip : state.clips)
                if (clip && clip->name == clip_name) return clip->length;
    return 0;
}

} // namespace engine::animation
