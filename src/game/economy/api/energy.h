// Energy: spent by playing, refilled by time. The game does not start it, and the wallet holds none. Without settings
// or without an energy item nothing here changes anything, every amount is 0, and playing is free.
#pragma once

#include "game/game_foundation/user_data/currencies.h"
#include "library/core/runtime/holders.h"
#include "library/core/serialize/saved_record.h"

namespace economy::energy {

struct EnergyRefillDataModel : core::serialize::SavedRecord<EnergyRefillDataModel> {
    std::int64_t refill_period_minutes = 0;
    // The energy that a period is taken to give when the time to a full refill is estimated.
    int energy_refill_period_amount = 0;
    // The energy that a period really gives.
    int energy_refill_amount = 0;
    // The most energy that refilling by time reaches, and the most that all sources together reach.
    int max_refilled_energy_amount = 0, max_all_sources_energy_amount = 0;
    // The energy that one level costs.
    int energy_stack_amount = 0;

    engine::TimeSpan EnergyRefillPeriod() const { return engine::TimeSpan::Minutes(double(refill_period_minutes)); }

    static void Keys(auto& key, auto& model) {
        key("refill_period_minutes", model.refill_period_minutes);
        key("energy_refill_period_amount", model.energy_refill_period_amount);
        key("refill_amount", model.energy_refill_amount);
        key("max_refilled_amount", model.max_refilled_energy_amount);
        key("max_all_sources_amount", model.max_all_sources_energy_amount);
        key("stack_amount", model.energy_stack_amount);
    }
};

class IEnergyRefillSettingsProvider {
public:
    virtual ~IEnergyRefillSettingsProvider() = default;

    virtual void Initialize(const EnergyRefillDataModel& settings) = 0;
    virtual const std::optional<EnergyRefillDataModel>& EnergyRefillData() const = 0;
};

class IEnergyFlowController {
public:
    virtual ~IEnergyFlowController() = default;

    virtual void Initialize(const EnergyRefillDataModel& settings) = 0;
    engine::Event<> Initialized;
    virtual bool IsInit() const = 0;

    // Adds no more than the limit of all sources allows.
    virtual void AddEnergy(int amount, rewards::RewardModificationReason reason, std::string reason_type) = 0;
    // Fills energy up to the limit of refilling. A player who has more keeps it.
    virtual void ResetToMaximum(rewards::RewardModificationReason reason, std::string reason_type) = 0;

    virtual bool CanSpendEnergy() const = 0;
    // Takes the price of a level, unless somebody holds a lock.
    virtual void StartEnergySpendingTransaction(rewards::RewardModificationReason reason) = 0;
    void StartEnergySpendingTransaction() { StartEnergySpendingTransaction(rewards::RewardModificationReason::Common); }
    // Gives the price of the level back, unless energy has become full meanwhile.
    virtual void CancelEnergySpendingTransaction() = 0;
    virtual void CommitEnergySpendingTransaction() = 0;
    virtual void AddEnergySpendingLock(const core::runtime::Holder& owner) = 0;
    virtual void RemoveEnergySpendingLock(const core::runtime::Holder& owner) = 0;
};

NAMED_ENUM(EnergyRefillControllerUpdatedEventType, std::int32_t, ActivityStateChanged, Refilled, TimeLeftUpdated)

struct EnergyRefillControllerUpdatedEventArgs {
    EnergyRefillControllerUpdatedEventType event_type{};
    bool energy_refilling_is_active = false;
    int current_energy_amount = 0;
    int refilled_energy_amount = 0;
    engine::TimeSpan refill_time_left;
};

class IEnergyRefillController {
public:
    virtual ~IEnergyRefillController() = default;

    // Adds the energy for the time in which the program did not run. Throws `ArgumentError` when the period is not
    // above zero.
    virtual void Initialize(const EnergyRefillDataModel& settings) = 0;
    engine::Event<const EnergyRefillControllerUpdatedEventArgs&> Updated;

    virtual bool EnergyRefillingIsActive() const = 0;
    // The time to the next refill; `TimeSpan`'s largest value when no refill is to come.
    virtual engine::TimeSpan EnergyRefillTimeLeft() const = 0;
    virtual engine::TimeSpan EnergyFullRefillTimeLeft() const = 0;
    virtual engine::TimeSpan EnergyRefillPeriod() const = 0;
    virtual int EnergyRefillAmount() const = 0;
    virtual int MaxEnergyRefillAmount() const = 0;
};

struct UnlimitedEnergyAddedEventArgs {
    int minutes_count = 0;
    game_foundation::user_data::UserProfileModificationContext modification_context;
};

// A time in which playing costs no energy. It counts down only between `Run` and `Stop`.
class IUnlimitedEnergyManager : public core::serialize::IMementoController {
public:
    // Raised when the period began, grew, ended or was reset.
    engine::Event<> Changed;
    engine::Event<const UnlimitedEnergyAddedEventArgs&> Added;
    // Raised every second while the period lasts.
    engine::Event<> TimeUpdated;

    virtual bool IsActive() const = 0;
    // Never below zero.
    virtual engine::TimeSpan TimeLeft() const = 0;
    // Lengthens the period that runs, or begins one.
    virtual void AddMinutes(int minutes, const game_foundation::user_data::UserProfileModificationContext& context) = 0;
    virtual void Reset() = 0;
};

} // namespace economy::energy
