#pragma once

#include <deque>
#include <functional>
#include <mutex>

#include "engine/scene/component.h"

namespace accounts {

// Hands the callbacks of other companies' libraries over to the frame.
class RunOnMainThread final : public engine::scene::Component {
public:
    // The first call makes its scene object, so that call belongs on the main thread.
    static RunOnMainThread& Instance();

    // To be called from any thread. Actions run in order in the next update, together with those that they queue.
    void Execute(std::function<void()> action);

    void Update(float) override;

private:
    // Empty when no action waits.
    std::function<void()> TakeNext();

    std::mutex mutex_;
    std::deque<std::function<void()>> actions_;
};

} // namespace accounts
