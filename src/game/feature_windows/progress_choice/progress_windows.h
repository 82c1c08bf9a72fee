// The player chooses between his level here and the one he had in the game's previous edition, and is thanked for it.
#pragma once

#include "game/ads/api/support_center.h"
#include "game/app/api/choose_progress.h"
#include "game/economy/api/deferred_rewards.h"
#include "game/feature_windows/vocabulary.h"
#include "game/sudoku/api/campaign.h"
#include "game/window_layer/labels/parameter_views.h"
#include "game/window_layer/scenarios/window_scenario.h"

namespace feature_windows::progress_choice {

using app::choose_progress::IChooseProgressModuleFacade;
using sudoku::campaign::ICampaignGameModeFacade;

// The window stays until the player has chosen.
class ChooseProgressWindowScenario final : public BaseWindowScenario {
public:
    // The three facades are kept by reference and must outlive the scenario.
    ChooseProgressWindowScenario(IChooseProgressModuleFacade& choice, ICampaignGameModeFacade& campaign,
                                 ads::support_center::ISupportCenterManager& support)
        : BaseWindowScenario(ScenarioType::ChooseProgress), choice_(choice), campaign_(campaign), support_(support) {}

private:
    // Registers no `CompleteOnClose`, unlike the reward scenario below: of the three actions only
    // the two that select a progress end the scenario.
    void InitActionsStorage() override;
    // Reads both level numbers once, as the window opens. The view gets plain copies, so a later
    // change in the campaign doesn't show.
    Routine OnExecute() override;

    IChooseProgressModuleFacade& choice_;
    ICampaignGameModeFacade& campaign_;
    // Needed only for the support button, which opens a conversation and leaves the window as it
    // is.
    ads::support_center::ISupportCenterManager& support_;
};

// Levels count from 1.
struct ChooseProgressWindowViewModel {
    // The first is the highest level reached here, the second the one from the previous edition,
    // capped at the number of levels there are now.
    int current_level_number = 0, max_ms_no_level_number = 0;
};

// Binds only the two numbers. The clicks go to the scenario, which has an action registered for
// each button.
class ChooseProgressWindowView final : public BaseSpecificUiElementView<ChooseProgressWindowViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("current_level_number_view", &ChooseProgressWindowView::current_level_number_view_);
        type.Field("max_ms_no_level_number_view", &ChooseProgressWindowView::max_ms_no_level_number_view_);
    }

private:
    void Bind(BindingsProvider& bindings) override;

    Ref<labels::CommonLocalizationParamsView> current_level_number_view_, max_ms_no_level_number_view_;
};

// Grants the reward as it opens.
class ChooseProgressRewardWindowScenario final : public BaseWindowScenario {
public:
    // Here too the services are only borrowed, so all four must outlive the scenario.
    ChooseProgressRewardWindowScenario(IChooseProgressModuleFacade& choice, ICampaignGameModeFacade& campaign,
                                       economy::rewards::IRewardDeferredStorage& deferred_rewards,
                                       RewardServices& services)
        : BaseWindowScenario(ScenarioType::ChooseProgressReward),
          choice_(choice),
          campaign_(campaign),
          deferred_rewards_(deferred_rewards),
          services_(services) {}

    // Empties the deferred rewards first and then leaves the rest to the base class, whose task it
    // returns.
    engine::Task<> Finish() override;

private:
    // Closing is the one action registered here, as there is nothing left to decide.
    void InitActionsStorage() override { CompleteOnClose(WindowType::ChooseProgressReward); }
    // Claims the reward and then shows it; the window only reports what has already been granted.
    Routine OnExecute() override;

    IChooseProgressModuleFacade& choice_;
    ICampaignGameModeFacade& campaign_;
    // Touched only in `Finish`, which clears it entirely. Rewards that others have put there go as
    // well.
    economy::rewards::IRewardDeferredStorage& deferred_rewards_;
    RewardServices& services_;
};

// A snapshot taken after the claim, with the reward's visual data held by value.
struct ChooseProgressRewardWindowViewModel {
    economy::rewards::IRewardVisualDataModel reward;
    // Counts from 1: the highest level index in the campaign plus one.
    int current_level_number = 0;
};

// Shows the reward as a picture and an amount, next to the level the player has reached. All three
// are bound once from the snapshot.
class ChooseProgressRewardWindowView final : public BaseSpecificUiElementView<ChooseProgressRewardWindowViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("icon", &ChooseProgressRewardWindowView::icon_);
        type.Field("reward_amount", &ChooseProgressRewardWindowView::reward_amount_);
        type.Field("current_level", &ChooseProgressRewardWindowView::current_level_);
    }

private:
    void Bind(BindingsProvider& bindings) override;

    Ref<PictureView> icon_;
    Ref<labels::CommonLocalizationParamsView> reward_amount_, current_level_;
};

} // namespace feature_windows::progress_choice
