// Every window of the game, in each state that looks different. `tools/draw_windows` draws them, and a test inspects
// them. A new window adds its lines to the list in window_states.cpp.
#pragma once

#include "tests/game/played_game.h"

namespace screens {

struct WindowState {
    std::string name;
    // Brings a game that has just started to show it.
    std::function<void(PlayedGame&)> stage;
    // The path of what is shown, when that is not the topmost window.
    std::string root;
    // For what must be so before the game starts.
    PlayedGame::Begin prepare;
};
const std::vector<WindowState>& WindowStates();

// In pixels. A notch and a bar for gestures take their part of each.
struct Phone {
    int width, height, top, bottom;
};
constexpr std::array<Phone, 3> phones{{{1080, 1920, 60, 0}, {1440, 3088, 140, 64}, {1600, 2560, 48, 48}}};

// A game on that phone which shows the state, and whose animations have ended.
class ShownWindow : public PlayedGame {
public:
    ShownWindow(const WindowState& state, const Phone& phone, const std::string& language = "English");

    void SetLanguage(const std::string& language);
    engine::scene::SceneObject& Root();

private:
    std::string root_;
};

} // namespace screens
