// Energy that comes back by itself, also while the game is closed.
#pragma once

#include "game/economy/api/energy.h"
#include "game/game_foundation/clock/clock.h"
#include "game/game_foundation/engine_events/engine_events.h"
#include "game/game_foundation/saving/save_utils.h"

namespace economy::energy {

// Holds the moment of the last refill as a number of ticks and hands it to saving as a memento.
// Setting the moment raises MementoChanged, while loading it does not.
class EnergyRefillProgressProvider final : public core::serialize::IMementoController {
public:
    // In UTC. For a player whose energy was never refilled this is the first day of 1601, from which the saved number
    // counts.
    engine::DateTime LastEnergyRefillTime() const;
    void SetLastEnergyRefillTime(engine::DateTime time);

    std::string MementoName() const override { return game_foundation::saving::SaveUtils::EnergyRefillProgressSaveKey; }
    core::serialize::IDataRepository GetMemento() override;
    void SetMemento(const core::serialize::IDataRepository& memento) override;
    void Run() override {}
    void Stop() override {}

private:
    std::int64_t ticks_since_1601_ = 0;
};

// Stays idle until Initialize, which subscribes it to the seconds and to changes of the energy. It
// keeps references to its four services, so they must outlive it.
class EnergyRefillController final : public IEnergyRefillController {
public:
    EnergyRefillController(game_foundation::engine_events::IEngineEventRaiser& ticks,
                           game_foundation::user_data::IUserProfileDataProvider& wallet,
                           EnergyRefillProgressProvider& progress, game_foundation::clock::ITimeProvider& clock)
        : ticks_(ticks), wallet_(wallet), progress_(progress), clock_(clock) {}

    void Initialize(const EnergyRefillDataModel& settings) override;

    // False without an energy item, and also at or above the limit, so energy beyond the limit
    // pauses refilling until enough is spent. Code that sees true may use energy_ without a check.
    bool EnergyRefillingIsActive() const override { return energy_ && energy_->Value() < MaxEnergyRefillAmount(); }
    engine::TimeSpan EnergyRefillTimeLeft() const override;
    engine::TimeSpan EnergyFullRefillTimeLeft() const override;
    engine::TimeSpan EnergyRefillPeriod() const override { return settings_.EnergyRefillPeriod(); }
    int EnergyRefillAmount() const override { return settings_.energy_refill_amount; }
    int EnergyRefillPeriodAmount() const { return settings_.energy_refill_period_amount; }
    int MaxEnergyRefillAmount() const override { return settings_.max_refilled_energy_amount; }

private:
    void Tick();
    // After a long absence this can run many refills in a row, each with its own event.
    void CatchUp();
    // Call only while refilling is active, as energy_ is not checked.
    void RefillOnce();
    // Sees changes from any source, refills included, and acts only when the limit is crossed.
    void WatchLimit(const game_foundation::user_data::UserProfileItemEventArgs<std::int32_t>& change);
    void Tell(EnergyRefillControllerUpdatedEventType what, int refilled = 0);
    // Negative while the saved moment lies ahead of the clock, which is why CatchUp deals with
    // such a moment first.
    engine::TimeSpan SinceLastRefill() const { return clock_.GetUtcNowDateTime() - progress_.LastEnergyRefillTime(); }

    game_foundation::engine_events::IEngineEventRaiser& ticks_;
    game_foundation::user_data::IUserProfileDataProvider& wallet_;
    EnergyRefillProgressProvider& progress_;
    game_foundation::clock::ITimeProvider& clock_;
    EnergyRefillDataModel settings_;
    // Null until `Initialize`, and in a game whose wallet holds no energy.
    game_foundation::user_data::UserProfileItemInt* energy_ = nullptr;
    // Declared last and so destroyed first, while the members that the handlers use still exist.
    engine::Subscription tick_, changes_;
};

} // namespace economy::energy
