// Who gets how much room. Elements say what they would like, controllers hand it out, once a frame and only where
// something changed: first all widths, then all heights, so that a text knows its width when it is asked for its
// height.
#pragma once

#include "engine/scene/scene_object.h"
#include "engine/ui/rect_transform.h"

namespace engine::ui {

enum class Axis { Horizontal, Vertical };

// What an element would like along one axis; a negative number is no wish.
struct LayoutWish {
    float minimum = -1, preferred = -1;
    // Its share of what the others leave.
    float flexible = -1;
};

struct ILayoutElement {
    virtual ~ILayoutElement() = default;
    // Its children were measured already.
    virtual void Measure(Axis axis) {}
    virtual LayoutWish Wish(Axis axis) const = 0;
    // Of several elements on one object the highest that has a wish is heard.
    virtual int LayoutPriority() const { return 0; }
};
// Gives its own object a size once it was measured, before its parent looks at it.
struct ISelfController {
    virtual ~ISelfController() = default;
    virtual void Fit(Axis axis) = 0;
};
// Gives the children of its object their places.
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
    // The object's wishes, or what it hands out, have changed.
    static void Mark(const scene::SceneObject& object);
    // The object came or went.
    static void MarkParent(const scene::SceneObject& object);
    // Lays out what was marked. It happens every frame; call it to know sizes at once.
    static void Run(scene::World& world);
    // What concerns the part that is being laid out can't be marked now.
    static bool IsRunning(scene::World& world);

    // All wishes of an object put together, without gaps: 0 <= minimum <= preferred.
    static LayoutWish WishOf(const scene::SceneObject& object, Axis axis);
    // The children that take part.
    static void Collect(const scene::SceneObject& parent, std::vector<RectTransform*>& children);
};

} // namespace engine::ui
