// The data assets in resources/Configs/Rewards.
#pragma once

#include "game/economy/api/reward_visuals.h"

namespace economy::rewards {

struct RewardsStringFormatProvider final : engine::Asset {
    std::vector<RewardStringFormatModel> formats;

    // The first format for this reward; null for none.
    const RewardStringFormatModel* GetStringFormat(std::string_view reward) const;

    static void Describe(auto& type) { type.Field("formats", &RewardsStringFormatProvider::formats); }
};

struct RewardAnimationDelayModel {
    std::string reward_view_type;
    float animation_delay = 0, start_delay = 0;

    static void Describe(auto& type) {
        type.Field("reward_view_type", &RewardAnimationDelayModel::reward_view_type);
        type.Field("animation_delay", &RewardAnimationDelayModel::animation_delay);
        type.Field("start_delay", &RewardAnimationDelayModel::start_delay);
    }
};

struct RewardsAnimationDelayProvider final : engine::Asset {
    std::vector<RewardAnimationDelayModel> delays;

    // Throws `KeyError` for a type of view without delays.
    const RewardAnimationDelayModel& GetDelays(std::string_view reward_view_type) const;

    static void Describe(auto& type) { type.Field("delays", &RewardsAnimationDelayProvider::delays); }
};

struct RewardsDescriptionDataProvider final : engine::Asset {
    std::vector<RewardDescriptionModel> descriptions;

    // Null for a reward without a description.
    const RewardDescriptionModel* GetDescription(std::string_view reward) const;

    // Throws `KeyError` for an id that comes twice.
    void OnLoaded();
    static void Describe(auto& type) { type.Field("descriptions", &RewardsDescriptionDataProvider::descriptions); }
};

} // namespace economy::rewards
