// How a reward is shown. Everything here goes by the bare id of a reward, not by its handler key: a config that writes
// "profile.coins" and a chest that draws "coins" with the tag "profile" need an entry each.
#pragma once

#include <optional>

#include "engine/texts/term.h"
#include "game/economy/api/rewards.h"
#include "game/shop/api/product_meta.h"
#include "library/core/serialize/saved_record.h"

namespace economy::rewards {

// --- the config "rewards_visual_config" ---

struct RewardVisualImageModel : core::serialize::SavedRecord<RewardVisualImageModel> {
    std::string id;

    static void Keys(auto& key, auto& model) { key("id", model.id); }
};
struct RewardVisualModel : core::serialize::SavedRecord<RewardVisualModel> {
    std::string reward_id;
    RewardVisualImageModel image;
    std::string back_id;

    static void Keys(auto& key, auto& model) {
        key("reward_id", model.reward_id);
        key("image", model.image);
        key("back_id", model.back_id);
    }
};
struct RewardVisualBackModel : core::serialize::SavedRecord<RewardVisualBackModel> {
    std::string id;
    RewardVisualImageModel image;
    engine::Color color1{1, 1, 1, 1};

    static void Keys(auto& key, auto& model) {
        key("id", model.id);
        key("image", model.image);
        key("color", model.color1, engine::Color());
    }
    // Data without an "id" leaves the record its own.
    bool DeSerialize(const core::serialize::IDataRepository& repository) {
        const std::string own_id = id;
        SavedRecord::DeSerialize(repository);
        id = repository.Get("id", own_id);
        return true;
    }
};

class RewardsVisualProvider : public core::serialize::SavedRecord<RewardsVisualProvider> {
public:
    const std::map<std::string, RewardVisualModel>& Rewards() const { return rewards_by_id_; }
    const std::map<std::string, RewardVisualBackModel>& Backs() const { return backs_by_id_; }

    static void Keys(auto& key, auto& model) {
        key("rewards", model.rewards_);
        key("backs", model.backs_);
    }
    // Throws `KeyError` for an id that comes twice.
    bool DeSerialize(const core::serialize::IDataRepository& repository);

private:
    std::vector<RewardVisualModel> rewards_;
    std::vector<RewardVisualBackModel> backs_;
    std::map<std::string, RewardVisualModel> rewards_by_id_;
    std::map<std::string, RewardVisualBackModel> backs_by_id_;
};

// --- the config "visualized_rewards_config" ---

struct VisualizedRewardsProvider : core::serialize::SavedRecord<VisualizedRewardsProvider> {
    std::vector<std::string> rewards;
    // A reward's group is what stands before its first dot.
    std::vector<std::string> reward_groups;

    bool IsVisualized(std::string_view reward) const;
    bool IsGroupVisualized(std::string_view reward) const;

    static void Keys(auto& key, auto& model) {
        key("rewards", model.rewards);
        key("reward_groups", model.reward_groups);
    }
};

// --- what the windows ask ---

// How an amount is written.
struct RewardStringFormatModel {
    std::string reward_type;
    std::string prefix;
    // Whether the amount is a time in minutes.
    bool is_time = false;

    static void Describe(auto& type) {
        type.Field("reward_type", &RewardStringFormatModel::reward_type);
        type.Field("prefix", &RewardStringFormatModel::prefix);
        type.Field("is_time", &RewardStringFormatModel::is_time);
    }
};

struct RewardDescriptionModel {
    std::string id;
    engine::texts::Term description_key;

    static void Describe(auto& type) {
        type.Field("id", &RewardDescriptionModel::id);
        type.Field("description_key", &RewardDescriptionModel::description_key);
    }
};

struct RewardVisualDataDataModel {
    // The key of the reward's picture and template: "profile.coins" for a reward without a tag, "coins.profile" for the
    // reward "coins" with the tag "profile".
    std::string visual_id;
    // Only chests have a name.
    std::string name_localization_key;
    int amount = 0;
    std::optional<RewardStringFormatModel> string_format_model;
    // What the chest's next pity timer promises, and in how many openings. Both are empty without a pity timer.
    std::string pity_timer_reward_localization_key, pity_time;
};
using IRewardVisualDataModel = RewardVisualDataDataModel;

class IRewardDependenciesManager {
public:
    virtual ~IRewardDependenciesManager() = default;

    virtual void Initialize(RewardsVisualProvider visuals, VisualizedRewardsProvider visualized) = 0;
    // Makes a new handler for every kind of reward, among them one for each chest and each avatar that is locked now.
    virtual std::vector<std::shared_ptr<IRewardController>> GetRewardControllers() = 0;

    // Whether reward windows show this reward at all.
    virtual bool VisualizeReward(std::string_view reward) const = 0;
    // Throws `KeyError` for a chest that no config knows.
    virtual RewardVisualDataDataModel GetRewardVisualDataModel(const RewardModel& reward) const = 0;
    // Shows the reward with the picture of the product as which it is sold.
    virtual RewardVisualDataDataModel GetRewardVisualDataModel(const RewardModel& reward,
                                                               const shop::StoreProductMetaModel& product) const = 0;
    // Null for a reward whose amount is not written, or that has no description.
    virtual const RewardStringFormatModel* GetRewardStringFormat(std::string_view reward) const = 0;
    virtual const RewardDescriptionModel* GetRewardDescription(const RewardModel& reward) const = 0;

    // Seconds between two rewards of a window, and before its first. Both throw `KeyError` for an unknown type of view.
    virtual float GetAnimationDelay(std::string_view reward_view_type) const = 0;
    virtual float GetStartAnimationDelay(std::string_view reward_view_type) const = 0;
};

} // namespace economy::rewards
