#pragma once

#include "game/economy/api/chests.h"

namespace economy::chests {

// What has been drawn so far, by full id. Its order decides what a pity timer swaps out and in which order the player
// sees his rewards: a new entry takes the place of the one that was removed last, and the end when there is none.
class RewardTable {
public:
    struct Entry {
        std::string id;
        int amount = 0;
    };

    std::vector<Entry> Entries() const;
    void Add(const std::string& id, int amount);
    // The entry goes when nothing is left of it.
    void TakeOne(const std::string& id);
    // Those with an amount of at least 1.
    ChestRewardsModel Rewards() const;

private:
    std::optional<std::size_t> PlaceOf(const std::string& id) const;

    std::vector<std::optional<Entry>> places_;
    std::vector<std::size_t> free_places_;
};

} // namespace economy::chests
