#include "library/ui_framework/navigation/scenario.h"

#include "library/ui_framework/navigation/navigation_manager.h"

namespace ui_framework::navigation {

void BaseScenario::Execute(NavigationManager& navigation, const ScenarioModel& model, const std::string& parent_token) {
    navigation_ = &navigation;
    SetState(ScenarioState::ReadyToActivation);
    parent_token_ = parent_token;
    OnExecute(model);
    if (state_ == ScenarioState::ReadyToActivation) Activate(model ? model->page_name : std::nullopt, parent_token);
}

void BaseScenario::Activate(std::optional<std::string> page_name, const std::string& last_scenario) {
    SetState(ScenarioState::Active);
    if (navigation_) navigation_->ScenarioActivated.Raise({token_, std::move(page_name), last_scenario});
}

engine::Task<> BaseScenario::Finish() {
    SetState(ScenarioState::Inactive);
    return {};
}

void BaseScenario::SetState(ScenarioState state) {
    if (std::exchange(state_, state) != state) ScenarioStateChanged.Raise();
}
void BaseScenario::SetReadyForModalScenarios(bool is_ready) {
    if (std::exchange(is_ready_for_modal_scenarios_, is_ready) != is_ready)
        IsReadyForModalScenariosStateChanged.Raise();
}

void BaseScenario::AddModalScenario(const std::string& token, ScenarioModel model) {
    if (navigation_) navigation_->AddScenario(token, std::move(model));
}
void BaseScenario::CompleteScenario(ScenarioResult result, const std::string& next_token, ScenarioModel next_model) {
    if (navigation_) navigation_->CompleteCurrentScenario(std::move(result), next_token, std::move(next_model));
}

} // namespace ui_framework::navigation
