// Who holds something that lasts until the last holder lets go, such as a pause, a block or a lock.
#pragma once

#include "engine/base/event.h"
#include "library/core/runtime/holders.h"

namespace game_foundation::models {

using core::runtime::Holder;

// The holders of one thing. A holder that is gone does not count any more.
class Holders {
public:
    // False when the holder was added before.
    bool Add(const Holder& holder) {
        const bool is_new = std::ranges::count(all_, holder) == 0;
        if (is_new) all_.push_back(holder);
        return is_new;
    }
    // False when the holder was not there.
    bool Remove(const Holder& holder) { return std::erase(all_, holder) > 0; }
    void Clear() { all_.clear(); }
    bool IsHeld() const { return std::ranges::any_of(all_, &Holder::IsAlive); }

private:
    std::vector<Holder> all_;
};

// A lock that several owners share.
class SynchronizationObject {
public:
    void AddLock(const Holder& owner) {
        if (owners_.Add(owner)) Changed.Raise();
    }
    void RemoveLock(const Holder& owner) {
        if (owners_.Remove(owner)) Changed.Raise();
    }
    bool IsLock() const { return owners_.IsHeld(); }
    // Raised when an owner was added or removed.
    engine::Event<> Changed;

private:
    Holders owners_;
};

} // namespace game_foundation::models
