#pragma once

#include "game/screens/loading/controllers.h"

namespace composition {

// The path of the first scene among the packaged resources.
inline constexpr std::string_view first_scene_path = "FirstScene";

// A component of the first scene. It starts the loading screen, and with that the game.
class ProjectContextInitializer final : public engine::scene::Component {
public:
    // Null when a tool only shows the scene; then the game does not start.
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
