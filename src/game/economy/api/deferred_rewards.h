// Coins, gems and energy that were granted but have not yet flown to their counter on the screen. The counter shows the
// balance without them. Nothing here is saved.
#pragma once

#include <string>

#include "engine/base/event.h"
#include "library/core/runtime/holders.h"

namespace economy::rewards {

// Items go by the name of their `UserProfileItemType`: "Coins", "Gems", "Energy".
class IRewardDeferredStorage {
public:
    virtual ~IRewardDeferredStorage() = default;

    // Raised with the item's name, before its balance changes.
    engine::Event<const std::string&> Added;
    // Raised with the item's name by every `Clear`, and by `ClearAll` for each item that had an amount.
    engine::Event<const std::string&> Cleared;
    virtual int Get(std::string_view item) const = 0;
    virtual bool IsEmpty() const = 0;
    virtual void Add(std::string item, int amount) = 0;
    virtual void Clear(std::string item) = 0;
    // For whoever ends without letting his rewards fly: every counter catches up at once.
    virtual void ClearAll() = 0;

    // While anybody holds a lock, the counters wait. The event follows every call of `AddHandlerLock` and
    // `RemoveHandlerLock`, even one that changes nothing.
    engine::Event<> LockStateChanged;
    virtual void AddHandlerLock(const core::runtime::Holder& holder) = 0;
    virtual void RemoveHandlerLock(const core::runtime::Holder& holder) = 0;
    virtual bool HasHandlerLocks() const = 0;
};

} // namespace economy::rewards
