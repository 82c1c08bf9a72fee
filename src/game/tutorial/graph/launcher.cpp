/*
 * Turns events of the bus into scenes. `Run` teaches the handler factory to make a `PlayScenario`
 * handler and subscribes to the bus, while configs fill `starts_`, the table that each event is
 * looked up in. A start that fits appends a handler to the event's list. When executed, that
 * handler asks the player of its type for the scene and raises `Done` once it is over.
 */
#include "game/tutorial/graph/launcher.h"

namespace tutorial::graph {
namespace {

using namespace game_foundation::custom_events;

// Raises `Done` when its step has ended, was stopped or was refused.
class ScenarioPlayerEventHandler final : public ICustomEventHandler {
public:
    ScenarioPlayerEventHandler(IGraphScenarioPlayer& player, std::shared_ptr<GraphConfig> step)
        : player_(player), step_(std::move(step)) {}

    // The end is told by `Done` alone.
    bool IsDone() const override { return false; }
    void Execute() override {
        // Makes a listener with a fixed result. The player reports every scene it plays, so other
        // ids are passed over.
        const auto report = [this](bool is_success) {
            return [this, is_success](const std::string& id) {
                if (step_ && id == step_->id) OnDone(is_success);
            };
        };
        // Subscribed before the request, because the scene may already be over when the request
        // returns.
        ends_ += player_.Controller().ScenarioCompleted.Subscribe(report(true));
        ends_ += player_.Controller().ScenarioStopped.Subscribe(report(false));
        if (!player_.PlayScenarioRequest(step_)) OnDone(false);
    }

private:
    void OnDone(bool is_success) {
        // Dropped before `Done` is raised, so that a later scene with the same id can't end this
        // handler again.
        ends_ = {};
        Done.Raise(is_success);
    }

    IGraphScenarioPlayer& player_;
    const std::shared_ptr<GraphConfig> step_;
    engine::Subscriptions ends_;
};

} // namespace

ScenarioControllerProvider::ScenarioControllerProvider(const std::vector<IGraphScenarioPlayer*>& players) {
    for (IGraphScenarioPlayer* const player : players)
        if (!players_.emplace(player->Type(), player).second)
            throw engine::ArgumentError("Two controllers play scenarios of the type " + engine::ToText(player->Type()));
}

IGraphScenarioPlayer& ScenarioControllerProvider::GetScenarioController(GraphScenarioType type) const {
    const auto player = players_.find(type);
    if (player == players_.end()) throw engine::KeyError("Invalid scenario type: " + engine::ToText(type));
    return *player->second;
}

void ScenarioLauncher::Run() {
    // A second subscription would add each fitting scene twice for one event.
    if (events_) return;
    // The list holds the step at 0 and the type at 1, the order in which `HandleCustomEvent`
    // passes them.
    handlers_.Register(CustomEventTriggerType::PlayScenario, [this](const engine::List& step_and_type) {
        const auto type = engine::FromValue<GraphScenarioType>(step_and_type.at(1));
        return std::make_shared<ScenarioPlayerEventHandler>(controllers_.GetScenarioController(type),
                                                            step_and_type.at(0).Object<GraphConfig>());
    });
    // Scenes are chosen before `EventHeard` goes out, so what its listeners do can't change which
    // conditions held.
    events_ = bus_.CustomEvent.Subscribe([this](const CustomEventData& event, CustomEventHandlers& handlers) {
        HandleCustomEvent(event, handlers);
        EventHeard.Raise(event);
    });
}

// Stores pointers into the groups, so these vectors must not change while the config is here.
// `is_enabled` is not looked at. Starts added with priorities 5, 1, 5 are tried as 1, the first 5,
// the second 5.
void ScenarioLauncher::AddScenarioConfig(const ScenarioConfig& config) {
    for (const ScenarioExecuteGroup& group : config.groups)
        for (const ScenarioExecuteDescription& description : group.execute_descriptions)
            starts_[description.custom_event_type].emplace(description.priority, Start{&config, &description});
}

void ScenarioLauncher::RemoveScenarioConfig(const ScenarioConfig& config) {
    for (auto& [event, starts] : starts_)
        std::erase_if(starts, [&](const auto& start) { return start.second.config == &config; });
    // Events left with no starts must go too, since `HasScenarios` only asks whether the table is
    // empty.
    std::erase_if(starts_, [](const auto& of_event) { return of_event.second.empty(); });
}

void ScenarioLauncher::HandleCustomEvent(const CustomEventData& event, CustomEventHandlers& handlers) {
    const auto starts = starts_.find(event.event_type);
    if (starts == starts_.end()) return;
    // The loop does not end at the first fit: one event can queue several scenes.
    for (const auto& [priority, start] : starts->second) {
        const ScenarioExecuteDescription& description = *start.description;
        if (!HasArguments(event.params, description.custom_event_args)) continue;
        if (!description.condition.IsEmpty() && !evaluator_.Evaluate<bool>(description.condition)) continue;
        handlers.push_back(handlers_.Create(CustomEventTriggerType::PlayScenario,
                                            {description.scenario_step, engine::ToValue(start.config->type)}));
    }
}

} // namespace tutorial::graph
