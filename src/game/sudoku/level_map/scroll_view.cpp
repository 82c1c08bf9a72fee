#include "game/sudoku/level_map/scroll_view.h"

#include "engine/scene/world.h"

namespace sudoku::level_map {

using engine::Vector2;

static constexpr float slowest_drift = 0.01f;
// When a finger has rested for more than this many seconds before it is lifted, the map does not scroll on.
static constexpr float longest_rest = 0.1f;
// The longest time step for inertia, in seconds. With a longer one, after a stalled frame, the damping would reverse
// the movement.
static constexpr float longest_drift_step = 0.05f;

void SagaMapLocationsScrollView::StartDrag(Vector2 position) {
    Halt();
    last_pointer_height_ = position.y;
    is_dragging_ = true;
}

void SagaMapLocationsScrollView::Drag(Vector2 position) {
    const float delta = position.y - std::exchange(last_pointer_height_, position.y);
    if (const float seconds = GetWorld().LastStep().scaled; seconds > 0) velocity_ = delta / seconds;
    seconds_since_move_ = 0;
    Scroll(delta);
}

void SagaMapLocationsScrollView::EndDrag(Vector2) {
    is_dragging_ = false;
    if (seconds_since_move_ > longest_rest) velocity_ = 0;
}

void SagaMapLocationsScrollView::Push(float way) {
    if (is_dragging_) return;
    StopAllRoutines();
    velocity_ += way * damping;
}

void SagaMapLocationsScrollView::Update(float seconds) {
    seconds_since_move_ += seconds;
    if (is_dragging_ || std::abs(velocity_) <= slowest_drift) return;
    const float step = std::min(seconds, longest_drift_step);
    velocity_ *= 1 - damping * step;
    const float before = Offset();
    Scroll(step * velocity_);
    // At an end of the map. What is left of the speed would hold up whoever turns back.
    if (Offset() == before) velocity_ = 0;
}

void SagaMapLocationsScrollView::ScrollToPosition(Vector2 position) {
    Halt();
    MoveTo(OffsetFor(position));
}

void SagaMapLocationsScrollView::ScrollToPositionSmooth(Vector2 position, float duration) {
    Halt();
    if (IsActiveAndEnabled()) StartRoutine(Glide(OffsetFor(position), duration));
}

engine::Routine SagaMapLocationsScrollView::Glide(float target, float duration) {
    const float start = Offset();
    for (float elapsed = 0; elapsed < duration;) {
        elapsed += GetWorld().LastStep().scaled;
        SetOffset(std::lerp(start, target, std::min(elapsed / duration, 1.f)));
        co_await engine::NextFrame();
    }
    MoveTo(target);
}

void SagaMapLocationsScrollView::Halt() {
    velocity_ = 0;
    StopAllRoutines();
}

void SagaMapLocationsScrollView::SetOffset(float offset) {
    const engine::Vector3 place = GetObject().LocalPosition();
    GetObject().SetLocalPosition({place.x, offset, place.z});
}

void SagaMapLocationsScrollView::MoveTo(float offset) {
    SetOffset(offset);
    Scrolled.Raise();
}

} // namespace sudoku::level_map
