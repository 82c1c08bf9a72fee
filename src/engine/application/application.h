// The running program: what it keeps, its services, its world and its window.
//
//     application::Application application;
//     application.PrepareDevices();
//     game::Start(application);
//     return application.Run();
#pragma once

#include <mutex>

#include "engine/base/container.h"
#include "engine/files/preferences.h"
#include "engine/scene/world.h"

union SDL_Event;

namespace engine::application {

// Ends from the last member to the first: tasks and scene, then services, then what these wrote to.
class Application {
    // Before the services, which may open links on other threads until their own end.
    std::mutex links_lock_;
    std::vector<std::pair<std::string, std::function<void()>>> links_;

public:
    Application();

    files::Preferences preferences;
    // Know the application, its preferences and its world from the start.
    Container services;
    scene::World world;

    // Has other threads get the graphics driver and the speakers ready, so the sooner the better. False, with a line in
    // the log, when there is no display.
    bool PrepareDevices();
    // Shows the world until the player closes the window or the game quits its world. The answer is the program's.
    // The first frames do not wait for the window.
    int Run();
    // Of the rates at which this display can show all frames evenly, the nearest one.
    void SetFrameRate(float frames_a_second);
    // That rate; less in a frame that was put off because nothing moves.
    float IntendedFrameRate() const;

    // The player turns to something else, or back. Leaving is losing the focus, then the pause; coming back is the
    // other way round.
    void SetFocus(bool has_focus);
    void SetPaused(bool is_paused);
    // Everybody hears of it and what is pending is kept, before anything ends. A program that ends without was killed.
    void Close();
    // Comes first, while the program still has the focus.
    Event<> Closing;

    // --- links that open the game at a place ---
    // The last one that was opened, which may have started the program; empty when there was none.
    std::string launch_link;
    // While the program runs.
    Event<const std::string&> LinkOpened;
    // From any thread. The next frame brings the window to the front, where the desktop allows that, and tells of the
    // link; an empty one only does the former. `answer` is called in that frame: not at all when there is none any
    // more.
    void OpenLink(const std::string& link, std::function<void()> answer = [] {});

private:
    bool OpenWindow();
    void Hear(const SDL_Event& event);
    void HearLinks();

    float wanted_frame_rate_ = 0, frame_seconds_ = 1 / 60.f;
    bool has_dozed_ = false;
    // The focus as SDL tells it. The game has none while the screen is locked.
    bool has_keyboard_ = true;
    bool is_locked_ = false;
    Subscription window_events_;
};

} // namespace engine::application
