// The economy's entries in the start of the game. Each hands a feature its configs.
#pragma once

#include "engine/base/room.h"

namespace economy {

// Before the player's data is loaded: its migrations ask when boosters unlock.
void StartBoosterUnlocking(engine::Container& services);
void StartBoosters(engine::Container& services);
// The economy's share of the store's start: the pictures of rewards, the chests and all reward handlers. When one of
// the store's eight configs is missing it logs that and does nothing, and no reward is granted in this run.
void StartRewards(engine::Container& services);
void StartOffers(engine::Container& services);
void StartLadderedOffer(engine::Container& services);
void StartOneTimeReward(engine::Container& services);

} // namespace economy
