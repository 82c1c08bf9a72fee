// The raisers that live in this room, a file for each family.
#pragma once

#include "game/game_analytics/api/raisers.h"

namespace game_analytics::raisers {

void AddApplicationRaisers(engine::Container& services);
void AddBundleRaisers(engine::Container& services);
void AddCurrencyRaisers(engine::Container& services);
void AddLevelRaisers(engine::Container& services);
void AddNetworkRaisers(engine::Container& services);
void AddRelayingRaisers(engine::Container& services);
void AddWindowRaisers(engine::Container& services);

} // namespace game_analytics::raisers
