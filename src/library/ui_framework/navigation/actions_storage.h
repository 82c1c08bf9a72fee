// What a scenario does about the actions of its windows. The first action of a key stays, with an error in the log
// about the other.
#pragma once

#include "library/ui_framework/custom_objects/custom_object.h"

namespace ui_framework::navigation {

using Action = std::function<void(const custom_objects::CustomObjectTokenArgs&)>;

// In one window.
class ActionsStorage {
public:
    void AddAction(const std::string& window_token, const std::string& action_token, Action action);
    // Null when there is none.
    const Action* GetAction(const std::string& window_token, const std::string& action_token) const;

private:
    std::map<std::pair<std::string, std::string>, Action> actions_;
};

// In whichever window.
class CommonActionsStorage {
public:
    void AddAction(const std::string& action_token, Action action);
    // Null when there is none.
    const Action* GetAction(const std::string& action_token) const;

private:
    std::map<std::string, Action> actions_;
};

} // namespace ui_framework::navigation
