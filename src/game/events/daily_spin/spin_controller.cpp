/*
 * Runs the turns of one price type: payment, the count against its limit, the daily reset and the
 * draw of a prize. `Start` supplies the config and the means of payment, and `UpdateState` then
 * derives both flags and the countdown from the saved record. It runs again after each turn, at
 * each reset and when the countdown finds the clock wrong.
 */
#include "game/events/daily_spin/spin_controller.h"

#include "engine/base/guarded.h"
#include "engine/base/numbers.h"
#include "game/game_foundation/clock/moment_ahead.h"

namespace events::daily_spin {

// With weights 1, 2 and 3, place 2.5 becomes 1.5 past the first segment and falls in the second;
// place 3 falls in the third, as a boundary belongs to the segment it opens.
const SpinRewardModel& SegmentAt(const SpinRewardsModel& wheel, float place) {
    for (const SpinRewardModel& segment : wheel.rewards) {
        if (place < segment.weight) return segment;
        place -= segment.weight;
    }
    return wheel.rewards.at(0);
}

void SpinController::Start(SpinDataModel config, std::shared_ptr<ISpinPurchaseController> purchase) {
    config_ = std::move(config);
    purchase_ = std::move(purchase);
    purchase_availability_ = purchase_->IsPurchaseAvailableToken().Changed.Subscribe(
        [this](bool is_enough) { is_enough_resources_.SetValue(is_enough); });
    UpdateState();
}

void SpinController::Dispose() {
    countdown_.Stop();
    purchase_availability_ = {};
    purchase_ = nullptr;
}

void SpinController::UpdateState() {
    countdown_.Stop();
    if (const ResetSpinsByTimeModel& reset = config_.reset_spins_by_time_model; reset.is_enabled) {
        const engine::DateTime now = clock_.GetNowDateTime();
        if (game_foundation::clock::RepairWallTimeAhead(Record().last_spin_time, now)) Changed.Raise();
        // Clears turns left from before a reset that passed while no countdown was running.
        if (now >= NextResetAfter(Record().last_spin_time, reset.time_of_day_in_seconds)) BeginNewDay();
        countdown_.Start(NextResetAfter(now, reset.time_of_day_in_seconds), [this] {
            BeginNewDay();
            UpdateState();
        });
    }
    const int count = Record().spins_count;
    // A limit below 1 means any number of turns.
    is_spin_available_.SetValue(config_.max_count < 1 || count < config_.max_count);
    is_enough_resources_.SetValue(purchase_ && purchase_->IsPurchaseAvailableToken().Value());
}

void SpinController::BeginNewDay() {
    // Without turns there is nothing to clear, so no save is asked for.
    if (Record().spins_count == 0) return;
    Record().Reset();
    Changed.Raise();
}

// The result points into `possible_rewards`, which must outlive both the task and the use of the
// pointer.
engine::Task<const SpinRewardModel*> SpinController::Spin(const SpinRewardsModel& possible_rewards) {
    if (possible_rewards.rewards.empty()) throw engine::ArgumentError("the wheel has no segments");
    // The copy keeps the payment alive while it is awaited, even if `Start` or `Dispose` replaces
    // the member meanwhile.
    const auto purchase = purchase_;
    if (!purchase || !(co_await purchase->Purchase()).is_success) co_return nullptr;

    Record().spins_count = engine::SaturatedSum(Record().spins_count, 1);
    Record().last_spin_time = clock_.GetNowDateTime();
    // It is paid for: the player gets his prize whatever a listener throws.
    engine::Guarded("events.SpinController", [this] { Changed.Raise(); });
    engine::Guarded("events.SpinController", [this] { UpdateState(); });
    co_return &Draw(possible_rewards);
}

const SpinRewardModel& SpinController::Draw(const SpinRewardsModel& wheel) {
    float total = 0;
    for (const SpinRewardModel& segment : wheel.rewards) total += segment.weight;
    // As many as a float tells apart, so that weights of any size keep their proportions.
    constexpr int steps = 1 << 24;
    return SegmentAt(wheel, total * (float(random_.GetRange(0, steps + 1)) / steps));
}

} // namespace events::daily_spin
