/*
 * Runs the question for stars and decides what follows it. A chosen star is written into a view
 * model shared with the window, and the two buttons read it back: one starts the store's review
 * flow, the other completes the review without the store and goes on to the feedback window. The
 * flow answers through events, so OnExecute subscribes to them before it opens the window.
 */
#include "game/screens/review/review_scenarios.h"

#include "game/screens/api/app_review.h"
#include "game/window_layer/api/action_type.h"

namespace screens::review {

void AppReviewWindowScenario::InitActionsStorage() {
    using enum UiElementActionType;
    constexpr auto window = WindowType::AppReview;
    AddAction(window, close_window, [this] { Close(); });
    AddAction(window, AppReviewRateButtonClicked, [this] { Rate(); });
    AddAction(window, AppReviewSendFeedbackButtonClicked, [this] { SendFeedback(); });
    AddAction(window, AppReviewStarButtonClicked,
              [this](const ICustomObject& index) { view_model_->selected_star_index.SetValue(index.GetValue<int>()); });
}

engine::Routine AppReviewWindowScenario::OnExecute() {
    self_acting_scenario_ = Model<AppReviewWindowScenarioModel>().self_acting_scenario;
    // Created before the subscriptions and the window, since the event handlers, the actions and
    // the window all work on this one object.
    view_model_ = std::make_shared<AppReviewWindowViewModel>();
    subscriptions += review_.Completed.Subscribe([this](int) { Thank(AppReviewWindowStateType::Completed); });
    // A failed flow leads to the same window as a completed one; only the state left behind
    // differs.
    subscriptions += review_.Failed.Subscribe([this](const auto&) { Thank(AppReviewWindowStateType::WaitUserInput); });
    co_await AddWindow(WindowType::AppReview, view_model_);
}

void AppReviewWindowScenario::Rate() {
    // Set before the check, so the state is no longer WaitUserInput even if no flow can run, and a
    // Close after it does not call ShowLater.
    view_model_->current_window_state.SetValue(AppReviewWindowStateType::WaitAppReviewFlow);
    if (!review_.CanRunReviewFlow()) return GoTo(ScenarioType::AppReviewPositive);
    // Indexes start at 0 and stars at 1: the highest index, 4, is passed on as 5 stars.
    review_.RunReviewFlow(campaign_.MaxLevelIndex(), view_model_->selected_star_index.Value() + 1);
}

void AppReviewWindowScenario::Thank(AppReviewWindowStateType state) {
    GoTo(ScenarioType::AppReviewPositive);
    view_model_->current_window_state.SetValue(state);
}

void AppReviewWindowScenario::SendFeedback() {
    // The window thanks when a review is completed, but not for one that stays out of the store.
    subscriptions.EndAll();
    const int star = view_model_->selected_star_index.Value();
    // A quick player may have sent his stars to the store already.
    if (review_.CanRunReviewFlow()) review_.CompleteReviewWithoutStore(campaign_.MaxLevelIndex(), star + 1);
    // The next window gets the index and not the number of stars: the third star goes to the
    // review as 3 and to the window as 2.
    GoTo(ScenarioType::AppReviewNegative, AppReviewNegativeWindowScenarioModel{star});
}

void AppReviewWindowScenario::Close() {
    // Puts the question off only while the window still waits for a choice; closing it during the
    // review flow does not.
    if (view_model_->current_window_state.Value() == AppReviewWindowStateType::WaitUserInput)
        review_.ShowLater(campaign_.MaxLevelIndex());
    CompleteScenario();
}

void AppReviewWindowScenario::GoTo(ScenarioType next, ScenarioModel model) {
    // Without the flag the next scenario is handed over on completion. With it, the next one is
    // queued with the popups first, and this scenario then completes without a successor.
    if (!self_acting_scenario_) return CompleteScenario(next, std::move(model));
    popups_.AddScenario({next, std::move(model)});
    CompleteScenario();
}

void AppReviewNegativeWindowScenario::InitActionsStorage() {
    CompleteOnClose(WindowType::AppReviewNegative);
    // Opening the conversation does not complete the scenario; closing the window does.
    AddAction(WindowType::AppReviewNegative, UiElementActionType::AppReviewNegativeSupportClicked,
              [this] { support_.ShowConversation(); });
}

engine::Routine AppReviewNegativeWindowScenario::OnExecute() {
    const int star = Model<AppReviewNegativeWindowScenarioModel>().selected_star_index;
    co_await AddWindow(WindowType::AppReviewNegative, AppReviewNegativeWindowViewModel{star});
}

} // namespace screens::review
