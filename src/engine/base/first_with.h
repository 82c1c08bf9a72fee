#pragma once

#include <algorithm>

namespace engine {

// The first record whose field has this value; null for none.
auto* FirstWith(auto& records, auto field, const auto& value) {
    const auto found = std::ranges::find(records, value, field);
    return found == records.end() ? nullptr : &*found;
}

} // namespace engine
