/*
 * Runs the shop window on top of `SellingScenario`, which receives the store and the ungiven
 * rewards and whose hooks are overridden here. The scenario and the views meet in one
 * `ShopCategoryPanelsViewModel`: when its layout, selected category or active offers change, the
 * bound views update themselves. An offer's expiry is also remembered in a flag of the scenario,
 * apart from that model.
 */
#pragma once

#include "game/app/api/navigation.h"
#include "game/economy/api/offers.h"
#include "game/feature_windows/purchases/selling_scenario.h"
#include "game/feature_windows/shop_window/shop_views.h"
#include "game/feature_windows/wallet_panels.h"
#include "game/game_foundation/custom_events/custom_events.h"
#include "game/render/api/render_manager.h"

namespace feature_windows::shop_window {

// The shop, opened with a `shop::ShopWindowScenarioModel`. An offer that expires meanwhile stays on its card until the
// next purchase ends.
class ShopWindowScenario final : public purchases::SellingScenario {
public:
    // Apart from the two arguments handed to the base class, each service is kept as a plain
    // reference, so it must outlive the scenario.
    ShopWindowScenario(shop::IStoreFacade& store, UngivenRewards& ungiven_rewards, ShopServices& services,
                       WalletPanels& panels, economy::offers::IOffersFacade& offers,
                       app::navigation::INavigationModuleFacade& placements,
                       game_foundation::custom_events::ICustomEventsManager& bus, render::IGameRenderManager& cameras)
        : SellingScenario(ScenarioType::Shop, store, ungiven_rewards),
          services_(services),
          panels_(panels),
          offers_(offers),
          placements_(placements),
          bus_(bus),
          cameras_(cameras) {}

    void Resume(const ResumeScenarioModel& model) override;
    engine::Task<> Finish() override;

private:
    void InitActionsStorage() override;
    Routine OnExecute() override;
    void StopDrawingWhatIsCovered();

    void ShowFirstTab();
    void ShowTab(std::size_t index);
    void SendStoreOpenedEvent();
    void HandleCategoryButtonClicked(const std::string& id);
    void ShowChestContents(const LootboxInfoRequest& request);

    void HandleBuyButtonClicked(const shop::IStoreProductRuntimeReadonly& product);
    void HandlePurchaseDone(const shop::PurchaseDoneArgs& purchase) override;

    void WatchOffers();
    void UpdateActiveOffersToken();

    ShopServices& services_;
    WalletPanels& panels_;
    economy::offers::IOffersFacade& offers_;
    app::navigation::INavigationModuleFacade& placements_;
    game_foundation::custom_events::ICustomEventsManager& bus_;
    render::IGameRenderManager& cameras_;

    // Null until a model is assigned, so nothing may be read through it before that.
    std::shared_ptr<ShopCategoryPanelsViewModel> shown_;
    // Needed because an expiry does not take the card away at once: it has to be remembered until
    // a purchase ends.
    bool any_offer_expired_ = false;
};

} // namespace feature_windows::shop_window
