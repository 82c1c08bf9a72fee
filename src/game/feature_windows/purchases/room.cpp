/*
 * Registers the buy button and the windows that accompany a purchase, both as types and as
 * services, from one shared list. `SellingScenario` has no entry because it is a base class: a
 * scenario that sells, such as that of the offer window, is registered in its own room.
 */
#include "game/feature_windows/purchases/room.h"

#include "game/feature_windows/purchases/buy_button.h"
#include "game/feature_windows/purchases/status_windows.h"
#include "game/feature_windows/purchases/ungiven_rewards.h"
#include "game/window_layer/scenarios/window_list.h"

namespace feature_windows::purchases {

// clang-format off
using Windows = WindowList<
    BuyButtonView,
    WaitingTransactionWindowScenario,
    PurchaseErrorsCompositeWindowScenario,
    PurchaseTimeoutWindowScenario,
    PurchaseDeferredWindowScenario,
    UnsuccessfulPurchasePopupWindowScenario,
    NotEnoughGemsWindowScenario,
    NotEnoughCoinsWindowScenario,
    ProcessUngivenRewardsWindowScenario>;
// clang-format on

void RegisterTypes(engine::TypeList& types) { Windows::RegisterTypes(types); }

void RegisterServices(engine::Container& services) { Windows::RegisterServices(services); }

} // namespace feature_windows::purchases
