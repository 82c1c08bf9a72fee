/*
 * Declares the controller that guards the energy of the wallet. Its state is the energy item, the
 * reason of an open transaction and the locks held by owners. A start is followed by a commit or a
 * cancel, and a held lock turns a start into a no-op.
 */
#pragma once

#include "game/economy/api/energy.h"
#include "game/game_foundation/models/holders.h"

namespace economy::energy {

class EnergyFlowController final : public IEnergyFlowController {
public:
    explicit EnergyFlowController(game_foundation::user_data::IUserProfileDataProvider& wallet) : wallet_(wallet) {}

    void Initialize(const EnergyRefillDataModel& settings) override;
    bool IsInit() const override { return is_init_; }

    void AddEnergy(int amount, rewards::RewardModificationReason reason, std::string reason_type) override;
    void ResetToMaximum(rewards::RewardModificationReason reason, std::string reason_type) override;

    // Without an energy item the answer is true, so a game without energy is not held up. Locks
    // play no part here.
    bool CanSpendEnergy() const override { return !energy_ || energy_->Value() >= settings_.energy_stack_amount; }
    using IEnergyFlowController::StartEnergySpendingTransaction;
    // The using-declaration keeps the base class's other overloads visible, which this override
    // would hide.
    void StartEnergySpendingTransaction(rewards::RewardModificationReason reason) override;
    void CancelEnergySpendingTransaction() override;
    // Forgets the reason, so a later cancel has nothing to pay back.
    void CommitEnergySpendingTransaction() override { spent_for_.reset(); }
    void AddEnergySpendingLock(const core::runtime::Holder& owner) override { locks_.Add(owner); }
    void RemoveEnergySpendingLock(const core::runtime::Holder& owner) override { locks_.Remove(owner); }

private:
    // True implies that energy_ is not null, which callers rely on.
    bool IsBelowRefillLimit() const { return energy_ && energy_->Value() < settings_.max_refilled_energy_amount; }

    game_foundation::user_data::IUserProfileDataProvider& wallet_;
    bool is_init_ = false;
    EnergyRefillDataModel settings_;
    // Null until `Initialize`, and in a game whose wallet holds no energy.
    game_foundation::user_data::UserProfileItemInt* energy_ = nullptr;
    // The reason of the spending transaction that is open; empty while none is.
    std::optional<rewards::RewardModificationReason> spent_for_;
    game_foundation::models::Holders locks_;
};

} // namespace economy::energy
