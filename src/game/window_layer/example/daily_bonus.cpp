/*
 * Runs the window from opening to result through one shared view model. `OnExecute` makes the
 * model and opens the window with it; the collect button starts `Collect`, which sets
 * `is_collected`, and the view's binding shows the tick. After a short wait the scenario completes
 * with the model's coins.
 */
#include "game/window_layer/example/daily_bonus.h"

namespace window_layer::example {

void DailyBonusScenario::InitActionsStorage() {
    CompleteOnClose(WindowType::DailyBonusWindow);
    AddAction(WindowType::DailyBonusWindow, UiElementActionType::DailyBonusCollectButtonClicked,
              [this] { StartRoutine(Collect()); });
}

engine::Routine DailyBonusScenario::OnExecute() {
    // Kept in a member because `Collect` needs the same model later, when a click starts it.
    view_model_ = std::make_shared<DailyBonusViewModel>(Model<DailyBonusScenarioModel>().coins);
    co_await AddWindow(WindowType::DailyBonusWindow, view_model_);
}

engine::Routine DailyBonusScenario::Collect() {
    view_model_->is_collected.SetValue(true);
    // Leaves the tick on screen for 0.4 seconds before the scenario completes.
    co_await engine::Seconds(0.4f);
    CompleteScenario(DailyBonusScenarioResult{.coins_taken = view_model_->coins});
}

void DailyBonusView::Bind(BindingsProvider& bindings) {
    bindings.BindInstance(tick_).ToState(ViewModel().is_collected);
}

void DailyBonusView::OnStartActive() { offer_->SetValue("coins", engine::ToText(ViewModel().coins)); }

} // namespace window_layer::example
