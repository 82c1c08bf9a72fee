// Folds a list of operations into the fewest that say the same, and keeps their order.
#pragma once

#include "library/profile/operations/profile_operation.h"

namespace profile {

// Of those with one key and type the newest stays, and a "$get" gives way to anything else with its key. What replaces
// a key whole also replaces the earlier operations below it.
void Optimize(Operations& operations);

} // namespace profile
