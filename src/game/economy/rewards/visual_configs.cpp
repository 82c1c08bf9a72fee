#include "game/economy/api/reward_visuals.h"

namespace economy::rewards {

using core::serialize::IDataRepository;

void RewardVisualImageModel::Serialize(IDataRepository& repository) const { repository.Put("id", id); }
bool RewardVisualImageModel::DeSerialize(const IDataRepository& repository) {
    id = repository.Get("id", "");
    return true;
}

void RewardVisualModel::Serialize(IDataRepository& repository) const {
    repository.Put("reward_id", reward_id);
    repository.Put("image", image);
    repository.Put("back_id", back_id);
}
bool RewardVisualModel::DeSerialize(const IDataRepository& repository) {
    reward_id = repository.Get("reward_id", "");
    image = repository.Get<RewardVisualImageModel>("image");
    back_id = repository.Get("back_id", "");
    return true;
}

void RewardVisualBackModel::Serialize(IDataRepository& repository) const {
    repository.Put("id", id);
    repository.Put("image", image);
    repository.Put("color", color1);
}
bool RewardVisualBackModel::DeSerialize(const IDataRepository& repository) {
    id = repository.Get("id", id);
    image = repository.Get<RewardVisualImageModel>("image");
    color1 = repository.Get("color", engine::Color());
    return true;
}

template <class Model>
static std::map<std::string, Model> ById(const std::vector<Model>& models, std::string Model::* id) {
    std::map<std::string, Model> table;
    for (const Model& model : models)
        if (!table.emplace(model.*id, model).second)
            throw engine::KeyError("the rewards' visuals have '" + model.*id + "' twice");
    return table;
}

void RewardsVisualProvider::Serialize(IDataRepository& repository) const {
    repository.Put("rewards", rewards_);
    repository.Put("backs", backs_);
}
bool RewardsVisualProvider::DeSerialize(const IDataRepository& repository) {
    rewards_ = repository.GetArray<RewardVisualModel>("rewards");
    backs_ = repository.GetArray<RewardVisualBackModel>("backs");
    rewards_by_id_ = ById(rewards_, &RewardVisualModel::reward_id);
    backs_by_id_ = ById(backs_, &RewardVisualBackModel::id);
    return true;
}

bool VisualizedRewardsProvider::IsVisualized(std::string_view reward) const {
    return std::ranges::count(rewards, reward) > 0;
}
bool VisualizedRewardsProvider::IsGroupVisualized(std::string_view reward) const {
    return std::ranges::count(reward_groups, reward.substr(0, reward.find('.'))) > 0;
}

void VisualizedRewardsProvider::Serialize(IDataRepository& repository) const {
    repository.Put("rewards", rewards);
    repository.Put("reward_groups", reward_groups);
}
bool VisualizedRewardsProvider::DeSerialize(const IDataRepository& repository) {
    rewards = repository.Get("rewards", std::vector<std::string>());
    reward_groups = repository.Get("reward_groups", std::vector<std::string>());
    return true;
}

} // namespace economy::rewards
