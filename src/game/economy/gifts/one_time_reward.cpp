#include "game/economy/gifts/one_time_reward.h"

namespace economy::gifts {

using core::serialize::IDataRepository;

void OneTimeRewardFacade::Initialize(OneTimeRewardConfigModel config) {
    reward_ = std::move(config.reward);
    availability_.Initialize(std::move(config.availability_condition));
}

void OneTimeRewardFacade::ValidateFeature() {
    if (availability_.Validate()) MementoChanged.Raise(*this);
}

void OneTimeRewardFacade::ReceiveReward() {
    if (!availability_.IsAvailable()) return;
    rewards_.ProcessReward(reward_.reward, {rewards::RewardModificationReason::OneTimeReward, "one_time_reward"});
    is_received_ = true;
    MementoChanged.Raise(*this);
}

void OneTimeRewardFacade::Reset() {
    availability_.Forget();
    is_received_ = false;
    MementoChanged.Raise(*this);
}

IDataRepository OneTimeRewardFacade::GetMemento() {
    IDataRepository memento;
    availability_.Write(memento);
    memento.Put("is_rewards_received", is_received_);
    return memento;
}

void OneTimeRewardFacade::SetMemento(const IDataRepository& memento) {
    availability_.Read(memento);
    is_received_ = memento.Get("is_rewards_received", false);
}

} // namespace economy::gifts
