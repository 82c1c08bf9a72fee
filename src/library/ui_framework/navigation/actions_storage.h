// The handlers by which a scenario answers the actions of its windows. If a key gets a second handler, the first one
// stays and an error is logged.
#pragma once

#include "library/ui_framework/custom_objects/custom_object.h"

namespace ui_framework::navigation {

using Action = std::function<void(const custom_objects::CustomObjectTokenArgs&)>;

// Handlers for the actions of one particular window.
class ActionsStorage {
public:
    void AddAction(const std::string& window_token, const std::string& action_token, Action action);
    // Null when there is no handler for this action.
    const Action* GetAction(const std::string& window_token, const std::string& action_token) const;

private:
    std::map<std::pair<std::string, std::string>, Action> actions_;
};

// Handlers for actions of any window. Scenarios fill this table, but nobody looks an action up in it.
class CommonActionsStorage {
public:
    void AddAction(const std::string& action_token, Action action);
    // Null when there is no handler for this action.
    const Action* GetAction(const std::string& action_token) const;

private:
    std::map<std::string, Action> actions_;
};

} // namespace ui_framework::navigation
