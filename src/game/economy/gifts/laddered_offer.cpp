#include "game/economy/gifts/laddered_offer.h"

#include "game/game_foundation/clock/moment_ahead.h"

namespace economy::gifts {

using core::serialize::IDataRepository;
using engine::DateTime;

void LadderedOfferFacade::Initialize(LadderedOfferConfigModel config) {
    steps_ = std::move(config.rewards);
    availability_.Initialize(std::move(config.availability_condition));
}

void LadderedOfferFacade::Run() {
    tick_ = ticks_.OneSecondPassed.Subscribe(this, &LadderedOfferFacade::WatchForNewDay);
    availability_.Run();
    // The steps that are taken may be those of another profile now.
    RewardsUpdated.Raise();
}

void LadderedOfferFacade::Stop() {
    tick_ = {};
    availability_.Stop();
}

void LadderedOfferFacade::ValidateFeature() {
    if (availability_.Validate()) MementoChanged.Raise(*this);
}

std::optional<int> LadderedOfferFacade::GetAvailableRewardIndex() const {
    return availability_.IsAvailable() ? std::optional(claimed_) : std::nullopt;
}

void LadderedOfferFacade::ReceiveAvailableReward() {
    const int step = claimed_;
    if (!availability_.IsAvailable() || step < 0 || step >= std::ssize(steps_)) return;
    rewards_.ProcessReward(steps_[step].reward_model,
                           {rewards::RewardModificationReason::LadderedOffer, "laddered_offer"});
    // Nothing flies from the ladder to the counters.
    deferred_.ClearAll();
    SetProgress(step + 1, clock_.GetNowDateTime());
}

DateTime LadderedOfferFacade::ResetTime() const {
    return (HasClaimed() ? last_claim_ : clock_.GetNowDateTime()).Date() + engine::TimeSpan::Days(1);
}

void LadderedOfferFacade::WatchForNewDay() {
    if (!availability_.IsStarted() || !HasClaimed()) return;
    const DateTime now = clock_.GetNowDateTime();
    if (game_foundation::clock::RepairWallTimeAhead(last_claim_, now)) return SetProgress(claimed_, now);
    if (now.Date() > last_claim_.Date()) SetProgress(0, {});
}

void LadderedOfferFacade::Reset() {
    availability_.Forget();
    SetProgress(0, {});
}

void LadderedOfferFacade::SetProgress(int claimed, DateTime last_claim) {
    claimed_ = claimed;
    last_claim_ = last_claim;
    RewardsUpdated.RaiseToEach();
    MementoChanged.Raise(*this);
}

IDataRepository LadderedOfferFacade::GetMemento() {
    IDataRepository memento;
    availability_.Write(memento);
    memento.Put("received_rewards_count", claimed_);
    memento.Put("last_received_reward_date", last_claim_);
    return memento;
}

void LadderedOfferFacade::SetMemento(const IDataRepository& memento) {
    availability_.Read(memento);
    claimed_ = memento.Get("received_rewards_count", 0);
    last_claim_ = memento.Get("last_received_reward_date", DateTime());
}

} // namespace economy::gifts
