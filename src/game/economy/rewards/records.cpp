#include "game/economy/api/probable_rewards.h"
#include "game/economy/api/rewards.h"

namespace economy::rewards {

using core::serialize::IDataRepository;
using game_foundation::expressions::ExpressionsModel;

void RewardsModel::Serialize(IDataRepository& repository) const { repository.Put("rewards", rewards); }
bool RewardsModel::DeSerialize(const IDataRepository& repository) {
    rewards = repository.GetArray<RewardModel>("rewards");
    return true;
}

std::string ProcessRewardMetaModel::ToString() const {
    return "Reason '" + engine::ToText(reason) + "'; Description '" + description + "'; Type '" + type + "'";
}
void ProcessRewardMetaModel::Serialize(IDataRepository& repository) const {
    repository.Put("reason", reason);
    repository.Put("description", description);
    repository.Put("type", type);
}
bool ProcessRewardMetaModel::DeSerialize(const IDataRepository& repository) {
    reason = repository.Get("reason", RewardModificationReason::Unknown);
    description = repository.Get("description", "");
    type = repository.Get("type", "");
    return true;
}

void ProbableRewardModel::Serialize(IDataRepository& repository) const {
    repository.Put("reward_tag", reward_tag);
    repository.Put("rewards", rewards);
    repository.Put("weight", weight);
}
bool ProbableRewardModel::DeSerialize(const IDataRepository& repository) {
    reward_tag = repository.Get("reward_tag", "");
    rewards = repository.Get<RewardsModel>("rewards");
    weight = repository.Get<ExpressionsModel>("weight");
    return true;
}

void ProbableRewardsModel::Serialize(IDataRepository& repository) const { repository.Put("rewards", rewards); }
bool ProbableRewardsModel::DeSerialize(const IDataRepository& repository) {
    rewards = repository.GetArray<ProbableRewardModel>("rewards");
    return true;
}

} // namespace economy::rewards
