/*
 * Stages disturbances for screen tests: a foreign modal that opens at a chosen moment, a listener
 * that throws, and windows that fail to load. The helpers that wait for a moment return a
 * subscription for the caller to hold, and their listeners end in `OpenStranger` or in a throw
 * with the text `stumbled`. `FailingWindows` stands between the game and the real loader and
 * passes on what it is not told to fail.
 */
#include "tests/game/screens/troublemakers.h"

#include "library/ui_framework/navigation/navigation_manager.h"

namespace screens {

using game_foundation::custom_events::CustomEventTriggerType;
using game_foundation::custom_events::ICustomEventsManager;
using ui_framework::navigation::NavigationManager;

void OpenStranger() {
    const std::string token = engine::ToText(window_layer::ScenarioType::ComingSoon);
    NavigationManager& navigation = NavigationManager::Current();
    try {
        navigation.AddScenario(token);
    } catch (const engine::StateError&) {
        // Asking first would not do: it may be opened again while the scenario below pauses.
        if (!navigation.IsOnStack(token)) throw;
    }
}

engine::Subscription OpenStrangerOver(std::string scenario_token) {
    return NavigationManager::Current().ScenarioActivated.Subscribe(
        [scenario_token, is_due = true](const auto& activated) mutable {
            // The flag is used up only when the scenario matches, since `&&` stops before the
            // exchange otherwise. It is cleared before the stranger opens, so an activation caused
            // by that opening can't open another.
            if (activated.scenario == scenario_token && std::exchange(is_due, false)) OpenStranger();
        });
}

engine::Subscription OpenStrangerAt(PlayedGame& game, CustomEventTriggerType type) {
    return game.Get<ICustomEventsManager>().CustomEvent.Subscribe(
        [type, is_due = true](const auto& event, auto&) mutable {
            if (event.event_type == type && std::exchange(is_due, false)) OpenStranger();
        });
}

void CloseStranger(PlayedGame& game) {
    game.TapOn("ComingSoon/Close");
    // Gives the window a second to close before it is looked for.
    game.Run(1);
    EXPECT_FALSE(game.Sees("ComingSoon")) << "the stranger's window does not close";
}

engine::Subscription StumbleAt(PlayedGame& game, CustomEventTriggerType type) {
    return game.Get<ICustomEventsManager>().CustomEvent.Subscribe([type](const auto& event, auto&) {
        if (event.event_type == type) throw engine::StateError(stumbled);
    });
}

// The token is taken by value, so it lives in the coroutine's own frame while the load or the
// delay is awaited.
engine::Task<> FailingWindows::LoadWindow(std::string window_token) {
    // `fails` may be unset, and calling an empty `std::function` would throw an error of its own,
    // so it is tested first.
    if (!fails || !fails(window_token)) co_return co_await real.LoadWindow(window_token);
    if (seconds_to_fail > 0) co_await engine::Seconds(seconds_to_fail);
    throw engine::StateError(stumbled);
}

void WithFailingWindows(engine::application::Application& application) {
    // Registered as the interface but built on the concrete `ViewLoadStrategy`, so it wraps the
    // real loader and not itself.
    application.services.Add<FailingWindows>().As<ui_framework::windows::ILoadStrategy>();
}

} // namespace screens
