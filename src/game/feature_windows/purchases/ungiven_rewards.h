#pragma once

#include <deque>

#include "game/economy/api/ungiven_rewards.h"
#include "game/shop/api/store.h"
#include "game/window_layer/scenarios/window_scenario.h"

namespace feature_windows::purchases {

// Hands out what the player has paid for or won but never got, one window at a time: purchases, then chests, then other
// rewards. It has no window of its own.
class ProcessUngivenRewardsWindowScenario final : public window_layer::BaseWindowScenario {
public:
    ProcessUngivenRewardsWindowScenario(economy::ungiven_rewards::IProcessUngivenRewardsModuleFacade& ungiven,
                                        shop::IStoreFacade& store, economy::rewards::IRewardsManager& rewards)
        : BaseWindowScenario(window_layer::ScenarioType::ProcessUngivenRewards),
          ungiven_(ungiven),
          store_(store),
          rewards_(rewards) {}

    void Resume(const window_layer::ResumeScenarioModel& model) override;

private:
    engine::Routine OnExecute() override;
    void ProcessNext();
    // Each tells whether it has opened a window.
    bool ProcessUncompletedPurchases();
    bool ProcessUncompletedPurchase(const shop::UncompletedPurchaseData& purchase);
    bool ProcessUngivenChestRewards();
    bool ProcessUngivenRewards();

    economy::ungiven_rewards::IProcessUngivenRewardsModuleFacade& ungiven_;
    shop::IStoreFacade& store_;
    economy::rewards::IRewardsManager& rewards_;

    std::deque<shop::UncompletedPurchaseData> uncompleted_purchases_;
    // From when a chest is handed to its scenario until that has opened it.
    bool is_chest_unopened_ = false;
};

} // namespace feature_windows::purchases
