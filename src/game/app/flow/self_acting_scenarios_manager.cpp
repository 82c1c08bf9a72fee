/*
 * Shows waiting popups one at a time over the context opened last. TryShow shows at most one per
 * call; the rest wait until a scenario is added, the contexts change or the top context reports a
 * change.
 */
#include "game/app/flow/self_acting_scenarios_manager.h"

#include "game/window_layer/api/scenario_type.h"
#include "library/ui_framework/navigation/navigation_manager.h"

namespace app::self_acting_scenarios {

using namespace ui_framework::navigation;

void SelfActingScenariosManager::AddOpenContext(Context& context) {
    // A context that is already open keeps its place and does not move to the top.
    if (!HasOpenContext(context)) contexts_.push_back(&context);
    FollowTopContext();
}

void SelfActingScenariosManager::RemoveOpenContext(Context& context) {
    std::erase(contexts_, &context);
    FollowTopContext();
}

void SelfActingScenariosManager::AddScenario(SelfActingScenarioModel model) {
    ordinary_.push_back(std::move(model));
    TryShow();
}

bool SelfActingScenariosManager::HasScenario(window_layer::ScenarioType type) const {
    return std::ranges::count(ordinary_, type, &SelfActingScenarioModel::type) > 0;
}

void SelfActingScenariosManager::FollowTopContext() {
    // Drops the subscriptions to the former top first, so that a covered or removed context no
    // longer triggers popups.
    top_changes_ = {};
    if (contexts_.empty()) return;
    Context& top = *contexts_.back();
    top_changes_ += top.ScenarioStateChanged.Subscribe(this, &SelfActingScenariosManager::TryShow);
    top_changes_ += top.IsReadyForModalScenariosStateChanged.Subscribe(this, &SelfActingScenariosManager::TryShow);
    TryShow();
}

void SelfActingScenariosManager::TryShow() {
    if (contexts_.empty()) return;
    Context& top = *contexts_.back();
    if (top.State() != ScenarioState::Active || !top.IsReadyForModalScenarios()) return;
    if (NavigationManager::Current().CurrentScenario() != &top) return;
    if (!HasAnyScenarios()) return AllScenariosCompleted.Raise();

    auto& queue = urgent_.empty() ? ordinary_ : urgent_;
    // Taken off the queue before the calls below, since these may lead back into TryShow, which
    // would otherwise show the same popup again.
    const SelfActingScenarioModel popup = std::move(queue.front());
    queue.pop_front();
    top.AddModalScenario(engine::ToText(popup.type), popup.parameters);
    if (popup.on_scenario_execution_started) popup.on_scenario_execution_started();
}

} // namespace app::self_acting_scenarios
