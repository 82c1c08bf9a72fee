#include "game/feature_windows/friends/connection.h"

namespace feature_windows::friends {

engine::Routine FacebookConnectionScenario::OnExecute() {
    gems_received_ = 0;
    subscriptions += rewards_.RewardsProceed.Subscribe([this](const auto& meta, const auto& granted) {
        if (meta.reason != economy::rewards::RewardModificationReason::FacebookLogin) return;
        for (const economy::rewards::RewardModel& reward : granted)
            if (reward.HandlerKey() == "profile.gems") gems_received_ += reward.amount;
    });
    AddModalScenario(engine::ToText(ScenarioType::FacebookConnectionProgress));
    co_return;
}

void FacebookConnectionScenario::Resume(const ResumeScenarioModel& model) {
    BaseScenario::Resume(model);
    if (model.IsFrom(ScenarioType::FacebookConnectionProgress)) {
        const auto* const progress = model.Result<FacebookConnectionProgressWindowScenarioResult>();
        AddModalScenario(engine::ToText(ScenarioType::FacebookConnectionResult),
                         FacebookConnectionResultScenarioModel{
                             .is_logged_in = progress && progress->is_logged_in,
                             .is_last_player_unfinished = progress && progress->is_last_player_unfinished,
                             .gems_received = gems_received_});
    } else if (model.IsFrom(ScenarioType::FacebookConnectionResult)) {
        CompleteScenario();
    }
}

void FacebookConnectionProgressWindowScenario::InitActionsStorage() {
    AddAction(WindowType::FacebookConnectionProgress, close_window, [this] {
        facebook_.StopWaiting();
        CompleteScenario(ClosedResult());
    });
}

// The routine ends with its run: after the window was closed it neither begins a login nor completes a later run.
engine::Routine FacebookConnectionProgressWindowScenario::OnExecute() {
    co_await AddWindow(WindowType::FacebookConnectionProgress);
    co_await engine::Until([this] { return facebook_.IsInitializedToken().Value(); });
    co_await facebook_.Login();
    CompleteScenario(FacebookConnectionProgressWindowScenarioResult{
        .is_logged_in = facebook_.LoginState().Value() == social::facebook::LoginStatus::Logged,
        .is_last_player_unfinished = facebook_.IsLastPlayerUnfinished()});
}

engine::Routine FacebookConnectionResultWindowScenario::OnExecute() {
    const auto& model = Model<FacebookConnectionResultScenarioModel>();
    co_await AddWindow(WindowType::FacebookConnectionResult,
                       FacebookConnectionResultWindowViewModel{
                           Fixed(model.is_logged_in), Fixed(model.is_last_player_unfinished), model.gems_received});
}

engine::Task<> FacebookConnectionResultWindowScenario::Finish() {
    // Nothing lets the first login's reward fly to its counter.
    deferred_rewards_.ClearAll();
    return BaseWindowScenario::Finish();
}

void FacebookConnectionResultWindowView::Bind(BindingsProvider& bindings) {
    auto& is_logged_in = *ViewModel().is_logged_in_token;
    bindings.BindInstance(logged_in_).ToState(is_logged_in);
    auto& is_last_player_unfinished = *ViewModel().is_last_player_unfinished;
    bindings.BindInstance(last_player_unfinished_).ToState(is_last_player_unfinished);
    bindings.BindInstance(login_failed_)
        .ToState([&] { return !is_logged_in.Value() && !is_last_player_unfinished.Value(); })
        .UpdateWhen(is_logged_in);
    bindings.BindInstance(reward_).ToState(ViewModel().gems_received > 0);
}

void FacebookConnectionResultWindowView::OnStartActive() {
    gems_received_->SetText("+" + engine::ToText(ViewModel().gems_received));
}

} // namespace feature_windows::friends
