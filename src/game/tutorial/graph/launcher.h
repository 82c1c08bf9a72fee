// Starts scenes when their events come. All conditions are asked while the event is thrown; the scenes that fit then
// play one after another, by priority.
#pragma once

#include "game/tutorial/api/graph_scenarios.h"
#include "game/tutorial/graph/scenario_configs.h"

namespace tutorial::graph {

// What the launcher needs of the controller that plays the scenes of one type, one at a time.
class IGraphScenarioPlayer {
public:
    virtual ~IGraphScenarioPlayer() = default;

    virtual GraphScenarioType Type() const = 0;
    virtual IGraphScenarioController& Controller() = 0;
    // False when the player refuses the scene. The scene may be over when this returns.
    virtual bool PlayScenarioRequest(const std::shared_ptr<GraphConfig>& step) = 0;
};

class ScenarioControllerProvider {
public:
    // Throws `ArgumentError` when two players have the same type.
    explicit ScenarioControllerProvider(const std::vector<IGraphScenarioPlayer*>& players);
    // Throws `KeyError` when no player has that type.
    IGraphScenarioPlayer& GetScenarioController(GraphScenarioType type) const;

private:
    std::map<GraphScenarioType, IGraphScenarioPlayer*> players_;
};

class ScenarioLauncher final : public IScenarioLauncher {
    using Bus = game_foundation::custom_events::ICustomEventsManager;
    using HandlersFactory = game_foundation::custom_events::ICustomEventHandlersFactory;

public:
    ScenarioLauncher(Bus& bus, HandlersFactory& handlers,
                     game_foundation::expressions::IExpressionsEvaluator& evaluator,
                     ScenarioControllerProvider& controllers)
        : bus_(bus), handlers_(handlers), evaluator_(evaluator), controllers_(controllers) {}

    // Starts listening to the bus. Only the first call counts.
    void Run();
    // Repeats every event of the bus, for the blocks that wait for one. The launcher is among the first listeners of
    // the bus, so a window's listener that throws can't leave a lesson waiting for good.
    engine::Event<const game_foundation::custom_events::CustomEventData&> EventHeard;

    // The config is known by its address, and must outlive its place here.
    void AddScenarioConfig(const ScenarioConfig& config);
    void RemoveScenarioConfig(const ScenarioConfig& config);
    bool HasScenarios() const override { return !starts_.empty(); }
    void Clear() override { starts_.clear(); }

private:
    struct Start {
        const ScenarioConfig* config;
        const ScenarioExecuteDescription* description;
    };
    void HandleCustomEvent(const game_foundation::custom_events::CustomEventData& event,
                           game_foundation::custom_events::CustomEventHandlers& handlers);

    Bus& bus_;
    HandlersFactory& handlers_;
    game_foundation::expressions::IExpressionsEvaluator& evaluator_;
    ScenarioControllerProvider& controllers_;
    // By event, then by priority, then in the order in which they came.
    std::map<CustomEventTriggerType, std::multimap<int, Start>> starts_;
    engine::Subscription events_;
};

} // namespace tutorial::graph
