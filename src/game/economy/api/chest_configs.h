// What is in the chests.
#pragma once

#include "game/economy/api/rewards.h"
#include "game/game_foundation/expressions/expressions.h"

namespace economy::chests {

// --- the config "chests_config" ---

// One thing that a slot may give. Its expressions may use {chest_rating}, {current_chest_rating} and {resource_rating}.
struct ChestResourceRewardDescriptionModel {
    std::string reward_tag, reward_id;
    game_foundation::expressions::ExpressionsModel weight, amount;

    void Serialize(core::serialize::IDataRepository& repository) const;
    bool DeSerialize(const core::serialize::IDataRepository& repository);
};

struct ChestSlot {
    std::vector<ChestResourceRewardDescriptionModel> rewards;
    // How many different ones are drawn.
    int quantity = 0;

    void Serialize(core::serialize::IDataRepository& repository) const;
    bool DeSerialize(const core::serialize::IDataRepository& repository);
};

struct PityTimerResetDataModel {
    std::string reward, reward_tag;

    std::string FullRewardId() const;

    void Serialize(core::serialize::IDataRepository& repository) const;
    bool DeSerialize(const core::serialize::IDataRepository& repository);
};

// After so many openings without luck, what its slots give is swapped in, unit for unit.
struct ChestPityTimerDataModel {
    std::string id;
    int pity_timer = 0;
    std::string reward_localization_key;
    // What counts as luck, and is never swapped out. Only equipment can.
    std::vector<PityTimerResetDataModel> reset_in_case_of_rewards;
    std::vector<ChestSlot> slots;

    void Serialize(core::serialize::IDataRepository& repository) const;
    bool DeSerialize(const core::serialize::IDataRepository& repository);
};

struct ChestRewardProbabilityDataModel {
    std::string id, chance;

    void Serialize(core::serialize::IDataRepository& repository) const;
    bool DeSerialize(const core::serialize::IDataRepository& repository);
};

// What the player is shown.
struct ChestMetaModel {
    std::string visual_id, name_localization_key;
    std::vector<rewards::RewardModel> preview_rewards;
    std::vector<ChestRewardProbabilityDataModel> probabilities;

    void Serialize(core::serialize::IDataRepository& repository) const;
    bool DeSerialize(const core::serialize::IDataRepository& repository);
};

struct ChestModel {
    std::string id;
    int rating = 0;
    std::vector<ChestSlot> slots;
    std::vector<ChestPityTimerDataModel> pity_timers;
    ChestMetaModel meta;

    void Serialize(core::serialize::IDataRepository& repository) const;
    bool DeSerialize(const core::serialize::IDataRepository& repository);
};

struct ChestsConfigModel {
    std::vector<ChestModel> chests;

    void Serialize(core::serialize::IDataRepository& repository) const;
    bool DeSerialize(const core::serialize::IDataRepository& repository);
};

struct ChestGuaranteedRewardModel {
    std::string icon_id;
    int amount = 0;

    void Serialize(core::serialize::IDataRepository& repository) const;
    bool DeSerialize(const core::serialize::IDataRepository& repository);
};

// --- the config "reward_ratings_config" ---

// What one unit of a reward is worth; the id is without its tag.
struct RewardRatingModel {
    std::string id;
    int rating = 0;

    void Serialize(core::serialize::IDataRepository& repository) const;
    bool DeSerialize(const core::serialize::IDataRepository& repository);
};

// Of several records for one id the last counts.
struct RewardRatingsConfigModel {
    std::vector<RewardRatingModel> descriptions;

    // 0, and the largest number, for an unknown id.
    int GetRating(std::string_view id) const;
    int GetOrder(std::string_view id) const;

    void Serialize(core::serialize::IDataRepository& repository) const;
    bool DeSerialize(const core::serialize::IDataRepository& repository);
};

} // namespace economy::chests
