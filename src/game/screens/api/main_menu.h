#pragma once

namespace screens {

// What the scenario "MainMenu" is opened with.
struct MainMenuWindowScenarioModel {
    // The start window of the level that comes next opens by itself, once.
    bool play_next_level = false;
};

} // namespace screens
