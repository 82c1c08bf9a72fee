// What other features do to the screens: open a window at any moment, throw in a listener, fail to open.
#pragma once

#include "game/game_foundation/custom_events/custom_events.h"
#include "game/window_layer/infrastructure/view_load_strategy.h"
#include "tests/game/played_game.h"

namespace screens {

// The text of every failure that is made on purpose.
inline const std::string stumbled = "stumbled on purpose";

// --- a stranger: a modal that the scenario below knows nothing of ---
// Nothing happens while it is open already.
void OpenStranger();
// Once, the next time that this scenario is activated, so inside its `Resume`.
[[nodiscard]] engine::Subscription OpenStrangerOver(std::string scenario_token);
// Once, inside the next such event.
[[nodiscard]] engine::Subscription OpenStrangerAt(PlayedGame& game,
                                                  game_foundation::custom_events::CustomEventTriggerType type);
// By its button. Fails the test when the player can't get at that.
void CloseStranger(PlayedGame& game);

// A listener of the bus that throws at every such event.
[[nodiscard]] engine::Subscription StumbleAt(PlayedGame& game,
                                             game_foundation::custom_events::CustomEventTriggerType type);

// `PlayedGame game(WithFailingWindows)`; then `game.Get<FailingWindows>().fails = ...`.
struct FailingWindows final : ui_framework::windows::ILoadStrategy {
    explicit FailingWindows(window_layer::ViewLoadStrategy& real) : real(real) {}
    engine::Task<> LoadWindow(std::string window_token) override;

    window_layer::ViewLoadStrategy& real;
    std::function<bool(const std::string& window_token)> fails;
    // With 0 it fails inside the call.
    float seconds_to_fail = 0;
};
void WithFailingWindows(engine::application::Application& application);

} // namespace screens
