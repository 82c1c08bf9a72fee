/*
 * Calls the added steps in the Animate phase and drops those that are done.
 */
#include "engine/animation/runner.h"

namespace engine::animation {

Runner::Runner(scene::World& world)
    : world_(world), frame_(world.On(scene::Phase::Animate).Subscribe([this](const FrameTime&) { Run(); })) {}

void Runner::Add(std::function<bool(const FrameTime&)> step) { all_.push_back({std::move(step), world_.FrameCount()}); }

void Runner::Run() {
    if (all_.empty()) return;
    // What begins while others run is seen in this frame too; what that begins waits for the next.
    std::size_t next = 0;
    for (int round = 0; round < 2; ++round) {
        for (const std::size_t count = all_.size(); next < count; ++next) {
            // The reference survives an Add from within the step, because a deque does not move
            // its elements when it grows at the end.
            Moving& moving = all_[next];
            const bool is_new = moving.first_frame == world_.FrameCount();
            bool goes_on = false;
            try {
                goes_on = moving.step(is_new ? FrameTime() : world_.LastStep());
            } catch (...) {
                LogCurrentException("animation.Runner");
            }
            // Just marked here, since erasing now would shift the indices. A step that threw is
            // dropped too.
            if (!goes_on) moving.step = nullptr;
        }
    }
    std::erase_if(all_, [](const Moving& moving) { return !moving.step; });
}

} // namespace engine::animation
