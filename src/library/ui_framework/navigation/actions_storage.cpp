#include "library/ui_framework/navigation/actions_storage.h"

#include "engine/base/log.h"

namespace ui_framework::navigation {

void ActionsStorage::AddAction(const std::string& window_token, const std::string& action_token, Action action) {
    if (!actions_.try_emplace({window_token, action_token}, std::move(action)).second)
        engine::LogError("navigation.ActionsStorage",
                         "ActionsStorage error. Can not add new action. The storage already contains action with "
                         "type: " +
                             action_token);
}

const ActionsStorage::Action* ActionsStorage::GetAction(const std::string& window_token,
                                                        const std::string& action_token) const {
    const auto action = actions_.find({window_token, action_token});
    return action == actions_.end() ? nullptr : &action->second;
}

} // namespace ui_framework::navigation
