#include "game/economy/ungiven_rewards/user_data.h"

namespace economy::ungiven_rewards {

using core::serialize::IDataRepository;
using rewards::ProcessRewardMetaModel;
using rewards::RewardsModel;

void UngivenRewardUserDataModel::Serialize(IDataRepository& repository) const {
    repository.Put("rewards", rewards);
    repository.Put("meta", meta);
    repository.Put("transaction_id", transaction_id);
}
bool UngivenRewardUserDataModel::DeSerialize(const IDataRepository& repository) {
    rewards = repository.Get<RewardsModel>("rewards");
    meta = repository.Get<ProcessRewardMetaModel>("meta");
    transaction_id = repository.Get("transaction_id", "");
    return true;
}

void UngivenChestRewardUserDataModel::Serialize(IDataRepository& repository) const {
    repository.Put("chest", chest_id);
    repository.Put("meta", meta);
    repository.Put("transaction_id", transaction_id);
}
bool UngivenChestRewardUserDataModel::DeSerialize(const IDataRepository& repository) {
    chest_id = repository.Get("chest", "");
    meta = repository.Get<ProcessRewardMetaModel>("meta");
    transaction_id = repository.Get("transaction_id", "");
    return true;
}

void UncompletedPurchaseUserDataModel::Serialize(IDataRepository& repository) const {
    repository.Put("product_id", product_id);
    if (meta) repository.Put("meta", *meta);
}
bool UncompletedPurchaseUserDataModel::DeSerialize(const IDataRepository& repository) {
    product_id = repository.Get("product_id", "");
    meta = repository.Get<ProcessRewardMetaModel>("meta");
    return true;
}

void ProcessUngivenRewardsUserDataProvider::Serialize(IDataRepository& repository) const {
    repository.Put("rewards", rewards);
    repository.Put("chest_rewards", chest_rewards);
    repository.Put("uncompleted_purchases", uncompleted_purchases);
}
bool ProcessUngivenRewardsUserDataProvider::DeSerialize(const IDataRepository& repository) {
    rewards = repository.GetArray<UngivenRewardUserDataModel>("rewards");
    chest_rewards = repository.GetArray<UngivenChestRewardUserDataModel>("chest_rewards");
    uncompleted_purchases = repository.GetArray<UncompletedPurchaseUserDataModel>("uncompleted_purchases");
    return true;
}

} // namespace economy::ungiven_rewards
