// The window before today's puzzle: which reward it brings, depending on the time in which it is solved.
#pragma once

#include "game/events/api/daily_sudoku.h"
#include "game/screens/api/daily_sudoku.h"
#include "game/sudoku/api/levels.h"
#include "game/window_layer/labels/text_views.h"
#include "game/window_layer/pictures/sprite_views.h"
#include "game/window_layer/scenarios/window_scenario.h"

namespace screens::daily_puzzle {

using namespace window_layer;

// One tier of the daily reward: a time in seconds and the reward that belongs to it, split into
// three child view models. The pointers are const, so the children can't be exchanged after
// construction, and DailySudokuRewardView has one view for each of them.
struct DailySudokuRewardViewModel final : IViewModelMarkup {
    DailySudokuRewardViewModel(int seconds, const economy::rewards::RewardModel& reward);

    const std::shared_ptr<labels::TextViewModel> time_view_model, reward_amount_view_model;
    const std::shared_ptr<pictures::ImageByIdWithFallbackViewModel> reward_icon_view_model;
};

// A copy of this struct refers to the same reward models, since only the shared pointers are
// copied.
struct DailySudokuStartLevelWindowViewModel {
    // From the best reward to the smallest. Empty when today's level could not be loaded.
    std::vector<std::shared_ptr<DailySudokuRewardViewModel>> rewards;
};

class DailySudokuStartLevelWindowScenario final : public BaseWindowScenario {
public:
    DailySudokuStartLevelWindowScenario(events::daily_sudoku::IDailySudokuFacade& daily_sudoku,
                                        sudoku::level_data::GameLevelsDataProvider& levels)
        : BaseWindowScenario(ScenarioType::DailySudokuStartLevel), daily_sudoku_(daily_sudoku), levels_(levels) {}

private:
    void InitActionsStorage() override;
    engine::Routine OnExecute() override;
    // MainMenuWindowScenario::Resume looks for this result type and starts the daily level only if
    // launch_level_needed is set, so the default of that field decides what a plain close means.
    ScenarioResult ClosedResult() const override { return DailySudokuStartLevelWindowScenarioResult{}; }
    // Returns null when there is no level for today, or it can't be loaded.
    engine::Task<std::shared_ptr<const sudoku::level_data::SudokuGameLevelDataModel>> LoadTodaysLevel();

    // Neither service is owned: both must outlive the scenario, including the waits in its
    // routines.
    events::daily_sudoku::IDailySudokuFacade& daily_sudoku_;
    sudoku::level_data::GameLevelsDataProvider& levels_;
};

class DailySudokuRewardView final : public BaseSpecificUiElementView<DailySudokuRewardViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("time_view", &DailySudokuRewardView::time_view_);
        type.Field("reward_amount_view", &DailySudokuRewardView::reward_amount_view_);
        type.Field("reward_icon_view", &DailySudokuRewardView::reward_icon_view_);
    }

private:
    void Bind(BindingsProvider& bindings) override;

    Ref<labels::UiTextView> time_view_, reward_amount_view_;
    Ref<pictures::ImageFromSpriteDictionaryView> reward_icon_view_;
};

class DailySudokuStartLevelWindowView final : public BaseSpecificUiElementView<DailySudokuStartLevelWindowViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("reward_views", &DailySudokuStartLevelWindowView::reward_views_);
    }

private:
    void Bind(BindingsProvider& bindings) override;

    // The number of these views and the number of rewards in the view model come from different
    // places, so they need not be equal, and the rewards may even be empty.
    std::vector<Ref<DailySudokuRewardView>> reward_views_;
};

} // namespace screens::daily_puzzle
