// The running program: what it keeps, its services and its world.
//
//     application::Application application;
//     game::Start(application);
//     return application.Run();
#pragma once

#include "engine/base/container.h"
#include "engine/files/preferences.h"
#include "engine/scene/world.h"

namespace engine::application {

// Ends from the last member to the first: tasks and scene, then services, then what these wrote to.
class Application {
public:
    Application();

    files::Preferences preferences;
    Container services;
    scene::World world;

    // The player turns to something else, or back. Leaving is losing the focus, then the pause; coming back is the
    // other way round.
    void SetFocus(bool has_focus);
    void SetPaused(bool is_paused);
    // Everybody hears of it and what is pending is kept, before anything ends. A program that ends without was killed.
    void Close();
};

} // namespace engine::application
