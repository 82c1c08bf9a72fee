/*
 * Guards the request for a review and keeps the saved counters behind it. A request passes
 * Validate, is counted as shown, and goes to the strategy, whose Completed event returns through
 * Complete to the listeners here. Requests are refused until Initialize has supplied an active
 * config and Run has subscribed to the strategy.
 */
#include "game/app/app_review/app_review_facade.h"

#include "engine/base/numbers.h"
#include "game/game_foundation/logger/project_logger.h"

namespace app::app_review {

using core::serialize::IDataRepository;
using game_foundation::logger::ProjectLogger;

AppReviewFacade::AppReviewFacade(AppReviewStrategy& strategy,
                                 game_foundation::dynamic_properties::IDynamicPropertiesContainer& properties)
    : strategy_(strategy), evaluator_(properties, functions_) {
    // Reads max_level_ at the moment of evaluation, so conditions see the level as last saved or
    // restored.
    functions_.RegisterFunction("app_review_level", [this](auto) { return engine::Value(max_level_); });
}

void AppReviewFacade::RunReviewFlow(int level_index, int stars_count) {
    if (!Validate()) return;
    SavePopupPresentedData(level_index);
    // Stored before the strategy starts, because a strategy may raise Completed inside
    // RunReviewFlow, and that handler passes this number on.
    stars_count_ = stars_count;
    strategy_.RunReviewFlow();
}

void AppReviewFacade::CompleteReviewWithoutStore(int level_index, int stars_count) {
    if (!Validate()) return;
    SavePopupPresentedData(level_index);
    Complete(stars_count);
}

void AppReviewFacade::ShowLater(int level_index) {
    SavePopupPresentedData(level_index);
    ReviewPostponed.Raise();
}

std::string_view AppReviewFacade::Refusal() const {
    if (!IsRunning()) return "AppReviewFacade is stopped!";
    if (!IsActive()) return "Can not run review flow: feature is deactivated!";
    // The IsActive check above must stay first: it proves that config_ holds a value.
    if (!evaluator_.Evaluate<bool>(config_->common_condition))
        return "Can not run review flow: invalid common condition!";
    if (evaluator_.Evaluate<bool>(config_->condition_for_non_forcing)) return "";
    // With 3 in the config and 2 saved, forcing is open. Showing the popup saves 3, and 3 <= 3
    // refuses until the config says 4.
    if (config_->forcing_counter <= forcing_counter_) return "Can not run review flow: forcing is not available!";
    if (evaluator_.Evaluate<bool>(config_->condition_for_forcing)) return "";
    return "Can not run review flow: invalid forcing and non forcing conditions!";
}

bool AppReviewFacade::Validate() const {
    const std::string_view refusal = Refusal();
    if (!refusal.empty()) ProjectLogger::LogError(refusal);
    return refusal.empty();
}

void AppReviewFacade::SavePopupPresentedData(int level_index) {
    // ShowLater comes here without Validate, so there may be no config yet.
    if (config_) forcing_counter_ = config_->forcing_counter;
    max_level_ = std::max(max_level_, level_index);
    shown_count_ = engine::SaturatedSum(shown_count_, 1);
    if (IsRunning()) MementoChanged.Raise(*this);
}

void AppReviewFacade::Complete(int stars_count) {
    // The saved state changes only on the first completion, but listeners hear of each one.
    if (!std::exchange(is_completed_, true)) MementoChanged.Raise(*this);
    Completed.Raise(stars_count);
}

IDataRepository AppReviewFacade::GetMemento() {
    IDataRepository memento;
    memento.Put("app_review_completed", is_completed_);
    memento.Put("forcing_counter", forcing_counter_);
    memento.Put("level", max_level_);
    memento.Put("shown_count", shown_count_);
    return memento;
}

void AppReviewFacade::SetMemento(const IDataRepository& memento) {
    is_completed_ = memento.Get("app_review_completed", false);
    forcing_counter_ = memento.Get("forcing_counter", 0);
    max_level_ = memento.Get("level", 0);
    shown_count_ = memento.Get("shown_count", 0);
}

void AppReviewFacade::Run() {
    // A second set of subscriptions would report each outcome twice.
    if (IsRunning()) return;
    store_answers_ += strategy_.Completed.Subscribe([this] { Complete(stars_count_); });
    store_answers_ += strategy_.Failed.Subscribe([this](const std::string& error) {
        ProjectLogger::LogError("App review failed. Error: " + error);
        Failed.Raise(error);
    });
}

} // namespace app::app_review
