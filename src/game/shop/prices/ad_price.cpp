/*
 * Takes a payment by showing an advertisement over the current window and waiting for that window
 * to resume. The unit is looked up at once or when the ad manager becomes ready, and from then on
 * its changes are passed on as `AvailabilityChanged`. A payment subscribes to the window, opens
 * the advertisement, and ends in `OnResumed` with success or failure.
 */
#include "game/shop/prices/ad_price.h"

#include <fmt/format.h>

#include "game/game_foundation/formatting/time_formatter.h"
#include "game/screens/api/advertisement.h"
#include "game/window_layer/scenarios/window_scenario.h"
#include "library/ui_framework/navigation/navigation_manager.h"

namespace shop {

using window_layer::ScenarioType;

RewardedAdPriceController::RewardedAdPriceController(std::string unit_id, ads::IAdManager& ads,
                                                     game_foundation::custom_events::ICustomEventsManager& bus)
    : BasePriceController(PriceTypeOf(unit_id)), unit_id_(std::move(unit_id)), bus_(bus) {
    if (ads.IsReady())
        FindUnit(ads);
    else
        availability_ += ads.Ready.Subscribe([this, &ads] {
            FindUnit(ads);
            // Until now the price had no unit and was not ready, so its text and both answers may
            // change here.
            AvailabilityChanged.Raise();
        });
}

void RewardedAdPriceController::FindUnit(ads::IAdManager& ads) {
    unit_ = ads.GetUnitController(unit_id_);
    // With an id that the manager does not know, the price stays unready and its text empty.
    if (!unit_) return;
    availability_ += unit_->LimitsChanged.Subscribe([this] { AvailabilityChanged.Raise(); });
    availability_ += unit_->TimeChanged.Subscribe([this] { AvailabilityChanged.Raise(); });
    availability_ += unit_->ReadyStateChanged.Subscribe([this](bool) { AvailabilityChanged.Raise(); });
}

std::string RewardedAdPriceController::GetPriceString() const {
    if (!unit_) return "";
    if (!unit_->IsAvailable())
        return "<sprite=3> " + game_foundation::formatting::TimeFormatter::ToCounterTimeString(unit_->GetCooldown());
    // The text counts down what is left: with 5 views at most and 2 of them used, it ends in
    // "3/5".
    const int most = unit_->GetMaxViewsCount();
    return fmt::format("<sprite=3> {0}/{1}", most - unit_->GetViewsCount(), most);
}

void RewardedAdPriceController::InitiatePurchaseInternal() {
    auto& navigation = ui_framework::navigation::NavigationManager::Current();
    auto* const window = dynamic_cast<window_layer::ExternalControlWindowScenario*>(navigation.CurrentScenario());
    // An advertisement that is already on the stack fails the payment too, before anything is
    // subscribed or opened.
    if (!window || navigation.IsOnStack(engine::ToText(ScenarioType::Advertisement))) return Fail();

    // Subscribed before the advertisement is opened, so that its return cannot be missed.
    resumption_ = window->Resumed.Subscribe(this, &RewardedAdPriceController::OnResumed);
    window->AddModalScenarioExternal(ScenarioType::Advertisement,
                                     screens::AdvertisementScenarioModel{unit_id_, "Store", window->ScenarioToken()});
    bus_.ThrowEvent(game_foundation::custom_events::CustomEventTriggerType::AdRewardedButtonClick,
                    {{"place", PriceType()}});
}

// An advertisement that could not be opened leaves no result, and must not leave the price waiting.
void RewardedAdPriceController::OnResumed(const ui_framework::navigation::ResumeScenarioModel& resumption) {
    const auto* const ad = resumption.Result<screens::AdvertisementScenarioResult>();
    // A return from another scenario, or a result for another unit, leaves this payment waiting.
    if (!resumption.IsFrom(ScenarioType::Advertisement) || (ad && ad->ad_id != unit_id_)) return;
    // Ended before the outcome is reported, so that a payment begun in answer to it keeps its own
    // subscription.
    resumption_.End();
    if (ad && ad->result)
        Succeed();
    else
        Fail();
}

} // namespace shop
