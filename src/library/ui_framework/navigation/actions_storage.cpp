/*
 * Files handlers under a key and finds them again, for two tables that differ only in that key: a
 * pair of window and action token, or the action token alone. Both classes pass their own map to
 * the same two templates, so they treat duplicates and misses alike.
 */
#include "library/ui_framework/navigation/actions_storage.h"

#include "engine/base/log.h"

namespace ui_framework::navigation {

static void Add(auto& actions, const auto& key, Action action, const std::string& name) {
    if (!actions.try_emplace(key, std::move(action)).second)
        engine::LogError(
            "navigation.ActionsStorage",
            "ActionsStorage error. Can not add new action. The storage already contains action with " + name);
}
// The pointer leads into the map. Its nodes don't move, so it stays valid when handlers are added
// later.
static const Action* Find(const auto& actions, const auto& key) {
    const auto action = actions.find(key);
    return action == actions.end() ? nullptr : &action->second;
}

void ActionsStorage::AddAction(const std::string& window_token, const std::string& action_token, Action action) {
    Add(actions_, std::pair(window_token, action_token), std::move(action), "type: " + action_token);
}
const Action* ActionsStorage::GetAction(const std::string& window_token, const std::string& action_token) const {
    return Find(actions_, std::pair(window_token, action_token));
}

void CommonActionsStorage::AddAction(const std::string& action_token, Action action) {
    Add(actions_, action_token, std::move(action), "windowType: " + action_token);
}
const Action* CommonActionsStorage::GetAction(const std::string& action_token) const {
    return Find(actions_, action_token);
}

} // namespace ui_framework::navigation
