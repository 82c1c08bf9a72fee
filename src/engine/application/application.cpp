#include "engine/application/application.h"

namespace engine::application {

Application::Application() : preferences(files::DataFolder() / "preferences") {}

void Application::SetFocus(bool has_focus) {
    if (has_focus) SetPaused(false);
    if (has_focus != world.HasFocus()) world.SetFocus(has_focus);
}

void Application::SetPaused(bool is_paused) {
    if (is_paused == world.IsPaused()) return;
    if (is_paused) SetFocus(false);
    world.SetPaused(is_paused);
    if (is_paused) preferences.Save();
}

void Application::Close() {
    SetPaused(true);
    world.Quit();
    preferences.Save();
}

} // namespace engine::application
