// Touches on the UI. A component that wants to hear of them also derives from one of the receivers.
#pragma once

#include "engine/input/input.h"
#include "engine/scene/scene_object.h"

namespace engine::ui {

class Canvas;
class Graphic;

NAMED_ENUM(PointerButton, int, Primary, Secondary, Middle)

// What a receiver gets. It may hand the same event on to another control.
struct PointerEvent {
    int finger = 0;
    PointerButton button = PointerButton::Primary;
    Vector2 position, pressed_at, delta; // pixels of the screen
    Vector3 world_position;              // on the canvas that was touched
    Ref<scene::SceneObject> target;      // what was under the finger when it came down
    bool is_dragging = false;
    Vector2 wheel; // turns of the mouse's wheel
};

// Hears of presses. From the touched graphic upwards, the first object with such a receiver gets the press and all that
// follows, wherever the finger goes. Releasing the finger over the same object is a click.
struct IPressReceiver {
    virtual ~IPressReceiver() = default;
    virtual void OnPointerDown(const PointerEvent&) {}
    virtual void OnPointerUp(const PointerEvent&) {}
    virtual void OnPointerClick(const PointerEvent&) {}
};
// Hears of drags, by the same rule as presses. When another object takes the drag than the press, the press ends
// without a click.
struct IDragReceiver {
    virtual ~IDragReceiver() = default;
    // A finger came down, and may be going to drag.
    virtual void OnDragPossible(const PointerEvent&) {}
    virtual void OnBeginDrag(const PointerEvent&) {}
    virtual void OnDrag(const PointerEvent&) {}
    virtual void OnEndDrag(const PointerEvent&) {}
};
// Hears of the mouse's wheel: the first object with such a receiver, from the graphic under the mouse upwards.
struct IWheelReceiver {
    virtual ~IWheelReceiver() = default;
    virtual void OnWheel(const PointerEvent&) {}
};
// Hears when a pressed finger enters or leaves its object, or something below it. All objects on the way up are told.
struct IHoverReceiver {
    virtual ~IHoverReceiver() = default;
    virtual void OnPointerEnter(const PointerEvent&) {}
    virtual void OnPointerExit(const PointerEvent&) {}
};

// Turns touches into events of the UI: `world.Part<Pointer>()`. The first canvas creates it.
class Pointer {
public:
    explicit Pointer(scene::World& world);

    // The topmost graphic at this place that can be touched; null when there is none.
    Graphic* FindGraphic(Vector2 position) const { return Find(position).graphic; }
    // Whether a touch at this place belongs to a graphic or a debug tool, and not to the world.
    bool IsOverUi(Vector2 position) const;

private:
    struct Finger {
        PointerEvent event;
        Ref<scene::SceneObject> pressed, dragged;
        std::vector<Ref<scene::SceneObject>> entered; // from the inside out
        Ref<Canvas> canvas;
    };
    struct Hit {
        Canvas* canvas = nullptr;
        Graphic* graphic = nullptr;
    };
    enum class End { Released, Cancelled };
    Hit Find(Vector2 position) const;
    void Hear();
    void Down(const input::Touch& touch);
    void Move(Finger& finger, Vector2 position);
    void Up(Finger& finger, End end);
    void Hover(Finger& finger, scene::SceneObject* over);
    void TurnWheel();

    scene::World& world_;
    const input::Input& input_;
    std::vector<std::unique_ptr<Finger>> fingers_;
    Subscription frame_;
};

} // namespace engine::ui
