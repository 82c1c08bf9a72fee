/*
 * Turns what the window tells between frames into the input of one frame. Changes of touches queue
 * up, while keys gather in `next_`. When the phase Touches comes, BeginFrame hands out the keys
 * and applies the changes that fit, one phase a finger; the others stay queued. A loss of focus or
 * a change of capture queues a cancellation for the known fingers.
 */
#include "engine/input/input.h"

#include "engine/graphics/screen.h"

namespace engine::input {

// 8 dp.
static constexpr float longest_slip_in_inches = 8 / 160.f;

Input::Input(scene::World& world)
    : world_(world),
      frame_(world.On(scene::Phase::Touches).Subscribe([this](const FrameTime&) { BeginFrame(); })),
      focus_(world.FocusChanged.Subscribe([this](bool has_focus) {
          if (!has_focus) CancelAll();
      })) {}

void Input::Tell(const Touch& change) {
    // Release and Cancel bring no position; the comparison leaves them out by the order of
    // `TouchPhase`.
    if (change.finger == 0 && change.phase <= TouchPhase::Moved) mouse_position_ = change.position;
    changes_.push_back(change);
}

void Input::SetCaptured(bool is_captured) {
    if (std::exchange(is_captured_, is_captured) != is_captured) CancelAll();
}

void Input::BeginFrame() {
    now_ = captured_ = {};
    // The chosen set was just emptied, so the swap also leaves `next_` empty for the coming frame.
    std::swap(is_captured_ ? captured_ : now_, next_);

    // An ended touch is seen for one frame and goes at the start of the next.
    std::erase_if(touches_, [](const Touch& touch) { return touch.phase >= TouchPhase::Ended; });
    for (Touch& touch : touches_) touch.phase = TouchPhase::Stationary;
    std::vector<Touch> waiting;
    // Once a change of a finger waits, its later ones wait too, or they would overtake it. After a
    // press and a release within one frame, Began is seen now and Ended in the next.
    for (const Touch& change : changes_)
        if (std::ranges::count(waiting, change.finger, &Touch::finger) || !Apply(change)) waiting.push_back(change);
    std::swap(changes_, waiting);
}

// False when the change has to wait for the next frame.
bool Input::Apply(const Touch& change) {
    const auto touch = std::ranges::find(touches_, change.finger, &Touch::finger);
    if (touch == touches_.end()) {
        // Without a touch only Began has an effect; a late move or end is used up silently.
        moved_fingers_.erase(change.finger);
        if (change.phase == TouchPhase::Began) touches_.push_back(change);
        return true;
    }
    // Moves between two frames are seen as one.
    const bool is_move = change.phase == TouchPhase::Moved;
    if (touch->phase != TouchPhase::Stationary && !(is_move && touch->phase == TouchPhase::Moved)) return false;
    if (is_move) {
        // At a density of 160 a finger's first move has to reach 8 pixels; after that the smallest
        // one counts.
        if (change.position == touch->position || IsSlip(*touch, change.position)) return true;
        touch->position = change.position;
        moved_fingers_.insert(change.finger);
    }
    // A finger that comes down again was lifted unseen.
    const bool is_new = change.phase == TouchPhase::Began;
    // The old touch is seen as cancelled, and the returned false keeps Began queued until that
    // touch is gone.
    touch->phase = is_new ? TouchPhase::Cancelled : change.phase;
    return !is_new;
}

bool Input::IsSlip(const Touch& touch, Vector2 position) const {
    return !moved_fingers_.contains(touch.finger) &&
           (position - touch.position).Length() < longest_slip_in_inches * world_.Part<graphics::Screen>().Density();
}

// Also those that are still to be seen.
void Input::CancelAll() {
    // Collected first, because Cancel appends to `changes_`. A finger listed twice does no harm:
    // its second cancellation finds no touch.
    std::vector<Touch> all = touches_;
    all.insert(all.end(), changes_.begin(), changes_.end());
    for (const Touch& touch : all) Cancel(touch.finger);
}

} // namespace engine::input
