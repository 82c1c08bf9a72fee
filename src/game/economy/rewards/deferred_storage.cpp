/*
 * Stores announced reward amounts by item until they are cleared, and raises an event after each
 * change. Additions stay separate entries, which Get sums on request.
 */
#include "game/economy/rewards/deferred_storage.h"

#include "engine/base/numbers.h"

namespace economy::rewards {

int RewardDeferredStorage::Get(std::string_view item) const {
    // Summed in 64 bits and then clamped: two entries of 2,000,000,000 give 2,147,483,647 instead
    // of overflowing.
    std::int64_t sum = 0;
    for (const ProfileRewardPair& entry : entries_)
        if (entry.item == item) sum += entry.amount;
    return engine::Saturated<int>(sum);
}

void RewardDeferredStorage::Add(std::string item, int amount) {
    entries_.push_back({item, amount});
    // Raised after the entry is stored, so a listener that calls Get sees the new amount.
    Added.RaiseToEach(item);
}

void RewardDeferredStorage::Clear(std::string item) {
    std::erase_if(entries_, [&](const ProfileRewardPair& entry) { return entry.item == item; });
    Cleared.RaiseToEach(item);
}

void RewardDeferredStorage::ClearAll() {
    std::set<std::string> told;
    // The list is emptied before the first listener is told, so listeners find it cleared and may
    // add to it without disturbing this loop. Each item is told once: entries a, b, a raise the
    // event for a, then b.
    for (const ProfileRewardPair& entry : std::exchange(entries_, {}))
        if (!entry.item.empty() && told.insert(entry.item).second) Cleared.RaiseToEach(entry.item);
}

void RewardDeferredStorage::AddHandlerLock(const core::runtime::Holder& holder) {
    locks_.Add(holder);
    LockStateChanged.Raise();
}

void RewardDeferredStorage::RemoveHandlerLock(const core::runtime::Holder& holder) {
    locks_.Remove(holder);
    LockStateChanged.Raise();
}

} // namespace economy::rewards
