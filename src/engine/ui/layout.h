// Automatic layout. Elements say which size they would like, and controllers hand out the room: once a frame, and only
// where something has changed. All widths come before all heights, so that a text knows its width when it is asked for
// its height.
#pragma once

#include "engine/scene/scene_object.h"
#include "engine/ui/rect_transform.h"

namespace engine::ui {

enum class Axis { Horizontal, Vertical };

// The size that an element would like along one axis. A negative number is no wish.
struct LayoutWish {
    float minimum = -1, preferred = -1;
    // The element's share of the room that is left over.
    float flexible = -1;
};

struct ILayoutElement {
    virtual ~ILayoutElement() = default;
    // Prepares `Wish`. The children have been measured already.
    virtual void Measure(Axis axis) {}
    virtual LayoutWish Wish(Axis axis) const = 0;
    // When several elements on one object have a wish, the one with the highest priority counts.
    virtual int LayoutPriority() const { return 0; }
};
// Sets the size of its own object, after that was measured and before its parent places it.
struct ISelfController {
    virtual ~ISelfController() = default;
    virtual void Fit(Axis axis) = 0;
};
// Sets the places and sizes of its object's children.
struct ILayoutController {
    virtual ~ILayoutController() = default;
    virtual void Arrange(Axis axis) = 0;
};
struct ILayoutIgnorer {
    virtual ~ILayoutIgnorer() = default;
    virtual bool IsIgnoredByLayout() const = 0;
};

class Layout {
public:
    // Call it when the wishes of an object have changed, or the way in which it arranges its children.
    static void Mark(const scene::SceneObject& object);
    // Call it when the object was added to its parent or removed.
    static void MarkParent(const scene::SceneObject& object);
    // Lays out everything that was marked. This happens every frame; call it to know the sizes at once.
    static void Run(scene::World& world);
    // Whether objects are being laid out, which can't be marked meanwhile.
    static bool IsRunning(scene::World& world);

    // The combined wishes of all elements on an object, with 0 <= minimum <= preferred.
    static LayoutWish WishOf(const scene::SceneObject& object, Axis axis);
    // Fills `children` with those that take part in the layout.
    static void Collect(const scene::SceneObject& parent, std::vector<RectTransform*>& children);
};

} // namespace engine::ui
