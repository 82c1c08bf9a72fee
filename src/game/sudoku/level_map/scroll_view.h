// Scrolls its own object up and down: under a finger, with inertia, or to a position. All values are in world units.
#pragma once

#include "engine/base/event.h"
#include "engine/scene/scene_object.h"

namespace sudoku::level_map {

class SagaMapLocationsScrollView final : public engine::scene::Component {
public:
    // How fast inertia dies away: in a short step of s seconds it loses `damping` * s of its speed.
    float damping = 5;
    engine::Event<> Scrolled;

    // If `lowest` is above `highest`, `highest` is used: a map that is shorter than the screen stands on its lower
    // edge.
    void SetMinMaxPositions(float lowest, float highest) { lowest_ = lowest, highest_ = highest; }
    void SetScreenSize(float height) { screen_size_ = height; }

    void StartDrag(engine::Vector2 position);
    void Drag(engine::Vector2 position);
    void EndDrag(engine::Vector2 position);
    void Scroll(float delta) { MoveTo(Limited(Offset() + delta)); }
    // Scrolls so far with inertia. Does nothing while a finger drags.
    void Push(float way);

    // Moves its object to half a screen above the position, and ends any other movement.
    void ScrollToPosition(engine::Vector2 position);
    // Like `ScrollToPosition`, but takes `duration` seconds. `Scrolled` is raised only at the end. A finger stops the
    // movement.
    void ScrollToPositionSmooth(engine::Vector2 position, float duration);
    // Ends the inertia or a smooth scroll.
    void Halt();

    void Update(float seconds) override;
    static void Describe(auto& type) { type.Field("damping", &SagaMapLocationsScrollView::damping); }

private:
    float Offset() const { return GetObject().LocalPosition().y; }
    float Limited(float offset) const { return std::min(std::max(offset, lowest_), highest_); }
    float OffsetFor(engine::Vector2 position) const { return Limited(position.y + screen_size_ * 0.5f); }
    void SetOffset(float offset);
    void MoveTo(float offset);
    engine::Routine Glide(float target, float duration);

    float lowest_ = 0, highest_ = 0, screen_size_ = 0;
    float last_pointer_height_ = 0;
    float velocity_ = 0;
    float seconds_since_move_ = 0;
    bool is_dragging_ = false;
};

} // namespace sudoku::level_map
