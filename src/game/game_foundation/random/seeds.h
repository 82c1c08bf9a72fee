// Where a `RandomProvider` that is given no seed takes one from.
#pragma once

#include <optional>

namespace game_foundation::random {

// For tests: from now on the seeds follow from this one, so that a game can be played again with the same puzzles.
// With none they come from the device again.
void SetSeeds(std::optional<int> first);

} // namespace game_foundation::random
