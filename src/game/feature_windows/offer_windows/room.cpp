/*
 * Names the scenarios and views of the offer window and the laddered one in a single list, from
 * which both functions register. A class added to the list thus reaches the types and the services
 * together.
 */
#include "game/feature_windows/offer_windows/room.h"

#include "game/feature_windows/offer_windows/ladder_window.h"
#include "game/feature_windows/offer_windows/offer_scenario.h"
#include "game/window_layer/scenarios/window_list.h"

namespace feature_windows::offer_windows {

// clang-format off
using Windows = WindowList<
    OfferWindowScenario,
    OfferWindowView,
    OfferWindowContentView,
    OfferRewardsView,
    LadderedOfferWindowScenario,
    LadderedOfferWindowView,
    LadderedOfferWatchAdButtonView,
    LadderedOfferRewardView,
    LadderedOfferRewardStateView>;
// clang-format on

void RegisterTypes(engine::TypeList& types) { Windows::RegisterTypes(types); }

void RegisterServices(engine::Container& services) { Windows::RegisterServices(services); }

} // namespace feature_windows::offer_windows
