#pragma once

#include "game/screens/loading/controllers.h"

namespace composition {

// Among the packaged resources.
inline constexpr std::string_view first_scene_path = "FirstScene";

// The first code of the game that runs in a frame: it hands the services to the loading screen.
class ProjectContextInitializer final : public engine::scene::Component {
public:
    // Without them the scene is only looked at.
    engine::Container* services = nullptr;
    void Start() override {
        if (services) StartRoutine(Begin());
    }

    static void Describe(auto& type) {
        type.Field("start_delay", &ProjectContextInitializer::start_delay_);
        type.Field("game_launcher", &ProjectContextInitializer::game_launcher_);
    }

private:
    engine::Routine Begin();

    float start_delay_ = 0; // seconds
    engine::Ref<screens::loading::GameLauncher> game_launcher_;
};

} // namespace composition
