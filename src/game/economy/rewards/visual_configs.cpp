/*
 * Indexes the rewards' visuals by id as they are read, and answers whether a reward or its group
 * is visualized.
 */
#include "game/economy/api/reward_visuals.h"

namespace economy::rewards {

using core::serialize::IDataRepository;

// Copies each model into the table. A second model with the same id throws, so that neither can
// silently hide the other.
template <class Model>
static std::map<std::string, Model> ById(const std::vector<Model>& models, std::string Model::* id) {
    std::map<std::string, Model> table;
    for (const Model& model : models)
        if (!table.emplace(model.*id, model).second)
            throw engine::KeyError("the rewards' visuals have '" + model.*id + "' twice");
    return table;
}

bool RewardsVisualProvider::DeSerialize(const IDataRepository& repository) {
    core::serialize::ReadKeys(*this, repository);
    rewards_by_id_ = ById(rewards_, &RewardVisualModel::reward_id);
    backs_by_id_ = ById(backs_, &RewardVisualBackModel::id);
    return true;
}

bool VisualizedRewardsProvider::IsVisualized(std::string_view reward) const {
    return std::ranges::count(rewards, reward) > 0;
}
bool VisualizedRewardsProvider::IsGroupVisualized(std::string_view reward) const {
    // The group is the part before the first dot: "chest.gold" belongs to "chest", and a name
    // without a dot is its own group.
    return std::ranges::count(reward_groups, reward.substr(0, reward.find('.'))) > 0;
}

} // namespace economy::rewards
