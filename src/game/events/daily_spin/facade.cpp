/*
 * Ties the config, the saved user data and one controller per price type together. Controllers
 * start once the facade is both initialized and run, and start again if either call is repeated.
 * They write their turns into the shared user data, and their `Changed` events are passed on as
 * `MementoChanged`.
 */
#include "game/events/daily_spin/facade.h"

namespace events::daily_spin {

const SpinDataModel* SpinsCounterModel::GetModel(SpinPriceType type) const {
    const auto found = std::ranges::find(spins, type, &SpinDataModel::price_type);
    return found == spins.end() ? nullptr : &*found;
}

void DailySpinFacade::Initialize(DailySpinConfigModel config) {
    config_ = std::move(config);
    is_init_ = true;
    if (is_run_) StartControllers();
}

void DailySpinFacade::SetMemento(const core::serialize::IDataRepository& memento) {
    user_data_.DeSerialize(memento);
    is_feature_available_.SetValue(user_data_.is_feature_available);
}

void DailySpinFacade::Run() {
    is_run_ = true;
    if (is_init_) StartControllers();
}

void DailySpinFacade::StartControllers() {
    // All types are checked before any controller is touched, so an incomplete config throws
    // without leaving some started and others not.
    for (const SpinPriceType type : all_price_types)
        if (!config_.spins_counter.GetModel(type))
            throw engine::StateError("daily_spin_config has no counter for " + engine::ToText(type));

    // Dropping the old subscriptions first keeps a repeated start from raising `MementoChanged`
    // twice for one change.
    controller_changes_ = {};
    for (const SpinPriceType type : all_price_types) {
        const SpinDataModel& spin = *config_.spins_counter.GetModel(type);
        // An existing controller is reused, so pointers given out by `GetSpinController` stay
        // valid.
        SpinController& controller = controllers_.try_emplace(type, clock_, ticks_, user_data_).first->second;
        controller_changes_ += controller.Changed.Subscribe([this] { MementoChanged.Raise(*this); });
        controller.Start(spin, purchases_.CreateSpinPurchaseController(spin));
    }
}

void DailySpinFacade::ValidateFeature() {
    // Availability is only ever switched on here: once it is true, the condition is no longer
    // evaluated.
    if (!is_init_ || is_feature_available_.Value() || !evaluator_.Evaluate<bool>(config_.availability_condition))
        return;
    user_data_.is_feature_available = true;
    is_feature_available_.SetValue(true);
    MementoChanged.Raise(*this);
}

ISpinController* DailySpinFacade::GetSpinController(SpinPriceType type) {
    const auto found = controllers_.find(type);
    return found == controllers_.end() ? nullptr : &found->second;
}

const SpinRewardsModel& DailySpinFacade::GetPossibleSpinRewards() const {
    // The first wheel whose condition holds wins, so the order in the config is its priority.
    for (const PossibleSpinRewardsModel& wheel : config_.spins_rewards.possible_rewards)
        if (evaluator_.Evaluate<bool>(wheel.availability_condition)) return wheel.rewards;
    return config_.spins_rewards.fallback_rewards;
}

void DailySpinFacade::Reset() {
    user_data_.Reset();
    // Comes after the records are cleared, because each controller works out its flags from its
    // record.
    for (auto& [type, controller] : controllers_) controller.Reset();
    MementoChanged.Raise(*this);
}

void DailySpinFacade::SetIsNotificationsEnabled(bool is_enabled) {
    if (std::exchange(user_data_.is_notifications_enabled, is_enabled) != is_enabled) MementoChanged.Raise(*this);
}

} // namespace events::daily_spin
