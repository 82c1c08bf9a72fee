// Stands in for the player's boosters and rewards until they are built.
#pragma once

#include "game/app/api/logger.h"
#include "game/economy/api/boosters.h"

namespace not_yet {

class Boosters final : public economy::boosters::IBoosterStorageFacade,
                       public economy::boosters::IBoostersUnlockModuleFacade {
public:
    int GetAmount(economy::boosters::BoosterType) const override { return 0; }
    void Add(economy::boosters::BoosterType, int, const economy::boosters::BoostersModificationContextModel&) override {
        app::logger::ProjectLogger::LogWarning("Boosters are not available yet: none was added.");
    }
    void Use(economy::boosters::BoosterType, const economy::boosters::BoostersModificationContextModel&) override {}
    bool IsBoosterUnlocked(economy::boosters::BoosterType) const override { return false; }
    void UnlockBooster(economy::boosters::BoosterType) override {}
};

class Rewards final : public economy::rewards::IRewardsManager {
public:
    std::vector<economy::rewards::RewardModel> ProcessReward(const economy::rewards::RewardModel& reward,
                                                             const economy::rewards::ProcessRewardMetaModel&) override {
        app::logger::ProjectLogger::LogWarning("Rewards are not available yet: " + reward.HandlerKey() +
                                               " was not granted.");
        return {};
    }
};

} // namespace not_yet
