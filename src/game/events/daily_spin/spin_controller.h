#pragma once

#include "game/events/daily_spin/purchases.h"
#include "game/events/daily_spin/user_data.h"
#include "game/events/reset_countdown.h"
#include "game/game_foundation/random/random.h"

namespace events::daily_spin {

// The segments lie end to end, each as long as its weight. What lies beyond the last one belongs to the first.
const SpinRewardModel& SegmentAt(const SpinRewardsModel& wheel, float place);

class SpinController final : public ISpinController {
    using Flag = ui_framework::values::IDynamicValueModelReadonly<bool>;

public:
    SpinController(game_foundation::clock::ITimeProvider& clock,
                   game_foundation::engine_events::IEngineEventRaiser& ticks, DailySpinUserDataProvider& user_data)
        : clock_(clock),
          user_data_(user_data),
          countdown_(clock, ticks),
          wrong_clock_(countdown_.FoundWrongClock.Subscribe(this, &SpinController::UpdateState)) {}

    // Called before the first use, and again with every profile that is loaded. An open window goes on watching the
    // same flags.
    void Start(SpinDataModel config, std::shared_ptr<ISpinPurchaseController> purchase);

    SpinPriceType PriceType() const override { return config_.price_type; }
    int PriceCount() const override { return config_.price_count; }
    Flag& IsSpinAvailableToken() override { return is_spin_available_; }
    Flag& IsEnoughResourcesForSpinToken() override { return is_enough_resources_; }
    ResetTimerValue& ResetSpinsCountTimer() override { return countdown_.Token(); }
    std::optional<engine::DateTime> NextResetTime() const override { return countdown_.End(); }

    engine::Task<const SpinRewardModel*> Spin(const SpinRewardsModel& possible_rewards) override;
    void Reset() override { UpdateState(); }
    void Dispose() override;

private:
    SpinUserDataModel& Record() { return user_data_.GetSpinUserDataModel(config_.price_type); }
    void UpdateState();
    void BeginNewDay();
    const SpinRewardModel& Draw(const SpinRewardsModel& wheel);

    game_foundation::clock::ITimeProvider& clock_;
    DailySpinUserDataProvider& user_data_;
    game_foundation::random::RandomProvider random_;
    SpinDataModel config_;
    std::shared_ptr<ISpinPurchaseController> purchase_;
    ui_framework::values::DynamicValueModel<bool> is_spin_available_, is_enough_resources_;
    ResetCountdown countdown_;
    engine::Subscription wrong_clock_, purchase_availability_;
};

} // namespace events::daily_spin
