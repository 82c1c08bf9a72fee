/*
 * Declares the scenario behind the window of a single offer. It adds the offer's own data and view
 * model to `SellingScenario`, whose purchase handling it inherits together with the store and the
 * ungiven rewards passed to the constructor. The scenario keeps the offer in `offer_model_` and
 * what the window shows in `view_model_`.
 */
#pragma once

#include "game/app/api/navigation.h"
#include "game/economy/api/offers.h"
#include "game/feature_windows/offer_windows/offer_views.h"
#include "game/feature_windows/purchases/selling_scenario.h"
#include "game/game_foundation/custom_events/custom_events.h"

namespace feature_windows::offer_windows {

// Opened with a `screens::OfferWindowScenarioModel`. When its offer has ended, it closes as soon as a scenario above it
// does: after the purchase, as a rule.
class OfferWindowScenario final : public purchases::SellingScenario {
public:
    OfferWindowScenario(shop::IStoreFacade& store, UngivenRewards& ungiven_rewards, RewardServices& services,
                        economy::offers::IOffersFacade& offers, app::navigation::INavigationModuleFacade& placements,
                        game_foundation::custom_events::ICustomEventsManager& bus)
        : SellingScenario(ScenarioType::Offer, store, ungiven_rewards),
          services_(services),
          offers_(offers),
          placements_(placements),
          bus_(bus) {}

    // The base version shows the reward windows that queued up during a pause, so an override that
    // doesn't call it leaves them waiting.
    void Resume(const ResumeScenarioModel& model) override;

private:
    void InitActionsStorage() override;
    Routine OnExecute() override;
    void ShowProduct();
    void TryToBuy();

    // Held by reference, like the three below, so each of them must outlive the scenario.
    RewardServices& services_;
    economy::offers::IOffersFacade& offers_;
    app::navigation::INavigationModuleFacade& placements_;
    game_foundation::custom_events::ICustomEventsManager& bus_;

    economy::offers::OfferModel offer_model_;
    std::shared_ptr<OfferWindowViewModel> view_model_;
    bool current_offer_was_deactivated_ = false, wants_retry_ = false;
};

} // namespace feature_windows::offer_windows
