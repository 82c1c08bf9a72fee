/*
 * Draws one kind of trouble and a number of times it may strike, then lets the game's own events
 * set it off. Plan fills one of three counters, and the listeners, subscribed at the first plan,
 * use them up through Strikes.
 */
#include "tests/game/screens/random_play/mischief.h"

#include "library/ui_framework/navigation/navigation_manager.h"

namespace screens {

using ui_framework::navigation::NavigationManager;

std::string Mischief::Plan() {
    if (!std::exchange(is_listening_, true)) Listen();
    // Strangers come in half of the plans, throwing listeners and failing popups in a quarter
    // each.
    if (OneIn(2)) {
        strangers_left_ = chance_.GetRange(1, 3);
        return "a stranger";
    }
    if (OneIn(2)) {
        throws_left_ = chance_.GetRange(1, 12);
        return "listeners that throw";
    }
    failures_left_ = chance_.GetRange(1, 4);
    game_.Get<FailingWindows>().seconds_to_fail = OneIn(2) ? 0 : 0.1f;
    return "popups that fail";
}

void Mischief::Listen() {
    NavigationManager& navigation = NavigationManager::Current();
    // The rarity fits how often an occasion comes: one in 600 frames, but one in 3 activated
    // scenarios.
    const auto send_stranger = [this, &navigation](int rarity) {
        if (navigation.CurrentScenario() && Strikes(strangers_left_, rarity)) OpenStranger();
    };
    listening_ += game_.World().On(engine::scene::Phase::Present).Subscribe([=](const auto&) { send_stranger(600); });
    listening_ += navigation.ScenarioActivated.Subscribe([=](const auto&) { send_stranger(3); });
    listening_ += game_.Get<game_foundation::custom_events::ICustomEventsManager>().CustomEvent.Subscribe(
        [=, this](const auto&, auto&) {
            // The stranger comes first, because the throw below leaves the listener.
            send_stranger(25);
            if (Strikes(throws_left_, 4)) throw engine::StateError(stumbled);
        });
    game_.Get<FailingWindows>().fails = [this, &navigation](const std::string& window) {
        // A screen that waits under a stranger for its window is no popup.
        const bool is_popup =
            navigation.HasModalScenario() && window != "StartGame" && window != "MainMenu" && window != "Game";
        return is_popup && Strikes(failures_left_, 2);
    };
}

bool Mischief::Strikes(int& left, int rarity) {
    // A truce ends the check before the count is touched, so the planned trouble is only put off.
    if (has_truce_ || left == 0 || !OneIn(rarity)) return false;
    --left;
    return true;
}

bool Mischief::IsUnplannedError(const engine::LogLine& line) {
    const auto says = [&](std::string_view text) { return line.text.find(text) != std::string::npos; };
    // A window that fails without the mischief's help logs its own reason first.
    return (line.channel == engine::LogChannel::Error || line.channel == engine::LogChannel::Exception) &&
           !says(stumbled) && !says("did not open");
}

} // namespace screens
