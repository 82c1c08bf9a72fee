#pragma once

#include "game/economy/api/reward_handlers.h"

namespace economy::rewards {

// Knows no kind of reward itself: it hands each reward to its handler, and then grants what the handler found inside.
class RewardsManager : public IRewardsManager {
public:
    // How deep rewards may lie inside rewards, counting the outermost. Those that lie deeper are dropped.
    static constexpr int MaxDepth = 5;

    using IRewardsManager::ProcessReward;
    std::vector<RewardModel> ProcessReward(const RewardsModel& rewards, const ProcessRewardMetaModel& meta) override;

    void Register(std::shared_ptr<IRewardController> handler) override;
    void Unregister(const IRewardController& handler) override;
    void UnregisterAll() override { handlers_.clear(); }
    std::vector<std::string> AvailableRewardTypes() const override;
    bool HasReward(std::string_view handler_key) const override { return Find(handler_key) != nullptr; }

    const RewardMetaProvider* GetDescription(std::string_view handler_key) const override;
    std::vector<RewardModel> GetPossibleRewards(std::string_view handler_key) const override;

private:
    struct Grants {
        std::vector<RewardModel> rewards;
        std::exception_ptr failure;
    };
    void Grant(const RewardModel& reward, int depth, const ProcessRewardMetaModel& meta, Grants& granted);
    std::shared_ptr<IRewardController> Find(std::string_view handler_key) const;
    std::shared_ptr<IRewardController> FindOrComplain(std::string_view handler_key) const;

    std::vector<std::shared_ptr<IRewardController>> handlers_;
};

} // namespace economy::rewards
