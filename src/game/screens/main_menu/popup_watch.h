// Finds the popups that have failed, or ended without showing a window. They would be due again at once, and open in an
// endless loop, so they have to wait for the player's next visit of the menu.
#pragma once

#include <set>

#include "game/app/api/self_acting_scenarios.h"
#include "game/window_layer/api/window_system.h"

namespace screens::main_menu {

class PopupWatch {
    using ScenarioType = window_layer::ScenarioType;

public:
    PopupWatch(app::self_acting_scenarios::ISelfActingScenariosManager& queue,
               window_layer::IBindingsWindowsLinker& windows)
        : queue_(queue), windows_(windows) {}

    // Gives every popup a new chance.
    void BeginVisit();
    void NoteQueued(ScenarioType popup) { queued_.insert(popup); }
    // To be called whenever the menu is on top again. Judges the popup that has left the queue since the last call.
    void JudgeLastPopup();
    // For one that has ended without a window because there was none to show, and is due no more.
    void GiveNewChance(ScenarioType popup) { put_off_.erase(popup); }
    bool WaitsForNextVisit(ScenarioType popup) const { return put_off_.contains(popup); }

private:
    app::self_acting_scenarios::ISelfActingScenariosManager& queue_;
    window_layer::IBindingsWindowsLinker& windows_;
    engine::Subscriptions subscriptions_;
    std::set<ScenarioType> queued_, put_off_;
    bool was_window_shown_ = false, has_scenario_failed_ = false;
};

} // namespace screens::main_menu
