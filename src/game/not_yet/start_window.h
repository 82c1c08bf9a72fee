// Stands in for the start window until it is built.
#pragma once

#include "engine/scene/world.h"
#include "game/screens/api/loading.h"

namespace not_yet {

// Opens no window, so it takes the loading screen away itself.
class StartGameScenario final : public ui_framework::navigation::BaseScenario {
public:
    explicit StartGameScenario(engine::scene::World& world) : BaseScenario("StartGame"), world_(world) {}

private:
    engine::Routine OnExecute() override {
        auto& start = Model<screens::StartGameWindowScenarioModel>();
        subscriptions += start.initialization_completed_token.ModelChanged.Subscribe([this] {
            if (auto* const screen = world_.FindRoot("FirstScene")->FindChild("StartUp")) screen->Destroy();
        });
        co_return;
    }

    engine::scene::World& world_;
};

} // namespace not_yet
