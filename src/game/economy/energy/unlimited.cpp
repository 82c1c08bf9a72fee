#include "game/economy/energy/unlimited.h"

#include "game/economy/api/reward_names.h"

namespace economy::energy {

using engine::TimeSpan;

void UnlimitedEnergyManager::AddMinutes(int minutes,
                                        const game_foundation::user_data::UserProfileModificationContext& context) {
    end_time_ = clock_.GetUtcNowDateTime() + TimeLeft() + TimeSpan::Minutes(minutes);
    Activate();
    Added.Raise({minutes, context});
    TellOfChange();
}

void UnlimitedEnergyManager::Reset() {
    end_time_ = {};
    Deactivate();
    TellOfChange();
}

void UnlimitedEnergyManager::Run() {
    if (TimeLeft() > TimeSpan()) Activate();
    tick_ = ticks_.OneSecondPassed.Subscribe(this, &UnlimitedEnergyManager::Tick);
}

void UnlimitedEnergyManager::Stop() {
    tick_ = {};
    Deactivate();
}

void UnlimitedEnergyManager::Tick() {
    if (!is_active_) return;
    if (TimeLeft() > TimeSpan()) return TimeUpdated.Raise();
    Deactivate();
    TellOfChange();
}

// Energy may be started later, or never.
void UnlimitedEnergyManager::Activate() {
    if (std::exchange(is_active_, true)) return;
    if (flow_.IsInit())
        MakePlayingFree();
    else
        flow_start_ = flow_.Initialized.Subscribe(this, &UnlimitedEnergyManager::MakePlayingFree);
}

void UnlimitedEnergyManager::MakePlayingFree() {
    flow_start_.End();
    flow_.AddEnergySpendingLock(this);
    flow_.ResetToMaximum(rewards::RewardModificationReason::Common,
                         rewards::RewardsMetaConst::RefillEnergyByUnlimitedLivesDescription);
}

void UnlimitedEnergyManager::Deactivate() {
    is_active_ = false;
    flow_start_ = {};
    flow_.RemoveEnergySpendingLock(this);
}

void UnlimitedEnergyManager::TellOfChange() {
    Changed.Raise();
    MementoChanged.Raise(*this);
}

core::serialize::IDataRepository UnlimitedEnergyManager::GetMemento() {
    core::serialize::DataRepository memento;
    memento.Put("end_time", end_time_);
    return memento;
}

void UnlimitedEnergyManager::SetMemento(const core::serialize::IDataRepository& memento) {
    end_time_ = memento.Get("end_time", engine::DateTime());
}

} // namespace economy::energy
