// The wheel of prizes. It is turned for free, after an advertisement or for gems, and each way counts its own turns.
//
//     const SpinRewardsModel& wheel = daily_spin.GetPossibleSpinRewards();
//     const SpinRewardModel* prize = co_await daily_spin.GetSpinController(SpinPriceType::Free)->Spin(wheel);
//
// Whoever turns it grants the prize.
#pragma once

#include "engine/waiting/task.h"
#include "game/economy/api/rewards.h"
#include "game/events/api/reset_timer.h"
#include "game/game_foundation/expressions/expressions.h"
#include "library/core/serialize/memento.h"
#include "library/core/serialize/saved_record.h"

namespace events::daily_spin {

NAMED_ENUM(SpinPriceType, std::int32_t, Undefined, Free, Ad, Gems)

// --- the config "daily_spin_config" ---

struct ResetSpinsByTimeModel : core::serialize::SavedRecord<ResetSpinsByTimeModel> {
    bool is_enabled = false;
    // When a new day of turns begins, by the player's wall clock.
    int time_of_day_in_seconds = 21600;

    static void Keys(auto& key, auto& model) {
        key("is_enabled", model.is_enabled);
        key("time_of_day_in_seconds", model.time_of_day_in_seconds, 0);
    }
};

struct SpinDataModel : core::serialize::SavedRecord<SpinDataModel> {
    SpinPriceType price_type = SpinPriceType::Undefined;
    int price_count = 0;
    // Turns until the next reset; 0 or less is no limit.
    int max_count = 0;
    ResetSpinsByTimeModel reset_spins_by_time_model;

    static void Keys(auto& key, auto& model) {
        key("price_type", model.price_type);
        key("price_count", model.price_count);
        key("max_count", model.max_count);
        key("reset_spins_by_time_model", model.reset_spins_by_time_model);
    }
};

struct SpinsCounterModel : core::serialize::SavedRecord<SpinsCounterModel> {
    std::vector<SpinDataModel> spins;

    // The first counter for that way of paying; null when there is none.
    const SpinDataModel* GetModel(SpinPriceType type) const;
    static void Keys(auto& key, auto& model) { key("spins", model.spins); }
};

// One segment of a wheel.
struct SpinRewardModel : core::serialize::SavedRecord<SpinRewardModel> {
    economy::rewards::RewardModel reward_model;
    float weight = 0;

    static void Keys(auto& key, auto& model) {
        key("reward_model", model.reward_model);
        key("weight", model.weight);
    }
};

// A wheel: its segments, in the order in which they lie on it.
struct SpinRewardsModel : core::serialize::SavedRecord<SpinRewardsModel> {
    std::vector<SpinRewardModel> rewards;

    static void Keys(auto& key, auto& model) { key("rewards", model.rewards); }
};

struct PossibleSpinRewardsModel : core::serialize::SavedRecord<PossibleSpinRewardsModel> {
    game_foundation::expressions::ExpressionsModel availability_condition;
    SpinRewardsModel rewards;

    static void Keys(auto& key, auto& model) {
        key("availability_condition", model.availability_condition);
        key("rewards", model.rewards);
    }
};

struct PossibleSpinsRewardsModel : core::serialize::SavedRecord<PossibleSpinsRewardsModel> {
    // Wheels with a condition. The first whose condition holds is offered.
    std::vector<PossibleSpinRewardsModel> possible_rewards;
    SpinRewardsModel fallback_rewards;

    static void Keys(auto& key, auto& model) {
        key("possible_rewards", model.possible_rewards);
        key("fallback_rewards", model.fallback_rewards);
    }
};

struct DailySpinConfigModel : core::serialize::SavedRecord<DailySpinConfigModel> {
    game_foundation::expressions::ExpressionsModel availability_condition;
    SpinsCounterModel spins_counter;
    PossibleSpinsRewardsModel spins_rewards;

    static void Keys(auto& key, auto& model) {
        key("availability_condition", model.availability_condition);
        key("spins_counter", model.spins_counter);
        key("spins_rewards", model.spins_rewards);
    }
};

// --- turning it ---

struct SpinRewardsReceivedEventArgs {
    SpinPriceType price = SpinPriceType::Undefined;
    SpinRewardModel reward_model;
};

// One way of paying. It lives as long as the program, also when another profile is loaded.
class ISpinController {
public:
    virtual ~ISpinController() = default;

    // Raised when the number of turns since the last reset has changed.
    engine::Event<> Changed;
    virtual SpinPriceType PriceType() const = 0;
    virtual int PriceCount() const = 0;
    // Whether there are turns left until the next reset.
    virtual ui_framework::values::IDynamicValueModelReadonly<bool>& IsSpinAvailableToken() = 0;
    virtual ui_framework::values::IDynamicValueModelReadonly<bool>& IsEnoughResourcesForSpinToken() = 0;
    // The countdown to the next reset; null when turns are never reset.
    virtual ResetTimerValue& ResetSpinsCountTimer() = 0;
    // When the next reset comes, by the player's wall clock.
    virtual std::optional<engine::DateTime> NextResetTime() const = 0;

    // Pays, counts the turn and draws one of the wheel's own segments; null when the payment failed. The caller asks
    // the two flags above first, and keeps the wheel until the task has ended. A wheel without segments throws
    // `ArgumentError` before anything is paid.
    virtual engine::Task<const SpinRewardModel*> Spin(const SpinRewardsModel& possible_rewards) = 0;
    // Brings the flags and the countdown up to date with the player's data and the clock.
    virtual void Reset() = 0;
    // Stops listening to the clock and to what it is paid with.
    virtual void Dispose() = 0;
};

class IDailySpinFacade : public core::serialize::IMementoController {
public:
    // The start throws `StateError` unless the config has a counter for each of Free, Ad and Gems.
    virtual void Initialize(DailySpinConfigModel config) = 0;

    // Once the condition has held, the wheel is there for good.
    virtual void ValidateFeature() = 0;
    virtual ui_framework::values::IDynamicValueModelReadonly<bool>& IsFeatureAvailableToken() = 0;

    // Null before the game has started, and for `Undefined`.
    virtual ISpinController* GetSpinController(SpinPriceType type) = 0;
    // The wheel that is offered now.
    virtual const SpinRewardsModel& GetPossibleSpinRewards() const = 0;
    // Gives the player the data of a new one, but the wheel stays in the menu until the next start.
    virtual void Reset() = 0;

    // The device reminds the player when there is a new free spin.
    virtual bool IsNotificationsEnabled() const = 0;
    virtual void SetIsNotificationsEnabled(bool is_enabled) = 0;
};

} // namespace events::daily_spin
