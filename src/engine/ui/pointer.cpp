/*
 * Turns the touches and wheel movements of a frame into calls to the receivers on scene objects.
 * `Hear` keeps a `Finger` for each touch that began on a graphic and takes it through `Down`,
 * `Move` and `Up`. `Down` settles who gets the press and the drag until the end, while hovering is
 * looked up again whenever the finger moves. The objects are held by `Ref` and checked before each
 * call, since a receiver may destroy them.
 */
#include "engine/ui/pointer.h"

#include "engine/base/log.h"
#include "engine/graphics/debug_gui.h"
#include "engine/graphics/screen.h"
#include "engine/ui/canvas.h"

namespace engine::ui {

using scene::SceneObject;

namespace {

// A finger that moves less than this, in inches, does not drag.
constexpr float trembling = 0.05f;

// Starts with the object itself. Inactive receivers are passed over, so an object further up can
// take the event; null if there is none.
template <class Receiver>
SceneObject* FirstWith(SceneObject* object) {
    while (object && !object->GetActive<Receiver>()) object = object->Parent();
    return object;
}

// Calls every active receiver of this kind on the object, not just the first. A null object gets
// nothing, so callers needn't check.
template <class Receiver>
void Send(const Ref<SceneObject>& object, void (Receiver::*call)(const PointerEvent&), const PointerEvent& event) {
    // A receiver may add or remove others, and destroy the object.
    for (std::size_t i = 0; object && i < object->Components().size(); ++i) {
        scene::Component& component = *object->Components()[i];
        Receiver* const receiver = scene::AsActive<Receiver>(component);
        if (!receiver) continue;
        // A receiver that throws is logged, and the ones after it still get the event.
        try {
            (receiver->*call)(event);
        } catch (...) {
            LogCurrentException(component.GetType().name);
        }
    }
}

} // namespace

// `frame_` is the last member: it subscribes when the others are ready, and is destroyed before
// the fingers that `Hear` uses.
Pointer::Pointer(scene::World& world)
    : world_(world),
      input_(world.Part<input::Input>()),
      frame_(world.On(scene::Phase::Touches).Subscribe([this](const FrameTime&) { Hear(); })) {}

Pointer::Hit Pointer::Find(Vector2 position) const {
    Hit best;
    for (Canvas* const canvas : Canvas::Active(world_)) {
        // A canvas behind the best hit can't win, so it isn't searched. One in front without a
        // graphic here leaves the hit as it is, and the touch falls through to the canvas below.
        if (best.canvas && canvas->IsBehind(*best.canvas)) continue;
        if (Graphic* const graphic = canvas->FindGraphic(position)) best = {canvas, graphic};
    }
    return best;
}

static bool IsOverDebugGui(scene::World& world, Vector2 position) {
    return world.HasGui() && world.Part<graphics::DebugGui>().Covers(position);
}

bool Pointer::IsOverUi(Vector2 position) const { return IsOverDebugGui(world_, position) || FindGraphic(position); }

void Pointer::Hear() {
    if (input_.Wheel() != Vector2()) TurnWheel();
    for (const input::Touch& touch : input_.Touches()) {
        if (touch.phase == input::TouchPhase::Began) Down(touch);
        const auto finger = std::ranges::find(fingers_, touch.finger, [](const auto& f) { return f->event.finger; });
        // The touch began on the debug GUI or beside all graphics, and stays ignored until it
        // ends, even if it moves onto a graphic.
        if (finger == fingers_.end()) continue;
        // Also done for a touch that is ending, so that `Up` works with the last position.
        Move(**finger, touch.position);
        // Relies on the order of the phases: `Ended` and those after it finish a touch.
        if (touch.phase < input::TouchPhase::Ended) continue;
        // The finger leaves the list before its last events go out, and `ended` keeps it alive
        // until they are done.
        const auto ended = std::move(*finger);
        fingers_.erase(finger);
        Up(*ended, touch.phase == input::TouchPhase::Ended ? End::Released : End::Cancelled);
    }
}

void Pointer::Down(const input::Touch& touch) {
    if (IsOverDebugGui(world_, touch.position)) return;
    const Hit hit = Find(touch.position);
    if (!hit.graphic) return;
    SceneObject& target = hit.graphic->GetObject();
    // Each finger is allocated on its own, so this reference stays valid when the list grows.
    Finger& finger = *fingers_.emplace_back(std::make_unique<Finger>());
    finger.event = {.finger = touch.finger,
                    .position = touch.position,
                    .pressed_at = touch.position,
                    .world_position = hit.canvas->ToWorld(touch.position),
                    .target = target};
    finger.canvas = hit.canvas;
    // Press and drag are looked up separately and may go to different objects: a button in a
    // scrolling list takes the press, and the list takes the drag.
    finger.pressed = FirstWith<IPressReceiver>(&target);
    finger.dragged = FirstWith<IDragReceiver>(&target);
    Hover(finger, &target);
    Send(finger.pressed, &IPressReceiver::OnPointerDown, finger.event);
    Send(finger.dragged, &IDragReceiver::OnDragPossible, finger.event);
}

void Pointer::Move(Finger& finger, Vector2 position) {
    PointerEvent& event = finger.event;
    event.delta = position - event.position;
    // A resting finger sends nothing, not even `OnDrag`.
    if (event.delta == Vector2()) return;
    event.position = position;
    if (finger.canvas) event.world_position = finger.canvas->ToWorld(position);
    const Hit hit = Find(position);
    Hover(finger, hit.graphic ? &hit.graphic->GetObject() : nullptr);

    const float still = trembling * world_.Part<graphics::Screen>().Density();
    // Measured from where the finger came down, so slow movement adds up too. At a density of 320,
    // a drag begins after 0.05 * 320 = 16 pixels.
    if (!event.is_dragging && finger.dragged && (position - event.pressed_at).Length() >= still) {
        event.is_dragging = true;
        // Clearing `pressed` keeps `Up` from ending the press a second time or sending a click. If
        // one object takes both, its press goes on and can still become a click.
        if (finger.pressed != finger.dragged)
            Send(std::exchange(finger.pressed, nullptr), &IPressReceiver::OnPointerUp, event);
        Send(finger.dragged, &IDragReceiver::OnBeginDrag, event);
    }
    // The movement that begins a drag also sends the first `OnDrag`, right after `OnBeginDrag`.
    if (event.is_dragging) Send(finger.dragged, &IDragReceiver::OnDrag, event);
}

void Pointer::Up(Finger& finger, End end) {
    Send(finger.pressed, &IPressReceiver::OnPointerUp, finger.event);
    // Searched after `OnPointerUp`, which may have changed what lies under the finger.
    const Hit hit = Find(finger.event.position);
    // Compares the receivers and not the graphics, so pressing a button's text and releasing on
    // its picture is a click. A cancelled touch gets no click.
    if (end == End::Released && hit.graphic && finger.pressed &&
        FirstWith<IPressReceiver>(&hit.graphic->GetObject()) == finger.pressed.Get())
        Send(finger.pressed, &IPressReceiver::OnPointerClick, finger.event);
    if (finger.event.is_dragging) Send(finger.dragged, &IDragReceiver::OnEndDrag, finger.event);
    // Sends the exit to whatever the finger was still over.
    Hover(finger, nullptr);
}

void Pointer::TurnWheel() {
    const Vector2 mouse = input_.MousePosition();
    const Graphic* const graphic = IsOverDebugGui(world_, mouse) ? nullptr : FindGraphic(mouse);
    if (!graphic) return;
    SceneObject& target = graphic->GetObject();
    // A control without a wheel receiver lets the event through to the objects above it, such as a
    // list around it.
    Send(FirstWith<IWheelReceiver>(&target), &IWheelReceiver::OnWheel,
         {.position = mouse, .target = target, .wheel = input_.Wheel()});
}

void Pointer::Hover(Finger& finger, SceneObject* over) {
    std::vector<Ref<SceneObject>> entered;
    for (SceneObject* object = over; (object = FirstWith<IHoverReceiver>(object)); object = object->Parent())
        entered.emplace_back(object);
    // The new list is stored before anything is sent. Objects in both lists hear nothing: when the
    // finger goes from one button to another in the same panel, the first gets an exit, the second
    // an enter, and the panel neither.
    const auto left = std::exchange(finger.entered, entered);
    for (const auto& object : left)
        if (!std::ranges::count(entered, object)) Send(object, &IHoverReceiver::OnPointerExit, finger.event);
    for (const auto& object : entered)
        if (!std::ranges::count(left, object)) Send(object, &IHoverReceiver::OnPointerEnter, finger.event);
}

} // namespace engine::ui
