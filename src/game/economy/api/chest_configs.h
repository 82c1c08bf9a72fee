// The records of the configs that say what chests hold.
#pragma once

#include "game/economy/api/rewards.h"
#include "game/game_foundation/expressions/expressions.h"
#include "library/core/serialize/saved_record.h"

namespace economy::chests {

// --- the config "chests_config" ---

// One thing that a slot may give. Its expressions may use {chest_rating}, {current_chest_rating} and {resource_rating}.
struct ChestResourceRewardDescriptionModel : core::serialize::SavedRecord<ChestResourceRewardDescriptionModel> {
    std::string reward_tag, reward_id;
    game_foundation::expressions::ExpressionsModel weight, amount;

    static void Keys(auto& key, auto& model) {
        key("reward_tag", model.reward_tag);
        key("reward_id", model.reward_id);
        key("weight", model.weight);
        key("amount", model.amount);
    }
};

struct ChestSlot : core::serialize::SavedRecord<ChestSlot> {
    std::vector<ChestResourceRewardDescriptionModel> rewards;
    // How many different rewards are drawn from this slot.
    int quantity = 0;

    static void Keys(auto& key, auto& model) {
        key("rewards", model.rewards);
        key("quantity", model.quantity);
    }
};

struct PityTimerResetDataModel : core::serialize::SavedRecord<PityTimerResetDataModel> {
    std::string reward, reward_tag;

    std::string FullRewardId() const;

    static void Keys(auto& key, auto& model) {
        key("reward", model.reward);
        key("reward_tag", model.reward_tag);
    }
};

// A pity timer: after `pity_timer` openings without luck, the rewards of its slots replace drawn ones, unit for unit.
struct ChestPityTimerDataModel : core::serialize::SavedRecord<ChestPityTimerDataModel> {
    std::string id;
    int pity_timer = 0;
    std::string reward_localization_key;
    // A reward that counts as luck: drawing it starts the timer anew, and it is never replaced. Only equipment can be
    // named here.
    std::vector<PityTimerResetDataModel> reset_in_case_of_rewards;
    std::vector<ChestSlot> slots;

    static void Keys(auto& key, auto& model) {
        key("id", model.id);
        key("pity_timer", model.pity_timer);
        key("reward_localization_key", model.reward_localization_key);
        key("reset_in_case_of_rewards", model.reset_in_case_of_rewards);
        key("slots", model.slots);
    }
};

struct ChestRewardProbabilityDataModel : core::serialize::SavedRecord<ChestRewardProbabilityDataModel> {
    std::string id, chance;

    static void Keys(auto& key, auto& model) {
        key("id", model.id);
        key("chance", model.chance);
    }
};

// What windows show of a chest.
struct ChestMetaModel : core::serialize::SavedRecord<ChestMetaModel> {
    std::string visual_id, name_localization_key;
    std::vector<rewards::RewardModel> preview_rewards;
    std::vector<ChestRewardProbabilityDataModel> probabilities;

    static void Keys(auto& key, auto& model) {
        key("visual_id", model.visual_id);
        key("name_localization_key", model.name_localization_key);
        key("preview_rewards", model.preview_rewards);
        key("probabilities", model.probabilities);
    }
};

struct ChestModel : core::serialize::SavedRecord<ChestModel> {
    std::string id;
    int rating = 0;
    std::vector<ChestSlot> slots;
    std::vector<ChestPityTimerDataModel> pity_timers;
    ChestMetaModel meta;

    static void Keys(auto& key, auto& model) {
        key("id", model.id);
        key("rating", model.rating);
        key("slots", model.slots);
        key("pity_timers", model.pity_timers);
        key("meta", model.meta);
    }
};

struct ChestsConfigModel : core::serialize::SavedRecord<ChestsConfigModel> {
    std::vector<ChestModel> chests;

    static void Keys(auto& key, auto& model) { key("chests", model.chests); }
};

struct ChestGuaranteedRewardModel : core::serialize::SavedRecord<ChestGuaranteedRewardModel> {
    std::string icon_id;
    int amount = 0;

    static void Keys(auto& key, auto& model) {
        key("icon_id", model.icon_id);
        key("amount", model.amount);
    }
};

// --- the config "reward_ratings_config" ---

// What one unit of a reward is worth; the id is without its tag.
struct RewardRatingModel : core::serialize::SavedRecord<RewardRatingModel> {
    std::string id;
    int rating = 0;

    static void Keys(auto& key, auto& model) {
        key("id", model.id);
        key("rating", model.rating);
    }
};

// Of several records for one id the last counts.
struct RewardRatingsConfigModel : core::serialize::SavedRecord<RewardRatingsConfigModel> {
    std::vector<RewardRatingModel> descriptions;

    // For an unknown id the rating is 0 and the order is the largest number.
    int GetRating(std::string_view id) const;
    int GetOrder(std::string_view id) const;

    static void Keys(auto& key, auto& model) { key("descriptions", model.descriptions); }
};

} // namespace economy::chests
