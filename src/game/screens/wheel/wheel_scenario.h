// The wheel of prizes. Before the wheel moves, the spin is paid, its prize drawn and saved as pending, all in one
// frame. The prize is granted when the wheel has stopped; if the program is killed in between, at the next start.
#pragma once

#include "game/economy/api/deferred_rewards.h"
#include "game/economy/api/ungiven_rewards.h"
#include "game/screens/wheel/view_models.h"
#include "game/window_layer/scenarios/window_scenario.h"

namespace screens::wheel {

class DailySpinWindowScenario final : public BaseWindowScenario {
public:
    static constexpr const char* DailySpinRewardTransactionId = "daily_spin";

    DailySpinWindowScenario(events::daily_spin::IDailySpinFacade& daily_spin,
                            economy::ungiven_rewards::IProcessUngivenRewardsModuleFacade& ungiven_rewards,
                            economy::rewards::IRewardsManager& rewards,
                            economy::rewards::IRewardDeferredStorage& deferred_rewards,
                            reward_views::RewardPreviewServices& previews)
        : BaseWindowScenario(ScenarioType::DailySpin),
          daily_spin_(daily_spin),
          ungiven_rewards_(ungiven_rewards),
          rewards_(rewards),
          deferred_rewards_(deferred_rewards),
          previews_(previews) {}

    void Resume(const ResumeScenarioModel& model) override;
    engine::Task<> Finish() override;

private:
    void InitActionsStorage() override;
    engine::Routine OnExecute() override;

    // Throws `StateError` before the config of the wheel is loaded.
    events::daily_spin::ISpinController& Controller(SpinPriceType type) const;
    bool IsTurning() const { return view_model_->is_blocked_window_token.Value(); }
    void FollowFreeSpinTimer();
    void RequestSpin(SpinPriceType type);
    engine::Task<> InternalSpin(events::daily_spin::ISpinController& controller);
    // Saved as pending; lost when another profile takes the place of this one.
    void PromisePrize(const SpinRewardModel& prize);
    bool IsPromised(const SpinRewardModel& prize) const;
    void GrantPrize();
    void KeepPopupsAway(bool keeps_away);

    events::daily_spin::IDailySpinFacade& daily_spin_;
    economy::ungiven_rewards::IProcessUngivenRewardsModuleFacade& ungiven_rewards_;
    economy::rewards::IRewardsManager& rewards_;
    economy::rewards::IRewardDeferredStorage& deferred_rewards_;
    reward_views::RewardPreviewServices& previews_;

    std::shared_ptr<DailySpinWindowViewModel> view_model_;
    DynamicValueModel<std::string> free_timer_value_token_;
    engine::Subscription free_timer_;
    bool keeps_popups_away_ = false;
};

} // namespace screens::wheel
