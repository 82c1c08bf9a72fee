// The windows of two rewards that come once: the end of advertisements, and the present for every player.
#pragma once

#include "game/economy/api/deferred_rewards.h"
#include "game/economy/api/one_time_reward.h"
#include "game/feature_windows/vocabulary.h"
#include "game/window_layer/labels/parameter_views.h"
#include "game/window_layer/scenarios/window_scenario.h"

namespace feature_windows::reward_windows {

// Thanks for the purchase that ends advertisements. It grants nothing: that was done with the purchase.
class NoAdsRewardWindowScenario final : public BaseWindowScenario {
public:
    explicit NoAdsRewardWindowScenario(economy::rewards::IRewardDeferredStorage& deferred_rewards)
        : BaseWindowScenario(ScenarioType::NoAdsReward), deferred_rewards_(deferred_rewards) {}

private:
    // OnExecute only opens the window; the end of the scenario hangs on the window's closing,
    // which is set up here.
    void InitActionsStorage() override { CompleteOnClose(WindowType::NoAdsReward); }
    Routine OnExecute() override;

    // Held by reference, so the storage has to outlive the scenario.
    economy::rewards::IRewardDeferredStorage& deferred_rewards_;
};

// One amount model serves all amount views of the window, which is why it is shared.
struct OneTimeRewardWindowViewModel {
    std::string visual_id;
    std::shared_ptr<labels::CommonLocalizationParamsViewModel> amount;
};

// Takes the present before its window opens, so closing the window grants nothing more. If the
// present turns out to have been received already, the scenario completes without a window.
class OneTimeRewardWindowScenario final : public BaseWindowScenario {
public:
    OneTimeRewardWindowScenario(economy::gifts::IOneTimeRewardFacade& present,
                                economy::rewards::IRewardDeferredStorage& deferred_rewards, RewardServices& services)
        : BaseWindowScenario(ScenarioType::OneTimeReward),
          present_(present),
          deferred_rewards_(deferred_rewards),
          services_(services) {}

    // No coroutine: the deferred rewards are cleared at the call itself, before the task of the
    // base is handed back to be awaited.
    engine::Task<> Finish() override;

private:
    void InitActionsStorage() override { CompleteOnClose(WindowType::OneTimeReward); }
    Routine OnExecute() override;

    economy::gifts::IOneTimeRewardFacade& present_;
    economy::rewards::IRewardDeferredStorage& deferred_rewards_;
    // Needed only to look up the picture that belongs to the reward.
    RewardServices& services_;
};

class OneTimeRewardWindowView final : public BaseSpecificUiElementView<OneTimeRewardWindowViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("icon", &OneTimeRewardWindowView::icon_);
        type.Field("amount_localization_params_views", &OneTimeRewardWindowView::amount_views_);
    }

private:
    void Bind(BindingsProvider& bindings) override;

    Ref<PictureView> icon_;
    // Each of these gets the same amount; with an empty list the window shows just the icon.
    std::vector<Ref<labels::CommonLocalizationParamsView>> amount_views_;
};

} // namespace feature_windows::reward_windows
