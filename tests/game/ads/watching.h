// What the tests of advertisements have in common.
#pragma once

#include "game/ads/api/ad_manager.h"
#include "stand_ins/ads/mediation.h"
#include "tests/game/played_game.h"

namespace ads {

using stand_ins::ads::Mediation;
using stand_ins::ads::Outcome;

inline IAdUnitController& UnitOf(PlayedGame& game, std::string_view id) {
    return *game.Get<IAdManager>().GetUnitController(id);
}

// Whether an advertisement comes onto the screen within a few seconds.
inline bool AnAdComes(PlayedGame& game) {
    return game.RunUntil([&] { return game.Sees("StandInPanel"); }, 4);
}

// Watches a rewarded advertisement to its end.
inline void WatchAd(PlayedGame& game) {
    game.TapOn("StandInPanel/Close");
    game.Run(0.1f);
}

} // namespace ads
