#pragma once

namespace screens {

// The model for opening the scenario "MainMenu".
struct MainMenuWindowScenarioModel {
    // Whether the start window of the next level opens by itself.
    bool play_next_level = false;
};

} // namespace screens
