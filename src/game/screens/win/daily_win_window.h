// The window after the daily puzzle was won. It shows the reward, which the player has already got, and doubles it for
// an advertisement.
#pragma once

#include "game/economy/api/deferred_rewards.h"
#include "game/events/api/daily_sudoku.h"
#include "game/screens/api/level_end.h"
#include "game/screens/win/arriving_stars.h"
#include "game/window_layer/controls/toggle_views.h"
#include "game/window_layer/labels/text_views.h"
#include "game/window_layer/pictures/sprite_views.h"
#include "game/window_layer/scenarios/window_scenario.h"

namespace screens::win {

using namespace window_layer;

// The level must be finished: OnExecute reads the stars from its result with `value()`.
struct DailySudokuWinLevelScenarioModel {
    std::shared_ptr<sudoku::level::ISudokuGameLevelController> sudoku_game_level_controller;
};

// Made by the scenario for the view. Its models are partly shared with the scenario, which goes on
// changing them while the window is open.
struct DailySudokuWinLevelWindowViewModel {
    int stars_count = 0;
    std::shared_ptr<pictures::ImageByIdWithFallbackViewModel> reward_icon_view_model;
    // The same object as the scenario's `reward_amount_`; updating its text there changes the
    // number on the screen.
    std::shared_ptr<labels::TextViewModel> reward_amount_view_model;
    // Refers to the scenario's `can_double_reward_` and does not own it, so the scenario has to
    // outlive this model and its copies. The reference also means that the struct can be copied
    // but not assigned.
    IDynamicValueModelReadonly<bool>& is_double_rewards_enabled_token;
    std::shared_ptr<controls::ToggleViewModel> notification_toggle_view_model;
};

// Keeps the reward from OnExecute until the advertisement is over, because the doubling happens
// later, in Resume.
class DailySudokuWinLevelWindowScenario final : public BaseWindowScenario {
public:
    DailySudokuWinLevelWindowScenario(events::daily_sudoku::IDailySudokuFacade& daily_sudoku,
                                      economy::rewards::IRewardsManager& rewards,
                                      economy::rewards::IRewardDeferredStorage& deferred_rewards)
        : BaseWindowScenario(ScenarioType::DailySudokuWinLevel),
          daily_sudoku_(daily_sudoku),
          rewards_(rewards),
          deferred_rewards_(deferred_rewards) {}

    // Runs when a modal scenario started from here has ended, and is the only place where the
    // reward is doubled.
    void Resume(const ResumeScenarioModel& model) override;
    engine::Task<> Finish() override;

private:
    void InitActionsStorage() override;
    engine::Routine OnExecute() override;
    ScenarioResult ClosedResult() const override { return WinLevelResultModel{}; }
    // Only starts the advertisement. Nothing is given here, as the player may not see it through.
    void OfferDoubleReward();

    events::daily_sudoku::IDailySudokuFacade& daily_sudoku_;
    economy::rewards::IRewardsManager& rewards_;
    economy::rewards::IRewardDeferredStorage& deferred_rewards_;

    // The single reward, not the doubled one; it stays unchanged after the doubling.
    economy::rewards::RewardModel reward_;
    std::shared_ptr<labels::TextViewModel> reward_amount_;
    // True from OnExecute until the doubling. It guards both the start of the advertisement and
    // the giving of the reward, and switches the two button objects in the view.
    DynamicValueModel<bool> can_double_reward_;
};

class DailySudokuWinLevelWindowView final : public BaseSpecificUiElementView<DailySudokuWinLevelWindowViewModel> {
    using Self = DailySudokuWinLevelWindowView;

public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("stars", &Self::stars_);
        type.Field("reward_icon_view", &Self::reward_icon_view_);
        type.Field("reward_amount_view", &Self::reward_amount_view_);
        type.Field("double_rewards_active_scene_object", &Self::double_rewards_active_scene_object_);
        type.Field("double_rewards_inactive_scene_object", &Self::double_rewards_inactive_scene_object_);
        type.Field("notifications_toggle_view", &Self::notifications_toggle_view_);
    }

private:
    // The stars are not bound here: they are a timed sequence, started and stopped with the window
    // by the two methods below.
    void Bind(BindingsProvider& bindings) override;
    void OnStartActive() override { stars_->Show(ViewModel().stars_count); }
    // Ends a sequence that is still running; otherwise it would go on lighting stars after the
    // window has stopped.
    void OnStopActive() override { stars_->Hide(); }

    Ref<ArrivingStars> stars_;
    Ref<pictures::ImageFromSpriteDictionaryView> reward_icon_view_;
    Ref<labels::UiTextView> reward_amount_view_;
    // Driven by one token in opposite senses, so exactly one of the two is meant to show: the
    // first while doubling is possible, the second afterwards.
    Ref<SceneObject> double_rewards_active_scene_object_, double_rewards_inactive_scene_object_;
    Ref<controls::SimpleToggleView> notifications_toggle_view_;
};

} // namespace screens::win
