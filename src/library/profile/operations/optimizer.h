// Folds a list of operations into the fewest that say the same, and keeps their order.
#pragma once

#include "library/profile/operations/profile_operation.h"

namespace profile {

// Of those with one key and type the newest stays, and a "$get" gives way to anything else with its key. What replaces
// a key whole also replaces the earlier operations below it.
void Optimize(Operations& operations);

// Which of them `Optimize` drops, when the first `folded` have been through it already: a player without a network
// has thousands of those.
using Marks = std::vector<bool>;
Marks Superfluous(const Operations& operations, std::size_t folded);

template <class T>
void EraseMarked(std::vector<T>& items, const Marks& is_dropped) {
    auto kept = std::ranges::find(is_dropped, true) - is_dropped.begin();
    for (auto i = std::size_t(kept); i < items.size(); ++i)
        if (!is_dropped[i]) items.begin()[kept++] = std::move(items[i]);
    items.resize(std::size_t(kept));
}

} // namespace profile
