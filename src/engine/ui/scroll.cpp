/*
 * Moves the content by drag, wheel and glide, and brings it back to the view, the rectangle of its
 * parent. Each movement goes through `Move`, which drops the axes that do not scroll; `WayBack`
 * then measures how far the content lies beyond an end. A drag moves the content at once, while
 * the wheel only notes a way, which `LateUpdate` spends frame by frame. `LateUpdate` also measures
 * the speed during a drag and lets the content glide with it afterwards.
 */
#include "engine/ui/scroll.h"

#include "engine/scene/world.h"

namespace engine::ui {

const RectTransform* ScrollRect::View() const {
    // Null without content as well, so a view that is there tells the callers that `Seen` may use
    // `content`.
    const scene::SceneObject* const parent = content ? content->GetObject().Parent() : nullptr;
    return parent ? parent->Get<RectTransform>() : nullptr;
}

Rectangle ScrollRect::Seen() const {
    const Vector2 position = content->GetObject().LocalPosition().XY();
    const Rectangle& rect = content->Rect();
    return {position.x + rect.x, position.y + rect.y, rect.width, rect.height};
}

Vector2 ScrollRect::WayBack() const {
    const RectTransform* const view = View();
    if (!view) return {};
    const Rectangle seen = Seen(), room = view->Rect();
    // A negative `left` is a gap at the left end, a positive `right` one at the right. With a view
    // from 0 to 100, content from 20 to 320 gives -20, content from -250 to 50 gives 50, and
    // content from -100 to 200 gives 0.
    const float left = room.x - seen.x, right = room.Right() - seen.Right();
    const float bottom = room.y - seen.y, top = room.Top() - seen.Top();
    // What is too short stays at the left and upper end.
    return Allowed({left < 0 || seen.width <= room.width ? left : std::max(right, 0.f),
                    top > 0 || seen.height <= room.height ? top : std::min(bottom, 0.f)});
}

Vector2 ScrollRect::Allowed(Vector2 way) const { return {is_horizontal ? way.x : 0, is_vertical ? way.y : 0}; }

void ScrollRect::Move(Vector2 way) {
    way = Allowed(way);
    if (way != Vector2()) content->GetObject().SetLocalPosition(content->GetObject().LocalPosition() + way);
}

Vector2 ScrollRect::Position() const {
    const RectTransform* const view = View();
    if (!view) return {};
    const Rectangle seen = Seen(), room = view->Rect();
    const Vector2 hidden = seen.Size() - room.Size();
    // Content that fits has no hidden part to divide by, and counts as being where `WayBack` puts
    // it.
    return {hidden.x > 0 ? (room.x - seen.x) / hidden.x : 0, hidden.y > 0 ? (room.y - seen.y) / hidden.y : 1};
}

void ScrollRect::SetPosition(Vector2 position) {
    const RectTransform* const view = View();
    if (!view) return;
    const Rectangle seen = Seen(), room = view->Rect();
    Halt();
    // With a view from 0 to 100 and content 300 wide, 0.5 asks for the corner at -100. The second
    // `Move` corrects positions outside of 0 to 1.
    Move(room.Corner() - position * (seen.Size() - room.Size()) - seen.Corner());
    Move(WayBack());
}

void ScrollRect::OnDragPossible(const PointerEvent&) { Halt(); }

// Beyond its ends the content follows more and more slowly, and never further than the view is long.
static float Stretched(float pulled, float length) { return pulled * length / (length / 0.55f + std::abs(pulled)); }
// The inverse of `Stretched`: with a length of 550, a pull of 1000 shows as 275, and 275 gives
// 1000 again. The lower bound keeps the divisor above zero when the content lies a whole length
// beyond its end.
static float Unstretched(float beyond, float length) {
    return beyond * length / 0.55f / std::max(length - std::abs(beyond), length * 0.01f);
}

void ScrollRect::OnBeginDrag(const PointerEvent& event) {
    const RectTransform* const view = View();
    if (!view) return;
    is_dragged_ = true;
    const Vector2 back = WayBack(), room = view->Size();
    const Vector2 pulled{Unstretched(back.x, room.x), Unstretched(back.y, room.y)};
    last_ = Seen().Corner();
    // The grip refers to the place that the content would have without resistance, so that content
    // caught beyond its end does not jump at the first `OnDrag`.
    grip_ = last_ + back - pulled - view->FromWorld(event.world_position);
}

void ScrollRect::OnDrag(const PointerEvent& event) {
    const RectTransform* const view = View();
    if (!view || !is_dragged_) return;
    // Goes to the unresisted place first, so that the resistance is worked out from the whole pull
    // and does not add up from event to event.
    Move(view->FromWorld(event.world_position) + grip_ - Seen().Corner());
    const Vector2 back = WayBack(), room = view->Size();
    Move(is_elastic ? back - Vector2{Stretched(back.x, room.x), Stretched(back.y, room.y)} : back);
}

void ScrollRect::OnEndDrag(const PointerEvent&) { is_dragged_ = false; }
void ScrollRect::OnDisable() {
    is_dragged_ = false;
    Halt();
}

void ScrollRect::OnWheel(const PointerEvent& event) {
    constexpr float way_of_a_turn = 200;
    if (is_dragged_) return;
    speed_ = {};
    wheel_way_ += event.wheel * -way_of_a_turn;
}

void ScrollRect::LateUpdate(float) {
    // Real time, so the time scale does not slow the scrolling. Zero is turned away because `way`
    // is divided by it.
    const float seconds = GetWorld().LastStep().real;
    if (seconds <= 0 || !View()) return;
    if (is_dragged_) {
        // The speed of the last moments: a finger that rests before it leaves throws nothing.
        const Vector2 corner = Seen().Corner(), way = corner - std::exchange(last_, corner);
        speed_ = Lerp(speed_, way / seconds, 1 - std::exp(-20 * seconds));
        return;
    }
    if (wheel_way_ != Vector2()) {
        // At 60 frames per second this takes about 28 percent of the rest. A rest shorter than 1
        // is taken whole, so that it does come to zero.
        const Vector2 part = wheel_way_.Length() < 1 ? wheel_way_ : wheel_way_ * (1 - std::exp(-20 * seconds));
        Move(part);
        const Vector2 beyond = WayBack();
        Move(beyond);
        // At an end the remaining way is dropped, else it would go on pushing against that end.
        wheel_way_ = beyond == Vector2() ? wheel_way_ - part : Vector2();
    }
    const Vector2 back = WayBack();
    if (speed_ == Vector2() && back == Vector2()) return;
    const auto glide_along = [&](float& speed, float beyond) {
        speed *= beyond == 0 ? std::pow(glide, seconds) : std::exp(-20 * seconds);
        // Slow speeds here, and short distances below, are settled at once, since the exponential
        // steps alone would only come closer and closer to zero.
        if (std::abs(speed) < 10) speed = 0;
        const float home = std::abs(beyond) < 0.5f || !is_elastic ? beyond : beyond * (1 - std::exp(-12 * seconds));
        return speed * seconds + home;
    };
    const float across = glide_along(speed_.x, back.x), up = glide_along(speed_.y, back.y);
    Move({across, up});
}

} // namespace engine::ui
