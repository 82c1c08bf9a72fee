/*
 * Runs the world: makes and copies objects, drives each frame and frees what was destroyed. Active
 * components stand in one list per call-back that their class overrides; Enter and Leave keep
 * these lists and ForAll walks them. Step raises the phases in a fixed order, with Start,
 * FixedUpdate, Update, the waiting routines and LateUpdate between them. Objects and components
 * that end during a frame stay in memory until FreeDestroyed.
 */
#include "engine/scene/world.h"

#include "engine/base/log.h"

namespace engine::scene {

static World* current = nullptr;
// A frame after a pause must not pass as if the pause had been played.
static constexpr float longest_step_after_pause = 0.1f;

Template::~Template() = default;
void Template::Empty() { root_ = nullptr; }

World::World() { current = this; }

// Unlike Clear, this also destroys roots that are kept across scenes. Each Destroy takes its
// object off roots_, which moves the loop on.
World::~World() {
    DropAllTasks();
    Waits::FinishJobs();
    while (!roots_.empty()) roots_.back()->Destroy();
    FreeDestroyed();
    // A world made later may have become the current one; it then stays so.
    if (current == this) current = nullptr;
}

World* World::Current() { return current; }

SceneObject& World::New(std::string name, SceneObject* parent) {
    if (parent) return parent->NewChild(std::move(name));
    auto* const object = new SceneObject(this);
    object->name = std::move(name);
    roots_.push_back(object);
    object->Refresh();
    return *object;
}

// Without a world the object never becomes active, so its components get no Awake. The caller owns
// it.
std::unique_ptr<SceneObject> World::NewPattern(std::string name) {
    auto object = std::make_unique<SceneObject>(nullptr);
    object->name = std::move(name);
    return object;
}

namespace {

// Copying goes in rounds, so that a reference to an object further on finds its copy.
void CopyFields(const SceneObject& original) {
    // The cast to void gives the start of the complete object, whichever base the pointer has.
    for (const auto& component : original.Components())
        component->GetType().CopyFields(dynamic_cast<const void*>(component.get()),
                                        dynamic_cast<void*>(component->copy));
    for (const SceneObject* const child : original.Children()) CopyFields(*child);
}
// The copy pointers hold for one Copy only. Left in place, they could point to objects that have
// since been freed.
void ForgetCopies(const SceneObject& original) {
    const_cast<SceneObject&>(original).copy = nullptr;
    for (const auto& component : original.Components()) component->copy = nullptr;
    for (const SceneObject* const child : original.Children()) ForgetCopies(*child);
}
void TellLoaded(const SceneObject& object) {
    for (const auto& component : object.Components())
        if (component->GetType().loaded) component->GetType().loaded(dynamic_cast<void*>(component.get()));
    for (const SceneObject* const child : object.Children()) TellLoaded(*child);
}

} // namespace

// The first round: builds the tree with its components, but without their field values, and notes
// in each original where its copy is. Nothing is woken here.
SceneObject* SceneObject::CopyInto(World& world, SceneObject* parent) const {
    auto* const made = new SceneObject(&world);
    const_cast<SceneObject*>(this)->copy = made;
    made->name = name;
    made->tag = tag;
    made->layer_ = layer_;
    made->position_ = position_;
    made->rotation_ = rotation_;
    made->scale_ = scale_;
    made->is_placed_ = false;
    made->is_active_self_ = is_active_self_;
    made->parent_ = parent;
    made->components_.reserve(components_.size());
    for (const auto& component : components_) {
        Component& copied = made->Attach(*component->type_);
        copied.is_enabled_ = component->is_enabled_;
        component->copy = &copied;
    }
    made->children_.reserve(children_.size());
    for (const SceneObject* const child : children_) made->children_.push_back(child->CopyInto(world, made));
    return made;
}

SceneObject& World::Copy(const SceneObject& original, SceneObject* parent, Made made) {
    SceneObject* const copy = original.CopyInto(*this, parent);
    // Switched off before the Refresh below, so that no Awake runs until somebody activates the
    // copy.
    if (made == Made::Asleep) copy->is_active_self_ = false;
    (parent ? parent->children_ : roots_).push_back(copy);
    // All copies exist by now, so references within the tree can be resolved. The loaded hooks
    // then see every field filled in, and Awake runs only after them, in Refresh.
    CopyFields(original);
    ForgetCopies(original);
    TellLoaded(*copy);
    copy->Refresh();
    if (parent) parent->TellChildrenChanged();
    return *copy;
}

SceneObject* World::FindRoot(std::string_view name) const {
    const auto found = std::ranges::find(roots_, name, &SceneObject::name);
    return found == roots_.end() ? nullptr : *found;
}

void World::Clear() {
    // Destroy changes roots_, so the loop uses a copy. A call-back may already have destroyed a
    // later root or put it below another object, hence the search before each step.
    const std::vector<SceneObject*> roots = roots_;
    for (SceneObject* const root : roots)
        if (std::ranges::find(roots_, root) != roots_.end() && !root->IsKeptAcrossScenes()) root->Destroy();
}

void World::Enter(Component& component) {
    const ComponentType& type = component.GetType();
    // Without a Start of its own the component counts as started and can take part in frames at
    // once. Others wait in unstarted_ for StartNew.
    if (!type.has_start) component.is_started_ = true;
    if (!component.is_started_) unstarted_.push_back(&component);
    for (std::size_t i = 0; i < audiences_.size(); ++i)
        if (type.Has(Callback(i))) audiences_[i].members.push_back(&component);
}

// Leaves a null in the list instead of erasing, because ForAll may be walking it by index; an
// erase would shift the next component into a place already passed.
void World::Leave(Component& component) {
    for (std::size_t i = 0; i < audiences_.size(); ++i) {
        if (!component.GetType().Has(Callback(i))) continue;
        auto& members = audiences_[i].members;
        const auto place = std::find(members.rbegin(), members.rend(), &component);
        if (place == members.rend()) continue;
        *place = nullptr;
        audiences_[i].has_holes = true;
    }
}

// Calls each member that was there when the round began. It goes by index, since a call-back may
// add members and move the list.
template <class Call>
void World::ForAll(Callback callback, Call call) {
    Audience& audience = audiences_[std::size_t(callback)];
    // Who comes in the middle of a round waits for the next one, and nobody takes part in a frame before its start.
    const bool is_frame = callback < Callback::OnFocus;
    ++audience.rounds;
    for (std::size_t i = 0, count = audience.members.size(); i < count; ++i) {
        Component* const component = audience.members[i];
        // Focus, pause and quit also reach components that have not started yet.
        if (!component || (is_frame && !component->is_started_)) continue;
        component->Guarded([&] { call(*component); });
    }
    // Rounds can nest, for example when OnPause calls SetPaused. The inner one brings the count
    // from 2 to 1 and keeps the nulls; the outer one reaches 0 and clears them away.
    if (--audience.rounds == 0 && std::exchange(audience.has_holes, false)) std::erase(audience.members, nullptr);
}

void World::StartNew() {
    // The size is read anew each time, so a component that another's Start brings in still starts
    // in this pass.
    for (std::size_t i = 0; i < unstarted_.size(); ++i) {
        Component* const component = unstarted_[i].Get();
        // A component that is switched off by now is dropped from the list; Enter queues it again
        // when it comes back. One that was queued twice starts once, as the flag is set before the
        // call.
        if (!component || !component->IsActiveAndEnabled() || std::exchange(component->is_started_, true)) continue;
        component->Guarded([&] { component->Start(); });
    }
    unstarted_.clear();
}

void World::Step(float seconds) {
    real_time_ += seconds;
    On(Phase::Window).RaiseToEach(step_);
    // Without focus or while paused, only real_time_ goes on: game time, frame number and
    // call-backs stand still.
    if ((!has_focus_ || is_paused_) && !runs_without_focus) {
        // The window is still seen, and may have been uncovered or resized.
        if (!is_paused_) On(Phase::Present).RaiseToEach(step_);
        return;
    }
    if (std::exchange(is_first_after_pause_, false)) seconds = std::min(seconds, longest_step_after_pause);

    Waits::BeginFrame();
    step_ = {seconds * time_scale, seconds};
    time_ += step_.scaled;
    ++frame_;

    On(Phase::Touches).RaiseToEach(step_);
    StartNew();
    fixed_time_ += step_.scaled;
    // What is left over carries into the next frame. With a fixed_step of 0.02, a frame of 0.05
    // gives two rounds and leaves 0.01.
    for (int left = 10; fixed_time_ >= fixed_step && left > 0; --left) {
        fixed_time_ -= fixed_step;
        ForAll(Callback::FixedUpdate, [this](Component& component) { component.FixedUpdate(fixed_step); });
    }
    // After ten rounds the rest is thrown away, so that one slow frame does not burden the
    // following ones. With 0.02, a frame of 0.5 runs ten rounds and drops the remaining 0.3.
    if (fixed_time_ >= fixed_step) fixed_time_ = 0;
    On(Phase::Tick).RaiseToEach(step_);
    ForAll(Callback::Update, [this](Component& component) { component.Update(step_.scaled); });
    Waits::Resume(step_);
    On(Phase::Animate).RaiseToEach(step_);
    ForAll(Callback::LateUpdate, [this](Component& component) { component.LateUpdate(step_.scaled); });
    On(Phase::Layout).RaiseToEach(step_);
    On(Phase::Draw).RaiseToEach(step_);
    Waits::ResumeEndOfFrame();
    FreeDestroyed();
    On(Phase::Present).RaiseToEach(step_);
}

void World::FreeDestroyed() {
    // What goes may take others with it.
    while (!destroyed_.empty() || !removed_.empty()) {
        // Swapped out before they are freed, so that whatever the destructors add goes into the
        // emptied member lists and is taken in the next turn.
        const auto objects = std::exchange(destroyed_, {});
        const auto components = std::exchange(removed_, {});
    }
}

void World::SetFocus(bool has_focus) {
    // Only a change from no focus to focus sets the mark, and it stays until Step uses it.
    is_first_after_pause_ |= has_focus && !has_focus_;
    has_focus_ = has_focus;
    FocusChanged.RaiseToEach(has_focus);
    ForAll(Callback::OnFocus, [&](Component& component) { component.OnFocus(has_focus); });
}

void World::SetPaused(bool is_paused) {
    is_first_after_pause_ |= is_paused_ && !is_paused;
    is_paused_ = is_paused;
    PauseChanged.RaiseToEach(is_paused);
    ForAll(Callback::OnPause, [&](Component& component) { component.OnPause(is_paused); });
}

void World::Quit() {
    // Only the first call has an effect, even if a listener calls Quit again.
    if (std::exchange(is_quitting_, true)) return;
    Quitting.RaiseToEach();
    ForAll(Callback::OnQuit, [](Component& component) { component.OnQuit(); });
}

std::size_t World::NextPartNumber() {
    static std::size_t next = 0;
    return next++;
}

void World::RunGui() {
    ForAll(Callback::OnGui, [](Component& component) { component.OnGui(); });
}

} // namespace engine::scene
