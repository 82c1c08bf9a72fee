/*
 * Gathers the registrations of the window families into one pair of functions. Each family with a
 * folder brings its own pair, and the windows that have none stand together in the small list
 * here. A new family has to be called in both functions: one makes its types known, the other puts
 * its services into the container.
 */
#include "game/feature_windows/room.h"

#include "game/feature_windows/buy_booster/buy_booster_window.h"
#include "game/feature_windows/friends/room.h"
#include "game/feature_windows/offer_windows/room.h"
#include "game/feature_windows/progress_choice/progress_windows.h"
#include "game/feature_windows/purchases/room.h"
#include "game/feature_windows/reward_previews/room.h"
#include "game/feature_windows/reward_windows/room.h"
#include "game/feature_windows/shop_window/room.h"
#include "game/feature_windows/wallet_panels.h"
#include "game/window_layer/scenarios/window_list.h"

namespace feature_windows {

// clang-format off
using SmallWindows = WindowList<
    buy_booster::BuyBoosterWindowScenario,
    buy_booster::BuyBoosterWindowView,
    progress_choice::ChooseProgressWindowScenario,
    progress_choice::ChooseProgressWindowView,
    progress_choice::ChooseProgressRewardWindowScenario,
    progress_choice::ChooseProgressRewardWindowView>;
// clang-format on

void RegisterTypes(engine::TypeList& types) {
    friends::RegisterTypes(types);
    offer_windows::RegisterTypes(types);
    purchases::RegisterTypes(types);
    reward_previews::RegisterTypes(types);
    reward_windows::RegisterTypes(types);
    shop_window::RegisterTypes(types);
    // These windows have no registration functions of their own, so their list is used directly.
    SmallWindows::RegisterTypes(types);
}

void RegisterServices(engine::Container& services) {
    // Added by itself, since it is in no window list of this file.
    services.Add<WalletPanels>();
    friends::RegisterServices(services);
    offer_windows::RegisterServices(services);
    purchases::RegisterServices(services);
    reward_previews::RegisterServices(services);
    reward_windows::RegisterServices(services);
    shop_window::RegisterServices(services);
    SmallWindows::RegisterServices(services);
}

} // namespace feature_windows
