#pragma once

#include "game/economy/api/deferred_rewards.h"
#include "game/economy/api/laddered_offer.h"
#include "game/economy/gifts/availability.h"
#include "game/game_foundation/clock/clock.h"
#include "game/game_foundation/engine_events/engine_events.h"
#include "game/game_foundation/saving/save_utils.h"

namespace economy::gifts {

class LadderedOfferFacade final : public ILadderedOfferFacade {
public:
    LadderedOfferFacade(game_foundation::expressions::IExpressionsEvaluator& evaluator,
                        game_foundation::clock::ITimeProvider& clock,
                        game_foundation::engine_events::IEngineEventRaiser& ticks, rewards::IRewardsManager& rewards,
                        rewards::IRewardDeferredStorage& deferred)
        : availability_(evaluator), clock_(clock), ticks_(ticks), rewards_(rewards), deferred_(deferred) {}

    void Initialize(LadderedOfferConfigModel config) override;
    void ValidateFeature() override;
    ui_framework::values::IDynamicValueModelReadonly<bool>& IsFeatureAvailableToken() override {
        return availability_.Token();
    }

    const std::vector<LadderedOfferRewardItemModel>& AllRewards() const override { return steps_; }
    std::optional<int> GetAvailableRewardIndex() const override;
    void ReceiveAvailableReward() override;
    engine::DateTime ResetTime() const override;
    void Reset() override;

    std::string MementoName() const override { return game_foundation::saving::SaveUtils::LadderedOfferSaveKey; }
    core::serialize::IDataRepository GetMemento() override;
    void SetMemento(const core::serialize::IDataRepository& memento) override;
    void Run() override;
    void Stop() override;

private:
    bool HasClaimed() const { return last_claim_ != engine::DateTime(); }
    void WatchForNewDay();
    void SetProgress(int claimed, engine::DateTime last_claim);

    Availability availability_;
    game_foundation::clock::ITimeProvider& clock_;
    game_foundation::engine_events::IEngineEventRaiser& ticks_;
    rewards::IRewardsManager& rewards_;
    rewards::IRewardDeferredStorage& deferred_;
    std::vector<LadderedOfferRewardItemModel> steps_;
    int claimed_ = 0;
    // By the player's wall clock; `DateTime()` when nothing was claimed since the ladder last began again.
    engine::DateTime last_claim_;
    engine::Subscription tick_;
};

} // namespace economy::gifts
