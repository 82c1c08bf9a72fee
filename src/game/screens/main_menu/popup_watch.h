// Finds the popups that have shown the player nothing, or have failed. They have settled nothing, and would be opened
// again and again.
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

    // Every popup has a new chance at each visit of the menu.
    void BeginVisit();
    void NoteQueued(ScenarioType popup) { queued_.insert(popup); }
    // When the menu is on top again: judges the popup that has left the queue since the last call.
    void JudgeLastPopup();
    bool WaitsForNextVisit(ScenarioType popup) const { return put_off_.contains(popup); }

private:
    app::self_acting_scenarios::ISelfActingScenariosManager& queue_;
    window_layer::IBindingsWindowsLinker& windows_;
    engine::Subscriptions subscriptions_;
    std::set<ScenarioType> queued_, put_off_;
    bool was_window_shown_ = false, has_scenario_failed_ = false;
};

} // namespace screens::main_menu
