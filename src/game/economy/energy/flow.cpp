/*
 * Adds and spends the energy in the wallet within the limits of the settings. Starting a
 * transaction takes the cost and remembers the reason, which cancelling uses to pay the cost back.
 * Initialize comes first, as no energy moves before it.
 */
#include "game/economy/energy/flow.h"

#include "engine/base/numbers.h"
#include "game/economy/api/reward_names.h"
#include "game/economy/energy/settings.h"

namespace economy::energy {

using rewards::RewardModificationReason;
using rewards::RewardsMetaConst;

void EnergyFlowController::Initialize(const EnergyRefillDataModel& settings) {
    settings_ = settings;
    energy_ = EnergyIn(wallet_);
    is_init_ = true;
    // Raised last, so that listeners find the settings, the energy and IsInit in place.
    Initialized.Raise();
}

void EnergyFlowController::AddEnergy(int amount, RewardModificationReason reason, std::string reason_type) {
    if (!energy_) return;
    const int sum = engine::SaturatedSum(energy_->Value(), amount);
    // With 95 energy and a limit of 100, adding 10 gives 100.
    energy_->SetValue(std::min(sum, settings_.max_all_sources_energy_amount), {reason, std::move(reason_type)});
}

void EnergyFlowController::ResetToMaximum(RewardModificationReason reason, std::string reason_type) {
    if (IsBelowRefillLimit()) energy_->SetValue(settings_.max_refilled_energy_amount, {reason, std::move(reason_type)});
}

void EnergyFlowController::StartEnergySpendingTransaction(RewardModificationReason reason) {
    if (!energy_ || locks_.IsHeld()) return;
    spent_for_ = reason;
    const int left = engine::Saturated<int>(std::int64_t(energy_->Value()) - settings_.energy_stack_amount);
    energy_->SetValue(left, {reason, RewardsMetaConst::StartLevelDescription});
}

void EnergyFlowController::CancelEnergySpendingTransaction() {
    // The reason is taken out first, so a second cancel pays nothing back.
    const auto reason = std::exchange(spent_for_, std::nullopt);
    if (reason && IsBelowRefillLimit())
        AddEnergy(settings_.energy_stack_amount, *reason, RewardsMetaConst::WinLevelDescription);
}

} // namespace economy::energy
