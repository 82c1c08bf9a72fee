// What was granted but has not yet flown to its counter. A counter shows the balance without it. Never saved.
#pragma once

#include <string>

#include "engine/base/event.h"
#include "library/core/runtime/holders.h"

namespace economy::rewards {

// Items go by the name of their `UserProfileItemType`: "Coins", "Gems", "Energy".
class IRewardDeferredStorage {
public:
    virtual ~IRewardDeferredStorage() = default;

    // Before the balance changes.
    engine::Event<const std::string&> Added;
    // By `Clear` always, by `ClearAll` for each item that had something.
    engine::Event<const std::string&> Cleared;
    virtual int Get(std::string_view item) const = 0;
    virtual bool IsEmpty() const = 0;
    virtual void Add(std::string item, int amount) = 0;
    virtual void Clear(std::string item) = 0;
    // For whoever ends without letting his rewards fly: every counter catches up at once.
    virtual void ClearAll() = 0;

    // Asks the counters to wait. The event follows every call, whether it changed something or not.
    engine::Event<> LockStateChanged;
    virtual void AddHandlerLock(const core::runtime::Holder& holder) = 0;
    virtual void RemoveHandlerLock(const core::runtime::Holder& holder) = 0;
    virtual bool HasHandlerLocks() const = 0;
};

} // namespace economy::rewards
