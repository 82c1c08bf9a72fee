/*
 * Keeps an object's rectangle and local position in step with its anchors and its parent's size.
 * Setters change their fields and call `Place`, which moves the object along with its anchor
 * point, works out the rectangle and passes a change on to the children and listeners. The
 * anchored position isn't stored: it is the local position less `held_at_`, so moving the object
 * directly changes it too.
 */
#include "engine/ui/rect_transform.h"

#include "engine/scene/scene_object.h"
#include "engine/ui/layout.h"

namespace engine::ui {

using scene::SceneObject;

static RectTransform* RectOf(const SceneObject* object) { return object ? object->Get<RectTransform>() : nullptr; }

void RectTransform::Place() {
    SceneObject& object = GetObject();
    // In a pattern an object's position still counts from its anchors.
    if (!object.IsInWorld()) return;
    const RectTransform* const parent = RectOf(object.Parent());
    const Vector2 room = parent ? parent->Size() : Vector2();
    // The point between the anchors that belongs to the pivot. With both anchors at 1 and the
    // parent's pivot at 0.5, a parent 400 wide holds the object at 200. When it grows to 600 that
    // becomes 300, and the object moves by 100 and keeps its distance.
    const Vector2 held_part = minimum_anchor_ + (maximum_anchor_ - minimum_anchor_) * pivot_;
    const Vector2 held_at = parent ? (held_part - parent->pivot_) * room : Vector2();
    if (held_at != held_at_) {
        const Vector3 position = object.LocalPosition();
        object.SetLocalPosition({position.XY() - held_at_ + held_at, position.z});
        held_at_ = held_at;
    }

    // Anchors at 0 and 1 in a room of 400 with a delta of -20 give 380.
    const Vector2 size = (maximum_anchor_ - minimum_anchor_) * room + size_delta_;
    const Rectangle rect{-pivot_.x * size.x, -pivot_.y * size.y, size.x, size.y};
    // Ends the walk down the tree where nothing changes, and spares the listeners a needless call.
    if (rect == rect_) return;
    rect_ = rect;
    // The children read the new size from `rect_`, so it is set before. They come before the
    // listeners, which thus find them already placed.
    for (const SceneObject* const child : object.Children())
        if (RectTransform* const below = RectOf(child)) below->Place();
    for (const auto& component : object.Components())
        if (auto* const listener = scene::As<IRectListener>(*component)) listener->OnRectChanged();
}

std::array<Vector3, 4> RectTransform::WorldCorners() const {
    return {ToWorld(rect_.Corner()), ToWorld({rect_.x, rect_.Top()}), ToWorld({rect_.Right(), rect_.Top()}),
            ToWorld({rect_.Right(), rect_.y})};
}

void RectTransform::SetAnchors(Vector2 minimum, Vector2 maximum) {
    minimum_anchor_ = minimum;
    maximum_anchor_ = maximum;
    Place();
}
void RectTransform::SetPivot(Vector2 pivot) {
    pivot_ = pivot;
    Place();
}
void RectTransform::SetSizeDelta(Vector2 size) {
    size_delta_ = size;
    Place();
}

Vector2 RectTransform::AnchoredPosition() const { return GetObject().LocalPosition().XY() - held_at_; }
void RectTransform::SetAnchoredPosition(Vector2 position) {
    GetObject().SetLocalPosition({held_at_ + position, GetObject().LocalPosition().z});
}

// The part between the anchors stays the same, so the delta changes by as much as the size: from
// 380 to 300, a delta of -20 becomes -100.
void RectTransform::SetSize(Vector2 size) { SetSizeDelta(size_delta_ + size - Size()); }

void RectTransform::Cover(float margin) {
    // Set directly, so that `SetAnchors` places the object once with both changes.
    size_delta_ = {-2 * margin, -2 * margin};
    SetAnchors({0, 0}, {1, 1});
    SetAnchoredPosition({(pivot_.x * 2 - 1) * margin, (pivot_.y * 2 - 1) * margin});
}

void RectTransform::OnEnable() { Layout::MarkParent(GetObject()); }
void RectTransform::OnDisable() { Layout::MarkParent(GetObject()); }

void RectTransform::OnParentChanged(scene::Placement placement) {
    // What stays where it is in the world holds on to its new parent from there.
    const Vector3 position = GetObject().LocalPosition();
    // Moves the object to its new anchor point and renews `held_at_`. Putting the old position
    // back afterwards changes only the anchored position.
    Place();
    if (placement == scene::Placement::KeepWorld) GetObject().SetLocalPosition(position);
}

} // namespace engine::ui
