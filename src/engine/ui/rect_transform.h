// The rectangle of an object on a canvas, which follows the edges of its parent's rectangle.
#pragma once

#include "engine/scene/scene_object.h"

namespace engine::ui {

// For a component that wants to know when its object's rectangle gets another size or pivot.
struct IRectListener {
    virtual ~IRectListener() = default;
    virtual void OnRectChanged() = 0;
};

// Lengths are canvas units. The object's local position is the place of the pivot in the parent's rectangle: whoever
// moves the object moves the rectangle.
class RectTransform final : public scene::Component {
public:
    Vector2 Size() const { return rect_.Size(); }
    // The rectangle in the object's own space: the pivot is the origin.
    const Rectangle& Rect() const { return rect_; }
    // Bottom left, top left, top right, bottom right.
    std::array<Vector3, 4> WorldCorners() const;
    Vector3 ToWorld(Vector2 place) const { return GetObject().ToWorld() * Vector3(place); }
    // Converts a point of the world to the object's own space.
    Vector2 FromWorld(Vector3 point) const { return (GetObject().ToWorld().Inverse() * point).XY(); }

    // The part of the parent's rectangle to which the edges are fixed, from 0 to 1.
    Vector2 MinimumAnchor() const { return minimum_anchor_; }
    Vector2 MaximumAnchor() const { return maximum_anchor_; }
    void SetAnchors(Vector2 minimum, Vector2 maximum);
    Vector2 Pivot() const { return pivot_; }
    void SetPivot(Vector2 pivot);
    // How much larger the rectangle is than the part of the parent between its anchors.
    Vector2 SizeDelta() const { return size_delta_; }
    void SetSizeDelta(Vector2 size);
    // The distance of the pivot from the part of the parent between the anchors.
    Vector2 AnchoredPosition() const;
    void SetAnchoredPosition(Vector2 position);

    // Sets the size, whatever the anchors are.
    void SetSize(Vector2 size);
    // Covers the parent, except for a margin on all sides.
    void Cover(float margin = 0);

    void Awake() override { Place(); }
    void OnEnable() override;
    void OnDisable() override;
    void OnParentChanged(scene::Placement placement) override;
    void OnAnimated() override { Place(); }
    void OnLoaded() { Place(); }

    static void Describe(auto& type) {
        type.Field("minimum_anchor", &RectTransform::minimum_anchor_);
        type.Field("maximum_anchor", &RectTransform::maximum_anchor_);
        type.Field("pivot", &RectTransform::pivot_);
        type.Field("size", &RectTransform::size_delta_);
        // Only for copies of an object; templates leave this out.
        type.Field("held_at", &RectTransform::held_at_);
    }

private:
    void Place();

    Vector2 minimum_anchor_{0.5f, 0.5f}, maximum_anchor_{0.5f, 0.5f}, pivot_{0.5f, 0.5f};
    Vector2 size_delta_{100, 100};
    // The point of the parent from which the object's position counted when it was last placed.
    Vector2 held_at_;
    Rectangle rect_{-50, -50, 100, 100};
};

} // namespace engine::ui
