// Runs everything that moves, once a frame. What does not move is not in this list, and costs nothing.
#pragma once

#include <deque>

#include "engine/scene/world.h"

namespace engine::animation {

class Runner {
public:
    explicit Runner(scene::World& world);

    // `step` is called in the animation step of every frame, until it answers false. The frame in which it was added
    // counts no time.
    void Add(std::function<bool(const FrameTime&)> step);

private:
    struct Moving {
        std::function<bool(const FrameTime&)> step;
        std::int64_t first_frame;
    };
    void Run();

    scene::World& world_;
    std::deque<Moving> all_; // stays in place while more are added
    Subscription frame_;
};

} // namespace engine::animation
