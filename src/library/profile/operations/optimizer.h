// Folds a list of operations into the fewest that say the same, and keeps their order.
#pragma once

#include "library/profile/operations/profile_operation.h"

namespace profile {

// Of several operations with the same key and type only the newest stays, and a "$get" gives way to any other operation
// with its key. An operation that replaces a whole value also replaces the earlier operations on parts of that value.
void Optimize(Operations& operations);

// Marks the operations that `Optimize` would drop. The first `folded` operations have been through `Optimize` already
// and are not compared with each other again: a player without a network has thousands of them.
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
