// Shown when today's puzzle has been played: counts down to the next one, and closes by itself when that is available.
#pragma once

#include "game/events/api/daily_sudoku.h"
#include "game/window_layer/controls/toggle_views.h"
#include "game/window_layer/labels/timer_views.h"
#include "game/window_layer/scenarios/window_scenario.h"

namespace screens::daily_puzzle {

using namespace window_layer;

struct DailySudokuWaitingWindowViewModel {
    // Null when no countdown is running.
    std::shared_ptr<labels::TimerViewModel> timer_view_model;
    // Shares its bool with the scenario, which flips it on a click, so the toggle can follow the
    // setting without a new view model.
    std::shared_ptr<controls::ToggleViewModel> notification_toggle_view_model;
};

// Ends when the player closes the window, or through GiveUp when the timer expires or the reset
// token changes.
class DailySudokuWaitingWindowScenario final : public BaseWindowScenario {
public:
    explicit DailySudokuWaitingWindowScenario(events::daily_sudoku::IDailySudokuFacade& daily_sudoku)
        : BaseWindowScenario(ScenarioType::DailySudokuWaiting), daily_sudoku_(daily_sudoku) {}

private:
    void InitActionsStorage() override;
    engine::Routine OnExecute() override;

    events::daily_sudoku::IDailySudokuFacade& daily_sudoku_;
    // Holds the real setting only after OnExecute has read it from daily_sudoku_, which happens
    // before the window opens. It is shared with the toggle's view model, so neither side has to
    // outlive the other.
    const std::shared_ptr<DynamicValueModel<bool>> is_notifications_enabled_ =
        std::make_shared<DynamicValueModel<bool>>();
};

class DailySudokuWaitingWindowView final : public BaseSpecificUiElementView<DailySudokuWaitingWindowViewModel> {
public:
    static void Describe(auto& type) {
        type.template Base<BoundView>();
        type.Field("timer_view", &DailySudokuWaitingWindowView::timer_view_);
        type.Field("notifications_toggle_view", &DailySudokuWaitingWindowView::notifications_toggle_view_);
    }

private:
    void Bind(BindingsProvider& bindings) override;

    Ref<labels::PlumtileTimerView> timer_view_;
    Ref<controls::ToggleView> notifications_toggle_view_;
};

} // namespace screens::daily_puzzle
