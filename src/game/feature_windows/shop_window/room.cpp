/*
 * Registers the shop's scenario, its views and the two providers of templates from one list. The
 * item templates come from a configuration asset, and the services that the cards share are added
 * as a single object.
 */
#include "game/feature_windows/shop_window/room.h"

#include "engine/assets/registration.h"
#include "game/feature_windows/shop_window/shop_scenario.h"
#include "game/window_layer/scenarios/window_list.h"

namespace feature_windows::shop_window {

// clang-format off
using Windows = WindowList<
    ShopWindowScenario,
    ShopWindowView,
    ShopCategoryPanelsView,
    ShopCategoryButtonView,
    ShopScrollView,
    ShopCategoryPanelView,
    ShopItemParentView,
    BaseShopItemView,
    AdsShopProductView,
    CoinsShopItemView,
    GemsShopItemView,
    LootboxShopProductView,
    ShopOfferView,
    ShopMoreOffersView,
    ShopItemViewsProvider,
    ShopRewardViewsProvider>;
// clang-format on

void RegisterTypes(engine::TypeList& types) { Windows::RegisterTypes(types); }

void RegisterServices(engine::Container& services) {
    // ShopServices takes this provider by reference in its constructor, so the container must be
    // able to supply it. The assets are fetched right here and have to be registered earlier.
    engine::assets::RegisterDataAssetResource<ShopItemViewsProvider>(services, services.Get<engine::assets::Assets>(),
                                                                     "Configs/Shop/ShopTemplatesConfig");
    services.Add<ShopServices>();
    Windows::RegisterServices(services);
}

} // namespace feature_windows::shop_window
