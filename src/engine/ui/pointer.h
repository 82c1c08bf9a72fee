// What fingers do to the UI. A component that wants to hear of it also derives from one of the receivers.
#pragma once

#include "engine/input/input.h"
#include "engine/scene/scene_object.h"

namespace engine::ui {

class Canvas;
class Graphic;

NAMED_ENUM(PointerButton, int, Primary, Secondary, Middle)

// What a receiver is told. It can be handed on to another control as it is.
struct PointerEvent {
    int finger = 0;
    PointerButton button = PointerButton::Primary;
    Vector2 position, pressed_at, delta; // pixels of the screen
    Vector3 world_position;              // on the canvas that was touched
    Ref<scene::SceneObject> target;      // what was under the finger when it came down
    bool is_dragging = false;
};

// The first object with such a receiver, from the touched graphic upwards, hears of it; from then on all of it,
// wherever the finger goes. A click is a release over the same object.
struct IPressReceiver {
    virtual ~IPressReceiver() = default;
    virtual void OnPointerDown(const PointerEvent&) {}
    virtual void OnPointerUp(const PointerEvent&) {}
    virtual void OnPointerClick(const PointerEvent&) {}
};
// The same for moves. When the drag begins on another object than the press, the press ends without a click.
struct IDragReceiver {
    virtual ~IDragReceiver() = default;
    // A finger came down.
    virtual void OnDragPossible(const PointerEvent&) {}
    virtual void OnBeginDrag(const PointerEvent&) {}
    virtual void OnDrag(const PointerEvent&) {}
    virtual void OnEndDrag(const PointerEvent&) {}
};
// A finger that is down is over the object or something below it. All objects on the way up are told.
struct IHoverReceiver {
    virtual ~IHoverReceiver() = default;
    virtual void OnPointerEnter(const PointerEvent&) {}
    virtual void OnPointerExit(const PointerEvent&) {}
};

// `world.Part<Pointer>()`. Works from the first canvas on.
class Pointer {
public:
    explicit Pointer(scene::World& world);

    // The topmost graphic that takes rays there, or null.
    Graphic* FindGraphic(Vector2 position) const { return Find(position).graphic; }
    // A graphic or one of the debug tools is there. Else a touch is for the world.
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

    scene::World& world_;
    const input::Input& input_;
    std::vector<std::unique_ptr<Finger>> fingers_;
    Subscription frame_;
};

} // namespace engine::ui
