/*
 * Keeps the tree of scene objects and tells components what happens to them. Changes of activity
 * run through Refresh, which compares the wanted state with the present one and goes down the
 * tree, while RefreshComponent does the same for one component and runs its call-backs. World
 * matrices are worked out on demand and forgotten when a place or parent changes. Call-backs may
 * alter the tree at any moment, so flags are set before the calls and lists are walked by index.
 * Destroyed objects and removed components are handed to the world, which frees them later.
 */
#include "engine/scene/scene_object.h"

#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/scene/world.h"

namespace engine::scene {

static constexpr std::pair<int, std::string_view> layer_names[] = {
    {default_layer, "Default"}, {ui_layer, "UI"}, {map_layer, "Map"}};

int LayerByName(std::string_view name) {
    for (const auto& [layer, layer_name] : layer_names)
        if (layer_name == name) return layer;
    LogWarning("scene.SceneObject", "there is no layer " + std::string(name));
    return -1;
}
std::string_view LayerName(int layer) {
    for (const auto& [number, name] : layer_names)
        if (number == layer) return name;
    return {};
}

// An object owns its children through plain pointers, so freeing the top of a tree frees all of
// it. Destroy leaves the children attached for this reason.
SceneObject::~SceneObject() {
    for (SceneObject* const child : children_) delete child;
}

void SceneObject::SetLayerRecursively(int layer) {
    SetLayer(layer);
    for (SceneObject* const child : children_) child->SetLayerRecursively(layer);
}

// Only links the component and wakes nothing. CopyInto needs that, because the fields of a copy
// are filled in before Awake may run.
Component& SceneObject::Attach(const ComponentType& type) {
    if (!type.create) throw ArgumentError(type.name + " can't be added: it is abstract");
    Component& component = *components_.emplace_back(type.create());
    component.object_ = this;
    component.type_ = &type;
    return component;
}

Component& SceneObject::Add(const ComponentType& type) {
    Component& component = Attach(type);
    RefreshComponent(component);
    return component;
}

// In a world the memory moves to the world's list and lives on for a while, so a component can be
// removed while one of its own methods is running. In a template it is freed at once. The place is
// searched after EndComponent, whose call-backs may have changed the list.
void SceneObject::Remove(Component& component) {
    EndComponent(component);
    const auto place = std::ranges::find(components_, &component, &std::unique_ptr<Component>::get);
    if (place == components_.end()) return;
    if (world_) world_->removed_.push_back(std::move(*place));
    components_.erase(place);
}

void SceneObject::SetActive(bool active) {
    is_active_self_ = active;
    Refresh();
}

// Brings the object and everything below it to the state that its flags and its parent ask for.
// When the state is right already, nothing below is visited. If a call-back switches the object
// back, the nested Refresh does the work and the loops here stop, as is_active_ no longer equals
// active.
void SceneObject::Refresh() {
    const auto wanted = [this] {
        return world_ && !is_destroyed_ && is_active_self_ && (!parent_ || parent_->is_active_);
    };
    if (is_active_ == wanted()) return;
    const bool active = is_active_ = !is_active_;
    // Call-backs may change the lists, and this object's own state.
    for (std::size_t i = 0; i < components_.size() && is_active_ == active; ++i) {
        Component& component = *components_[i];
        RefreshComponent(component);
        // Routines end with the activity of the object. A component that is merely switched off by
        // SetEnabled keeps its routines.
        if (!active) component.StopAllRoutines();
    }
    // Finds a child that the index loop missed because a call-back reordered the list. With
    // children A, B, C, if A moves itself to the last place during its call, the list becomes B,
    // C, A and the loop goes on with C; B is then found here.
    const auto next = [&]() -> SceneObject* {
        for (SceneObject* const child : children_)
            if (child->is_active_ != (active && child->is_active_self_ && !child->is_destroyed_)) return child;
        return nullptr;
    };
    for (std::size_t i = 0; i < children_.size() && is_active_ == active; ++i) children_[i]->Refresh();
    while (SceneObject* const missed = is_active_ == active ? next() : nullptr) missed->Refresh();
}

// Awake runs once, as soon as the object is active, even if the component itself is switched off.
// The flag is set before the call, so that a nested refresh does not wake it again.
void SceneObject::RefreshComponent(Component& component) {
    if (is_active_ && !component.is_awake_) {
        component.is_awake_ = true;
        component.Guarded([&] { component.Awake(); });
    }
    // Worked out only after Awake, which may have switched off the component or its object; then
    // OnEnable is not called.
    const bool active = is_active_ && component.is_enabled_ && !component.IsEnded();
    if (component.is_active_ == active) return;
    component.is_active_ = active;
    if (active) {
        // The component joins the world's lists before OnEnable and leaves them after OnDisable.
        // The world is there, since an object without one is never active.
        world_->Enter(component);
        component.Guarded([&] { component.OnEnable(); });
    } else {
        component.Guarded([&] { component.OnDisable(); });
        world_->Leave(component);
    }
}

std::vector<SceneObject*>* SceneObject::Siblings() {
    return parent_ ? &parent_->children_ : world_ ? &world_->roots_ : nullptr;
}

void SceneObject::SetParent(SceneObject* parent, Placement placement) {
    if (parent == parent_) return;
    if (parent && (parent == this || parent->IsBelow(*this))) throw ArgumentError(name + " can't be put below itself");
    // The place in the world is read before the move, because afterwards the matrix is made with
    // the new parent.
    const Vector3 position = Position();
    const Rotation rotation = WorldRotation();
    const Matrix before = ToWorld();

    SceneObject* const old_parent = parent_;
    // Siblings follows parent_, so the object must leave the old list before the pointer changes
    // and join the new one after it.
    if (auto* const siblings = Siblings()) std::erase(*siblings, this);
    parent_ = parent;
    if (auto* const siblings = Siblings()) siblings->push_back(this);

    if (placement == Placement::KeepWorld) {
        const Matrix to_parent = parent ? parent->ToWorld().Inverse() : Matrix();
        position_ = to_parent * position;
        rotation_ = parent ? parent->WorldRotation().Inverse() * rotation : rotation;
        const auto length = [](const Matrix& m, int column) {
            return Vector3(m.m[std::size_t(column) * 4], m.m[std::size_t(column) * 4 + 1],
                           m.m[std::size_t(column) * 4 + 2])
                .Length();
        };
        const Matrix above = parent ? parent->ToWorld() : Matrix();
        // Divides the axis length in the world by that of the new parent and keeps the sign of the
        // old local scale. A world length of 6 below a parent axis of 2 gives 3, or -3 if the old
        // scale was negative. A parent axis of length 0 leaves the old value.
        const auto scale = [&](int column, float old) {
            const float outer = length(above, column);
            return outer > 0 ? std::copysign(length(before, column) / outer, old) : old;
        };
        scale_ = {scale(0, scale_.x), scale(1, scale_.y), scale(2, scale_.z)};
    }
    MarkPlaceChanged();
    for (std::size_t i = 0; i < components_.size(); ++i)
        components_[i]->Guarded([&] { components_[i]->OnParentChanged(placement); });
    if (old_parent) old_parent->TellChildrenChanged();
    if (parent) parent->TellChildrenChanged();
    // Comes last, so components hear of the new parent before a change of activity that it brings.
    Refresh();
}

SceneObject& SceneObject::NewChild(std::string child_name) {
    auto* const child = new SceneObject(world_);
    child->name = std::move(child_name);
    child->layer_ = layer_;
    child->parent_ = this;
    children_.push_back(child);
    child->Refresh();
    TellChildrenChanged();
    return *child;
}

// Goes step by step from this object: ".." is the parent and "." stays. Of several children with
// the same name only the first is followed, even if the rest of the path exists only below
// another. Going above a root gives null.
SceneObject* SceneObject::FindChild(std::string_view path) const {
    const SceneObject* found = this;
    for (const std::string_view step : Split(path, '/')) {
        if (step == "..") {
            found = found->parent_;
        } else if (step != ".") {
            const auto child = std::ranges::find(found->children_, step, &SceneObject::name);
            found = child == found->children_.end() ? nullptr : *child;
        }
        if (!found) return nullptr;
    }
    return const_cast<SceneObject*>(found);
}

int SceneObject::SiblingIndex() const {
    const auto* const siblings = const_cast<SceneObject*>(this)->Siblings();
    return siblings ? int(std::ranges::find(*siblings, this) - siblings->begin()) : 0;
}

// The index counts in the list without this object: moving A to 1 in A, B, C gives B, A, C. Values
// out of range are clamped to the ends.
void SceneObject::SetSiblingIndex(int index) {
    auto* const siblings = Siblings();
    if (!siblings) return;
    std::erase(*siblings, this);
    siblings->insert(siblings->begin() + std::clamp(index, 0, int(siblings->size())), this);
    if (parent_) parent_->TellChildrenChanged();
}

bool SceneObject::IsBelow(const SceneObject& other) const {
    for (const SceneObject* above = parent_; above; above = above->parent_)
        if (above == &other) return true;
    return false;
}

void SceneObject::SetLocalPosition(Vector3 position) {
    if (position_ == position) return;
    position_ = position;
    MarkPlaceChanged();
}
void SceneObject::SetLocalRotation(Rotation rotation) {
    if (rotation_ == rotation) return;
    rotation_ = rotation;
    MarkPlaceChanged();
}
void SceneObject::SetLocalScale(Vector3 scale) {
    if (scale_ == scale) return;
    scale_ = scale;
    MarkPlaceChanged();
}
void SceneObject::SetPosition(Vector3 position) {
    SetLocalPosition(parent_ ? parent_->ToWorld().Inverse() * position : position);
}

Rotation SceneObject::WorldRotation() const { return parent_ ? parent_->WorldRotation() * rotation_ : rotation_; }

const Matrix& SceneObject::ToWorld() const {
    if (!is_placed_) {
        const Matrix local = Matrix::Placed(position_, rotation_, scale_);
        // Asking the parent places it as well, so no placed object lies below an unplaced one.
        // MarkPlaceChanged relies on this when it stops early.
        to_world_ = parent_ ? parent_->ToWorld() * local : local;
        is_placed_ = true;
    }
    return to_world_;
}

void SceneObject::MarkPlaceChanged() {
    // Below an object whose place is unknown every place is unknown already.
    if (!std::exchange(is_placed_, false)) return;
    for (SceneObject* const child : children_) child->MarkPlaceChanged();
}

void SceneObject::TellChildrenChanged() {
    for (std::size_t i = 0; i < components_.size(); ++i)
        components_[i]->Guarded([&] { components_[i]->OnChildrenChanged(); });
}

// Switches the component off by the usual way, so that OnDisable runs and the world's lists let go
// of it. OnDestroy is only for components that had their Awake.
void SceneObject::EndComponent(Component& component) {
    if (component.IsEnded()) return;
    component.is_enabled_ = false;
    RefreshComponent(component);
    component.StopAllRoutines();
    if (component.is_awake_) component.Guarded([&] { component.OnDestroy(); });
    component.End();
}

void SceneObject::EndTree() {
    for (std::size_t i = 0; i < components_.size(); ++i) EndComponent(*components_[i]);
    for (std::size_t i = 0; i < children_.size(); ++i) {
        // Marked first, so that a call-back that destroys this child does nothing: its memory goes
        // with its parent.
        children_[i]->is_destroyed_ = true;
        children_[i]->EndTree();
    }
    EndLife();
}

void SceneObject::Destroy() {
    if (std::exchange(is_destroyed_, true) || !world_) return;
    // Switches off the whole tree before EndTree, so the OnDisable calls come before the OnDestroy
    // calls.
    Refresh();
    EndTree();
    // Must come before parent_ is cleared, as Siblings reads it to choose the list.
    if (auto* const siblings = Siblings()) std::erase(*siblings, this);
    if (SceneObject* const parent = std::exchange(parent_, nullptr)) parent->TellChildrenChanged();
    world_->destroyed_.emplace_back(this);
}

} // namespace engine::scene
