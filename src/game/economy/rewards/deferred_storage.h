/*
 * Declares the storage for announced rewards and the locks that holders can put on their handling.
 * The locks block neither Add nor Clear; they are only counted as held and reported.
 */
#pragma once

#include "game/economy/api/deferred_rewards.h"
#include "game/game_foundation/models/holders.h"

namespace economy::rewards {

class RewardDeferredStorage final : public IRewardDeferredStorage {
public:
    int Get(std::string_view item) const override;
    // Looks at entries, not at sums, so an entry with amount 0 also makes the storage non-empty.
    bool IsEmpty() const override { return entries_.empty(); }
    void Add(std::string item, int amount) override;
    void Clear(std::string item) override;
    void ClearAll() override;

    void AddHandlerLock(const core::runtime::Holder& holder) override;
    void RemoveHandlerLock(const core::runtime::Holder& holder) override;
    bool HasHandlerLocks() const override { return locks_.IsHeld(); }

private:
    struct ProfileRewardPair {
        std::string item;
        int amount;
    };

    std::vector<ProfileRewardPair> entries_;
    game_foundation::models::Holders locks_;
};

} // namespace economy::rewards
