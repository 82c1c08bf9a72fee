/*
 * Sells a single offer in a popup. OnExecute looks the offer up, fills the view model and starts
 * to listen for its end, for a replaced profile and for new store products. A purchase starts from
 * the buy button or, after a lost connection, from Resume. Two flags carry what happened in the
 * meantime to Resume, which acts on them once nothing lies over the window.
 */
#include "game/feature_windows/offer_windows/offer_scenario.h"

#include "game/screens/api/connection_lost.h"
#include "game/screens/api/offer.h"
#include "game/window_layer/api/action_type.h"

namespace feature_windows::offer_windows {

void OfferWindowScenario::InitActionsStorage() {
    CompleteOnClose(WindowType::Offer);
    AddAction(WindowType::Offer, UiElementActionType::BuyButtonClicked, [this] { TryToBuy(); });
}

Routine OfferWindowScenario::OnExecute() {
    const auto& model = Model<screens::OfferWindowScenarioModel>();
    offer_model_ = offers_.GetOfferModel(model.offer_id);
    view_model_ = std::make_shared<OfferWindowViewModel>(offer_model_.visual_model.offer_visual_id);
    // Needs both the offer and the view model from the lines above.
    ShowProduct();

    current_offer_was_deactivated_ = wants_retry_ = false;
    subscriptions += offers_.OfferDeactivated.Subscribe([this](const auto& ended) {
        // Other offers may end too, so the id is compared. The end is only noted here; Resume acts
        // on it.
        if (ended.offer_model.offer_id == offer_model_.offer_id) current_offer_was_deactivated_ = true;
    });
    subscriptions += offers_.ProfileReplaced.Subscribe([this] {
        // A new profile may still have this offer, and then nothing changes. Otherwise the window
        // closes at once if it is active, or at the next Resume if something covers it.
        if (offers_.IsOfferActive(offer_model_.offer_id)) return;
        current_offer_was_deactivated_ = true;
        if (State() == ScenarioState::Active) CompleteScenario();
    });
    // The store makes its products anew when they can be bought for money.
    subscriptions += store.InAppsInitialized.Subscribe([this] { ShowProduct(); });
    WatchPurchases();
    placements_.SetPlacement(app::navigation::NavigationPlacementType::PurchasingPlace,
                             {ScenarioToken(), model.location_source});

    // The task is kept and awaited only after the event is thrown, so the event does not wait for
    // the window.
    const engine::Task<> opening = AddWindow(WindowType::Offer, view_model_);
    bus_.ThrowEvent(game_foundation::custom_events::CustomEventTriggerType::WindowActivated,
                    {{"scene_name", offer_model_.offer_id},
                     {"scene_from", engine::ToText(WindowType::Offer)},
                     {"window_type", "popup"}});
    co_await opening;
}

void OfferWindowScenario::ShowProduct() {
    // A missing store manager is treated like an unknown product, and both end in the error below.
    const auto product = store.StoreManager() ? store.StoreManager()->Get(offer_model_.store_product_id) : nullptr;
    if (!product) throw engine::KeyError("the store has no product for the offer " + offer_model_.offer_id);
    view_model_->content.SetValue(std::make_shared<OfferWindowContentViewModel>(
        services_, product, offers_.GetOfferTimerController(offer_model_.offer_id)));
}

// Offline leads straight to the window about the connection. Online, an earlier purchase of the
// same product is dealt with first and may end the attempt. Only the first price is used; if there
// is none or it is not ready, the same window appears.
void OfferWindowScenario::TryToBuy() {
    const auto& product = *view_model_->content.Value()->product;
    const auto& prices = product.PurchaseMethods();
    if (!IsOffline()) {
        if (EndEarlierPurchase(product.Id())) return;
        if (!prices.empty() && prices.front()->IsReadyForPurchase())
            return InitiatePurchaseBehindWaitingWindow(product.Id(), prices.front());
    }
    AddModalScenario(ScenarioType::ConnectionLost,
                     screens::ConnectionLostWindowScenarioModel{screens::ConnectionLostStateType::WithRetry,
                                                                screens::ConnectionLostWindowType::Purchase});
}

void OfferWindowScenario::Resume(const ResumeScenarioModel& model) {
    SellingScenario::Resume(model);
    const auto* const connection = model.Result<screens::ConnectionLostWindowScenarioResult>();
    // Only noted, since the purchase may have to wait: if the scenario is paused, the flag
    // survives until a later Resume.
    if (connection && connection->type == screens::ConnectionLostWindowResultType::Retry) wants_retry_ = true;
    // The base class may have opened the window of a reward, which must close before the next purchase.
    if (State() == ScenarioState::Pause) return;
    // Checked before the retry, so no purchase is started for an offer that has ended.
    if (current_offer_was_deactivated_) return CompleteScenario();
    // The flag is cleared before the purchase starts, so one press of retry leads to one attempt.
    if (std::exchange(wants_retry_, false)) TryToBuy();
}

} // namespace feature_windows::offer_windows
