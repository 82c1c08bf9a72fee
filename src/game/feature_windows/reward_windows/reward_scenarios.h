// The scenarios that show a list of rewards: over a backdrop until the player taps, or for a moment only.
#pragma once

#include "game/feature_windows/api/reward_windows.h"
#include "game/feature_windows/reward_windows/reward_window_views.h"
#include "game/feature_windows/wallet_panels.h"
#include "game/game_foundation/custom_events/custom_events.h"
#include "game/render/api/dynamic_effects.h"
#include "game/render/api/render_manager.h"
#include "game/window_layer/scenarios/window_scenario.h"

namespace feature_windows::reward_windows {

// What all these scenarios do with their rewards.
class RewardDelivery {
public:
    RewardDelivery(RewardServices& services, economy::rewards::IRewardsManager& rewards,
                   economy::rewards::IRewardDeferredStorage& deferred_rewards, WalletPanels& panels,
                   render::IDynamicEffectsManager& effects)
        : services(services),
          rewards(rewards),
          deferred_rewards(deferred_rewards),
          panels_(panels),
          effects_(effects) {}

    RewardServices& services;
    economy::rewards::IRewardsManager& rewards;
    economy::rewards::IRewardDeferredStorage& deferred_rewards;

    // Grants all rewards of the model, shown or not, if the model asks for that.
    void Grant(const RewardWindowScenarioModel& model);
    RewardWindowViewModel MakeViewModel(const RewardWindowScenarioModel& model, const std::vector<RewardModel>& shown,
                                        const HeldValue<bool>& on_pressed_close_button_token) const;
    // Coins and gems fly to their panels. When they have arrived, every counter shows the whole balance.
    engine::Task<> Collect(WindowType window, const RewardWindowViewModel& shown);

private:
    WalletPanels& panels_;
    render::IDynamicEffectsManager& effects_;
};

// Opens the window "SuccessfulPurchase" as a backdrop and, when there is anything to show, its own window over that.
class BaseRewardWindowScenario : public BaseWindowScenario {
public:
    void Resume(const ResumeScenarioModel& model) override;

protected:
    BaseRewardWindowScenario(ScenarioType type, WindowType window, RewardDelivery& delivery)
        : BaseWindowScenario(type), delivery(delivery), window_(window) {}

    Routine OnExecute() override { return Show(); }
    Routine Show();
    // Grants what is to be granted, and gives the list to show.
    virtual std::vector<RewardModel> GetRewardTokens() = 0;
    virtual RewardWindowViewModel GetWindowViewModel(const std::vector<RewardModel>& shown) const;

    RewardDelivery& delivery;

private:
    void InitActionsStorage() override;
    void OnWindowActionDone(ui_framework::windows::WindowController& window,
                            const CustomObjectTokenArgs& action) override;
    void CollectReward();

    const WindowType window_;
    RewardWindowViewModel view_model_;
    std::shared_ptr<DynamicValueModel<bool>> on_pressed_close_button_token_;
};

class RewardWindowScenario final : public BaseRewardWindowScenario {
public:
    explicit RewardWindowScenario(RewardDelivery& delivery)
        : BaseRewardWindowScenario(ScenarioType::Rewards, WindowType::Rewards, delivery) {}

private:
    std::vector<RewardModel> GetRewardTokens() override;
};

// Opens chests. The board or the map behind the window is not drawn meanwhile.
class ChestRewardWindowScenario final : public BaseRewardWindowScenario {
public:
    ChestRewardWindowScenario(RewardDelivery& delivery, render::IGameRenderManager& cameras,
                              game_foundation::custom_events::ICustomEventsManager& bus)
        : BaseRewardWindowScenario(ScenarioType::ChestReward, WindowType::ChestReward, delivery),
          cameras_(cameras),
          bus_(bus) {}

    engine::Task<> Finish() override;

private:
    Routine OnExecute() override;
    std::vector<RewardModel> GetRewardTokens() override;
    RewardWindowViewModel GetWindowViewModel(const std::vector<RewardModel>& shown) const override;

    render::IGameRenderManager& cameras_;
    game_foundation::custom_events::ICustomEventsManager& bus_;
};

// Closes by itself. A tap that comes after the rewards have appeared closes it at once.
class RewardWindowAutoFlowScenario final : public BaseWindowScenario {
public:
    explicit RewardWindowAutoFlowScenario(RewardDelivery& delivery)
        : BaseWindowScenario(ScenarioType::RewardsAutoFlow), delivery_(delivery) {}

    engine::Task<> Finish() override;

private:
    void InitActionsStorage() override;
    Routine OnExecute() override;
    void Resume(const ResumeScenarioModel& model) override;
    Routine CollectReward();

    RewardDelivery& delivery_;
    std::shared_ptr<RewardWindowViewModel> view_model_;
    std::shared_ptr<DynamicValueModel<bool>> on_pressed_close_button_token_;
    bool can_skip_ = false;
};

} // namespace feature_windows::reward_windows
