/*
 * Tries to show the requested advertisement and completes with whether it was watched. When it
 * cannot be shown, a modal scenario takes over, and its result comes back through Resume, which
 * either starts another attempt or gives up. Each shown advertisement gets a token in awaiting_;
 * the timers and the unit's callback hold it weakly, so whatever arrives after the attempt is over
 * finds it expired and does nothing.
 */
#include "game/screens/advertisement/advertisement_scenario.h"

#include "engine/input/game_touched.h"
#include "game/ads/api/ad_config.h"
#include "game/screens/advertisement/windows.h"
#include "game/screens/api/connection_lost.h"
#include "library/server/http/connectivity/observers.h"

namespace screens::advertisement {

engine::Routine AdvertisementScenario::OnExecute() {
    request_ = Model<AdvertisementScenarioModel>();
    unit_ = request_.ad_id.empty() ? nullptr : ads_.GetUnitController(request_.ad_id);
    // An empty id or an unknown unit ends the scenario here, so the other methods may use unit_
    // without a check.
    if (!unit_) co_return CompleteScenario(ResultWith(false));
    subscriptions += unit_->Displayed.Subscribe([this](const auto&) {
        is_displayed_ = true;
        StartRoutine(OfferWayOutOnceGone(awaiting_));
    });

    engine::Dictionary click{{"place", request_.placement_name}};
    TryToShowAd();
    bus_.ThrowEvent(game_foundation::custom_events::CustomEventTriggerType::AdRewardedButtonClick, std::move(click));
}

// A successful wait or a chosen retry leads to a new attempt. A failed wait leads to a window that
// explains it, by whether there is internet. Any other end of the time-out or connection window
// gives up.
void AdvertisementScenario::Resume(const ResumeScenarioModel& model) {
    BaseWindowScenario::Resume(model);
    const auto* const waiting = model.Result<WaitingForAdsScenarioResult>();
    const auto* const time_out = model.Result<AdsTimeOutScenarioResult>();
    const auto* const connection = model.Result<ConnectionLostWindowScenarioResult>();
    if ((waiting && waiting->success) ||
        (time_out && time_out->result_type == AdsErrorScenarioResultType::RetryNeeded) ||
        (connection && connection->type == ConnectionLostWindowResultType::Retry))
        StartRoutine(NextShowAdAttempt());
    else if (waiting)
        IsInternet() ? AddModalScenario(ScenarioType::AdsTimeOut) : SayNoConnection();
    else if (time_out || connection)
        CompleteScenario(ResultWith(false));
}

engine::Task<> AdvertisementScenario::Finish() {
    // Expires the token, so an answer or timer that comes after the end no longer touches this
    // scenario.
    awaiting_ = nullptr;
    return BaseWindowScenario::Finish();
}

// Being offline is checked before the unit's own state, so a loaded advertisement that cannot be
// shown still leads to the connection window. Online, a loaded one leads to the time-out window,
// and one not yet loaded to waiting for this unit.
void AdvertisementScenario::TryToShowAd() {
    if (ads_.IsReady() && unit_->IsAvailable() && unit_->IsAdReady())
        ShowAd();
    else if (!IsInternet())
        SayNoConnection();
    else if (unit_->IsAdReady())
        AddModalScenario(ScenarioType::AdsTimeOut);
    else
        AddModalScenario(ScenarioType::WaitingForAds, WaitingForAdsScenarioModel{unit_});
}

engine::Routine AdvertisementScenario::NextShowAdAttempt() {
    co_await engine::EndOfFrame();
    TryToShowAd();
}

void AdvertisementScenario::ShowAd() {
    // Replacing the token expires that of an earlier attempt. Token and flags are set before the
    // unit is called, because its callback and both timers test them.
    awaiting_ = std::make_shared<bool>();
    is_displayed_ = has_way_out_ = false;
    StartRoutine(OfferWayOutUnlessDisplayed(awaiting_));
    unit_->ShowAd({request_.placement_name, request_.from}, [this, awaiting = std::weak_ptr(awaiting_)](bool answer) {
        if (!awaiting.expired()) StartRoutine(TakeAnswer(answer, awaiting));
    });
}

// This scenario has no window that the player could close. A reward that comes all the same counts as ever.
engine::Routine AdvertisementScenario::OfferWayOutUnlessDisplayed(std::weak_ptr<void> awaiting) {
    co_await engine::RealSeconds(float(ads_.AdConfig().ad_loading_timeout));
    if (!awaiting.expired() && !is_displayed_) OfferWayOut();
}

// The end of an advertisement may never be reported. But while it is on the screen, no touch reaches the game.
engine::Routine AdvertisementScenario::OfferWayOutOnceGone(std::weak_ptr<void> awaiting) {
    co_await engine::RealSeconds(engine::input::seconds_of_late_taps);
    co_await engine::Until([&] { return awaiting.expired() || has_way_out_ || engine::input::IsGameTouched(); });
    if (awaiting.expired() || has_way_out_) co_return;
    // Lets the next one load.
    unit_->HideAd();
    OfferWayOut();
}

void AdvertisementScenario::OfferWayOut() {
    // The token stays valid, so a reward can still arrive while the window is open. The flag keeps
    // the other timer routine or a late refusal from acting as well.
    has_way_out_ = true;
    AddModalScenario(ScenarioType::AdsTimeOut);
}

engine::Routine AdvertisementScenario::TakeAnswer(bool is_watched, std::weak_ptr<void> awaiting) {
    // An advertisement may report its end before the reward.
    if (!is_watched) co_await engine::NextFrame();
    // The player may be about to choose another try.
    if (awaiting.expired() || (!is_watched && has_way_out_)) co_return;
    // Drops a further answer to the same attempt. If a refusal and then a reward arrive within a
    // frame, the reward gets here first and the waiting refusal finds its token expired.
    awaiting_ = nullptr;
    CompleteScenario(ResultWith(is_watched));
    // A reward came while the player was still being offered another try, so that window has to go
    // too.
    if (has_way_out_) CompleteModalScenario(ScenarioType::AdsTimeOut, ScenarioResult());
}

void AdvertisementScenario::SayNoConnection() {
    AddModalScenario(
        ScenarioType::ConnectionLost,
        ConnectionLostWindowScenarioModel{ConnectionLostStateType::WithRetry, ConnectionLostWindowType::Advertisement});
}

bool AdvertisementScenario::IsInternet() const {
    auto* const network = app::library_modules::NetworkObserver(registry_);
    // Without a network observer the game counts as offline.
    return network && network->IsInternet();
}

AdvertisementScenarioResult AdvertisementScenario::ResultWith(bool is_watched) const {
    return {request_.ad_id, request_.placement_name, request_.from, is_watched, request_.callback_data};
}

} // namespace screens::advertisement
