/*
 * Notes whether a window was shown and whether a scenario gave up, and from this judges the queued
 * popups once they have left the queue. One that failed or showed nothing is put off until
 * `BeginVisit`.
 */
#include "game/screens/main_menu/popup_watch.h"

#include "library/ui_framework/navigation/navigation_manager.h"

namespace screens::main_menu {

void PopupWatch::BeginVisit() {
    queued_.clear();
    put_off_.clear();
    subscriptions_.EndAll();
    subscriptions_ += windows_.WindowShown.Subscribe([this](auto&) { was_window_shown_ = true; });
    subscriptions_ += ui_framework::navigation::NavigationManager::Current().ScenarioGaveUp.Subscribe(
        [this](const std::string&) { has_scenario_failed_ = true; });
}

void PopupWatch::JudgeLastPopup() {
    const auto has_run = [this](ScenarioType popup) { return !queue_.HasScenario(popup); };
    if (has_scenario_failed_ || !was_window_shown_)
        std::ranges::copy_if(queued_, std::inserter(put_off_, put_off_.end()), has_run);
    // Comes after the copy above, which still needs these entries. Popups that are still in the
    // queue stay noted for the next call.
    std::erase_if(queued_, has_run);
    was_window_shown_ = has_scenario_failed_ = false;
}

} // namespace screens::main_menu
