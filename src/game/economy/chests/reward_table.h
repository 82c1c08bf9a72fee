#pragma once

#include "game/economy/api/chests.h"

namespace economy::chests {

// The rewards that one opening has drawn so far, by full id. Their order decides which of them a pity timer replaces,
// and in which order the player sees them: a new entry takes the place of the last one that was removed, or the end.
class RewardTable {
public:
    struct Entry {
        std::string id;
        int amount = 0;
    };

    std::vector<Entry> Entries() const;
    void Add(const std::string& id, int amount);
    // Lowers the amount of the entry by 1, and removes it when nothing is left.
    void TakeOne(const std::string& id);
    // The entries whose amount is at least 1.
    ChestRewardsModel Rewards() const;

private:
    std::optional<std::size_t> PlaceOf(const std::string& id) const;

    std::vector<std::optional<Entry>> places_;
    std::vector<std::size_t> free_places_;
};

} // namespace economy::chests
