#include "game/feature_windows/friends/connection.h"

namespace feature_windows::friends {

engine::Routine FacebookConnectionScenario::OnExecute() {
    AddModalScenario(engine::ToText(ScenarioType::FacebookConnectionProgress));
    co_return;
}

void FacebookConnectionScenario::Resume(const ResumeScenarioModel& model) {
    BaseScenario::Resume(model);
    if (model.IsFrom(ScenarioType::FacebookConnectionProgress)) {
        const auto* const progress = model.Result<FacebookConnectionProgressWindowScenarioResult>();
        AddModalScenario(engine::ToText(ScenarioType::FacebookConnectionResult),
                         FacebookConnectionResultScenarioModel{.is_logged_in = progress && progress->is_logged_in});
    } else if (model.IsFrom(ScenarioType::FacebookConnectionResult)) {
        CompleteScenario();
    }
}

// The routine ends with its run: after the window was closed it neither begins a login nor completes a later run.
engine::Routine FacebookConnectionProgressWindowScenario::OnExecute() {
    co_await AddWindow(WindowType::FacebookConnectionProgress);
    co_await engine::Until([this] { return facebook_.IsInitializedToken().Value(); });
    co_await facebook_.Login();
    CompleteScenario(FacebookConnectionProgressWindowScenarioResult{
        .is_logged_in = facebook_.LoginState().Value() == social::facebook::LoginStatus::Logged});
}

engine::Routine FacebookConnectionResultWindowScenario::OnExecute() {
    const bool is_logged_in = Model<FacebookConnectionResultScenarioModel>().is_logged_in;
    co_await AddWindow(WindowType::FacebookConnectionResult,
                       FacebookConnectionResultWindowViewModel{Fixed(is_logged_in)});
}

engine::Task<> FacebookConnectionResultWindowScenario::Finish() {
    // Nothing lets the first login's reward fly to its counter.
    deferred_rewards_.ClearAll();
    return BaseWindowScenario::Finish();
}

void FacebookConnectionResultWindowView::Bind(BindingsProvider& bindings) {
    auto& is_logged_in = *ViewModel().is_logged_in_token;
    bindings.BindInstance(logged_in_).ToState(is_logged_in);
    bindings.BindInstance(login_failed_).ToState([&] { return !is_logged_in.Value(); }).UpdateWhen(is_logged_in);
}

} // namespace feature_windows::friends
