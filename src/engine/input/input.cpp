#include "engine/input/input.h"

namespace engine::input {

Input::Input(scene::World& world)
    : frame_(world.On(scene::Phase::Touches).Subscribe([this](const FrameTime&) { BeginFrame(); })) {}

void Input::BeginFrame() {
    now_.down.clear();
    now_.up.clear();
    now_.text.clear();
    now_.wheel = {};
    std::swap(now_, next_);

    std::erase_if(touches_, [](const Touch& touch) { return touch.phase >= TouchPhase::Ended; });
    for (Touch& touch : touches_) touch.phase = TouchPhase::Stationary;
    std::vector<Touch> waiting;
    for (const Touch& change : changes_)
        if (std::ranges::count(waiting, change.finger, &Touch::finger) || !Apply(change)) waiting.push_back(change);
    std::swap(changes_, waiting);
}

// False when the change has to wait for the next frame.
bool Input::Apply(const Touch& change) {
    const auto touch = std::ranges::find(touches_, change.finger, &Touch::finger);
    if (touch == touches_.end()) {
        if (change.phase == TouchPhase::Began) touches_.push_back(change);
        return true;
    }
    // Moves between two frames are seen as one.
    const bool is_move = change.phase == TouchPhase::Moved;
    if (touch->phase != TouchPhase::Stationary && !(is_move && touch->phase == TouchPhase::Moved)) return false;
    if (is_move && change.position == touch->position) return true;
    if (is_move || change.phase == TouchPhase::Began) touch->position = change.position;
    touch->phase = change.phase;
    return true;
}

} // namespace engine::input
