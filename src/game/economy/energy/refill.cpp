/*
 * Gives energy back over time, counted from one saved moment. CatchUp runs at Initialize and on
 * every second, and calls RefillOnce for the whole periods that have passed. WatchLimit restarts
 * the count when energy drops below the limit, and Tell reports each event with the current state.
 */
#include "game/economy/energy/refill.h"

#include "engine/base/numbers.h"
#include "game/economy/api/reward_names.h"
#include "game/economy/energy/settings.h"
#include "game/game_foundation/clock/moment_ahead.h"

namespace economy::energy {

using engine::DateTime;
using engine::TimeSpan;
using enum EnergyRefillControllerUpdatedEventType;

// --- what is saved ---

static DateTime Year1601() { return *DateTime::From(1601, 1, 1, 0, 0, 0, engine::TimeZone::Utc); }

DateTime EnergyRefillProgressProvider::LastEnergyRefillTime() const { return Year1601() + TimeSpan(ticks_since_1601_); }

void EnergyRefillProgressProvider::SetLastEnergyRefillTime(DateTime time) {
    ticks_since_1601_ = (time - Year1601()).Ticks();
    MementoChanged.Raise(*this);
}

core::serialize::IDataRepository EnergyRefillProgressProvider::GetMemento() {
    core::serialize::DataRepository memento;
    memento.Put("last_energy_refill_time", ticks_since_1601_);
    return memento;
}

void EnergyRefillProgressProvider::SetMemento(const core::serialize::IDataRepository& memento) {
    // A memento without the number gives 0, so with a positive refill amount the first CatchUp
    // fills the energy up to its limit.
    ticks_since_1601_ = memento.Get("last_energy_refill_time", std::int64_t(0));
}

// --- refilling ---

void EnergyRefillController::Initialize(const EnergyRefillDataModel& settings) {
    settings_ = settings;
    energy_ = EnergyIn(wallet_);
    tick_ = ticks_.OneSecondPassed.Subscribe(this, &EnergyRefillController::Tick);
    if (energy_) changes_ = energy_->Updated.Subscribe(this, &EnergyRefillController::WatchLimit);
    if (EnergyRefillPeriod() <= TimeSpan())
        throw engine::ArgumentError("Energy refill period is 0 seconds! Endless cycle exception!");
    // Runs after the subscriptions, so WatchLimit can already see the changes made here.
    CatchUp();
}

void EnergyRefillController::Tick() {
    CatchUp();
    // An active refill also means that energy_ is not null, which Tell needs.
    if (EnergyRefillingIsActive()) Tell(TimeLeftUpdated);
}

void EnergyRefillController::CatchUp() {
    const TimeSpan period = EnergyRefillPeriod();
    // A period of 0 would make the remainder below divide by zero.
    if (period <= TimeSpan()) return;
    if (DateTime last = progress_.LastEnergyRefillTime();
        game_foundation::clock::RepairMomentAhead(last, clock_.GetUtcNowDateTime()))
        progress_.SetLastEnergyRefillTime(last);
    // Refills that give nothing never reach the limit and would walk through every period since 1601: one will do.
    if (EnergyRefillAmount() <= 0 && EnergyRefillingIsActive() && SinceLastRefill() >= period) {
        // With a period of 60 seconds and 150 passed, 30 lie in the current period. The moment is
        // set to 90 seconds ago, so the loop below runs once and leaves it at 30 seconds ago.
        const TimeSpan into_period(SinceLastRefill().Ticks() % period.Ticks());
        progress_.SetLastEnergyRefillTime(clock_.GetUtcNowDateTime() - into_period - period);
    }
    while (EnergyRefillingIsActive() && SinceLastRefill() >= period) RefillOnce();
}

void EnergyRefillController::RefillOnce() {
    // std::clamp is undefined when its upper bound is below its lower one, here 0.
    if (MaxEnergyRefillAmount() < 0) throw engine::ArgumentError("the limit of refilled energy is below zero");
    const int before = energy_->Value();
    energy_->SetValue(
        std::clamp(engine::SaturatedSum(before, EnergyRefillAmount()), 0, MaxEnergyRefillAmount()),
        {rewards::RewardModificationReason::Common, rewards::RewardsMetaConst::RefillEnergyByTimerDescription});
    // Moving on by one period instead of to the present keeps the remainder: 70 seconds with a
    // period of 60 leave 10 for the next refill. This happens before Tell, whose time left depends
    // on it.
    progress_.SetLastEnergyRefillTime(
        std::min(progress_.LastEnergyRefillTime() + EnergyRefillPeriod(), clock_.GetUtcNowDateTime()));
    // Reports the real gain: at 28 of 30 a refill of 5 reports 2.
    Tell(Refilled, engine::Saturated<int>(std::int64_t(energy_->Value()) - before));
}

void EnergyRefillController::WatchLimit(
    const game_foundation::user_data::UserProfileItemEventArgs<std::int32_t>& change) {
    const bool was_full = change.old_value >= MaxEnergyRefillAmount(),
               is_full = change.new_value >= MaxEnergyRefillAmount();
    if (was_full == is_full) return;
    // Without this, the time spent at the limit would count as waiting and be paid out at once.
    if (was_full) progress_.SetLastEnergyRefillTime(clock_.GetUtcNowDateTime());
    Tell(ActivityStateChanged);
}

void EnergyRefillController::Tell(EnergyRefillControllerUpdatedEventType what, int refilled) {
    Updated.Raise({what, EnergyRefillingIsActive(), energy_->Value(), refilled, EnergyRefillTimeLeft()});
}

TimeSpan EnergyRefillController::EnergyRefillTimeLeft() const {
    // While nothing is being refilled, the longest span stands for "no refill to come". The time
    // to a full refill is zero in the same case.
    if (!EnergyRefillingIsActive()) return TimeSpan(std::numeric_limits<std::int64_t>::max());
    return std::max(TimeSpan(), EnergyRefillPeriod() - SinceLastRefill());
}

TimeSpan EnergyRefillController::EnergyFullRefillTimeLeft() const {
    if (!EnergyRefillingIsActive()) return {};
    // The next refill is covered by EnergyRefillTimeLeft, so only the periods after it are
    // counted. With 10 missing and a period amount of 3, (10 - 1) / 3 gives 3.
    const std::int64_t missing_after_next = std::int64_t(MaxEnergyRefillAmount()) - energy_->Value() - 1;
    const std::int64_t periods = EnergyRefillPeriodAmount() == 0 ? 0 : missing_after_next / EnergyRefillPeriodAmount();
    return EnergyRefillTimeLeft() + TimeSpan(engine::SaturatedProduct(EnergyRefillPeriod().Ticks(), periods));
}

} // namespace economy::energy
