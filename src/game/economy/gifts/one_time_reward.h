#pragma once

#include "game/economy/api/one_time_reward.h"
#include "game/economy/gifts/availability.h"
#include "game/game_foundation/saving/save_utils.h"

namespace economy::gifts {

class OneTimeRewardFacade final : public IOneTimeRewardFacade {
public:
    OneTimeRewardFacade(game_foundation::expressions::IExpressionsEvaluator& evaluator,
                        rewards::IRewardsManager& rewards)
        : availability_(evaluator), rewards_(rewards) {}

    void Initialize(OneTimeRewardConfigModel config) override;
    void ValidateFeature() override;
    ui_framework::values::IDynamicValueModelReadonly<bool>& IsFeatureAvailableToken() override {
        return availability_.Token();
    }

    const OneTimeRewardModel& Reward() const override { return reward_; }
    bool IsRewardReceived() const override { return is_received_; }
    void ReceiveReward() override;
    void Reset() override;

    std::string MementoName() const override { return game_foundation::saving::SaveUtils::OneTimeRewardSaveKey; }
    core::serialize::IDataRepository GetMemento() override;
    void SetMemento(const core::serialize::IDataRepository& memento) override;
    void Run() override { availability_.Run(); }
    void Stop() override { availability_.Stop(); }

private:
    Availability availability_;
    rewards::IRewardsManager& rewards_;
    OneTimeRewardModel reward_;
    bool is_received_ = false;
};

} // namespace economy::gifts
