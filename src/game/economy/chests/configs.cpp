#include "game/economy/api/chest_configs.h"
#include "game/economy/api/reward_names.h"

namespace economy::chests {

using core::serialize::IDataRepository;
using game_foundation::expressions::ExpressionsModel;

void ChestResourceRewardDescriptionModel::Serialize(IDataRepository& repository) const {
    repository.Put("reward_tag", reward_tag);
    repository.Put("reward_id", reward_id);
    repository.Put("weight", weight);
    repository.Put("amount", amount);
}
bool ChestResourceRewardDescriptionModel::DeSerialize(const IDataRepository& repository) {
    reward_tag = repository.Get("reward_tag", "");
    reward_id = repository.Get("reward_id", "");
    weight = repository.Get<ExpressionsModel>("weight");
    amount = repository.Get<ExpressionsModel>("amount");
    return true;
}

void ChestSlot::Serialize(IDataRepository& repository) const {
    repository.Put("rewards", rewards);
    repository.Put("quantity", quantity);
}
bool ChestSlot::DeSerialize(const IDataRepository& repository) {
    rewards = repository.GetArray<ChestResourceRewardDescriptionModel>("rewards");
    quantity = repository.Get("quantity", 0);
    return true;
}

std::string PityTimerResetDataModel::FullRewardId() const {
    return rewards::RewardsNamesHelper::CombineRewardType(reward_tag, reward);
}
void PityTimerResetDataModel::Serialize(IDataRepository& repository) const {
    repository.Put("reward", reward);
    repository.Put("reward_tag", reward_tag);
}
bool PityTimerResetDataModel::DeSerialize(const IDataRepository& repository) {
    reward = repository.Get("reward", "");
    reward_tag = repository.Get("reward_tag", "");
    return true;
}

void ChestPityTimerDataModel::Serialize(IDataRepository& repository) const {
    repository.Put("id", id);
    repository.Put("pity_timer", pity_timer);
    repository.Put("reward_localization_key", reward_localization_key);
    repository.Put("reset_in_case_of_rewards", reset_in_case_of_rewards);
    repository.Put("slots", slots);
}
bool ChestPityTimerDataModel::DeSerialize(const IDataRepository& repository) {
    id = repository.Get("id", "");
    pity_timer = repository.Get("pity_timer", 0);
    reward_localization_key = repository.Get("reward_localization_key", "");
    reset_in_case_of_rewards = repository.GetArray<PityTimerResetDataModel>("reset_in_case_of_rewards");
    slots = repository.GetArray<ChestSlot>("slots");
    return true;
}

void ChestRewardProbabilityDataModel::Serialize(IDataRepository& repository) const {
    repository.Put("id", id);
    repository.Put("chance", chance);
}
bool ChestRewardProbabilityDataModel::DeSerialize(const IDataRepository& repository) {
    id = repository.Get("id", "");
    chance = repository.Get("chance", "");
    return true;
}

void ChestMetaModel::Serialize(IDataRepository& repository) const {
    repository.Put("visual_id", visual_id);
    repository.Put("name_localization_key", name_localization_key);
    repository.Put("preview_rewards", preview_rewards);
    repository.Put("probabilities", probabilities);
}
bool ChestMetaModel::DeSerialize(const IDataRepository& repository) {
    visual_id = repository.Get("visual_id", "");
    name_localization_key = repository.Get("name_localization_key", "");
    preview_rewards = repository.GetArray<rewards::RewardModel>("preview_rewards");
    probabilities = repository.GetArray<ChestRewardProbabilityDataModel>("probabilities");
    return true;
}

void ChestModel::Serialize(IDataRepository& repository) const {
    repository.Put("id", id);
    repository.Put("rating", rating);
    repository.Put("slots", slots);
    repository.Put("pity_timers", pity_timers);
    repository.Put("meta", meta);
}
bool ChestModel::DeSerialize(const IDataRepository& repository) {
    id = repository.Get("id", "");
    rating = repository.Get("rating", 0);
    slots = repository.GetArray<ChestSlot>("slots");
    pity_timers = repository.GetArray<ChestPityTimerDataModel>("pity_timers");
    meta = repository.Get<ChestMetaModel>("meta");
    return true;
}

void ChestsConfigModel::Serialize(IDataRepository& repository) const { repository.Put("chests", chests); }
bool ChestsConfigModel::DeSerialize(const IDataRepository& repository) {
    chests = repository.GetArray<ChestModel>("chests");
    return true;
}

void ChestGuaranteedRewardModel::Serialize(IDataRepository& repository) const {
    repository.Put("icon_id", icon_id);
    repository.Put("amount", amount);
}
bool ChestGuaranteedRewardModel::DeSerialize(const IDataRepository& repository) {
    icon_id = repository.Get("icon_id", "");
    amount = repository.Get("amount", 0);
    return true;
}

// --- ratings ---

void RewardRatingModel::Serialize(IDataRepository& repository) const {
    repository.Put("id", id);
    repository.Put("rating", rating);
}
bool RewardRatingModel::DeSerialize(const IDataRepository& repository) {
    id = repository.Get("id", "");
    rating = repository.Get("rating", 0);
    return true;
}

int RewardRatingsConfigModel::GetOrder(std::string_view id) const {
    for (int place = int(descriptions.size()) - 1; place >= 0; --place)
        if (descriptions[place].id == id) return place;
    return std::numeric_limits<int>::max();
}

int RewardRatingsConfigModel::GetRating(std::string_view id) const {
    const int place = GetOrder(id);
    return place < std::ssize(descriptions) ? descriptions[place].rating : 0;
}

void RewardRatingsConfigModel::Serialize(IDataRepository& repository) const {
    repository.Put("descriptions", descriptions);
}
bool RewardRatingsConfigModel::DeSerialize(const IDataRepository& repository) {
    descriptions = repository.GetArray<RewardRatingModel>("descriptions");
    return true;
}

} // namespace economy::chests
