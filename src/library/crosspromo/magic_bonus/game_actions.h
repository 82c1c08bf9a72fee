// A game action is a counter that the backend keeps for a player, and that all of the maker's games share. It is
// started, shifted and finished. Nothing of it is kept on the device.
#pragma once

#include <map>

#include "engine/base/event.h"
#include "library/crosspromo/common/state.h"

namespace server {
class IRlvManager;
}

namespace cross_promo::magic_bonus {

struct UserGameActionModel {
    std::int64_t last_finished = 0;
    std::string game_action_uid;
    int timer = 0, activations_left = 0, progress = 0;
    std::int64_t last_started = 0;

    // Also true for an action that was never started.
    bool IsFinished() const { return last_finished >= last_started; }

    static void Describe(auto& type) {
        type.Field("last_finished", &UserGameActionModel::last_finished);
        type.Field("game_action_uid", &UserGameActionModel::game_action_uid);
        type.Field("timer", &UserGameActionModel::timer);
        type.Field("activations_left", &UserGameActionModel::activations_left);
        type.Field("progress", &UserGameActionModel::progress);
        type.Field("last_started", &UserGameActionModel::last_started);
    }
};

// Loads and changes the game actions. A call that repeats a running request waits for the answer to that one. Callbacks
// may be empty.
class GameActionsProvider {
public:
    using Actions = std::vector<UserGameActionModel>;
    using Action = std::optional<UserGameActionModel>;
    using ListCallback = std::function<void(const Actions&)>;
    using ActionCallback = std::function<void(const Action&)>;
    using SuccessCallback = std::function<void(bool)>;

    GameActionsProvider(server::IRlvManager& client, Logger logger) : client_(client), logger_(std::move(logger)) {}

    // --- the list; a load that fails leaves it as it was ---
    void LoadActions(ListCallback callback);
    const Actions& LoadedActions() const { return actions_; }
    cross_promo::State State() const { return state_; }
    bool Initialized() const { return is_initialized_; }
    // Raised after every load, also after one that failed, and after a local change.
    engine::Event<> Updated;

    // --- one action ---
    Action GetAction(const std::string& id) const;
    void GetOrLoadAction(const std::string& id, ActionCallback callback);
    void GetOrStartAction(const std::string& id, ActionCallback callback);
    // Starting and finishing an action does not change the list. Load it again to see the new state.
    void StartAction(const std::string& id, SuccessCallback callback);
    void FinishAction(const std::string& id, SuccessCallback callback);
    // False for an action that is not in the list.
    bool ChangeProgressLocal(const std::string& id, int progress);

private:
    void Reload(const std::string& id, ActionCallback callback);
    void Change(const std::string& request, const std::string& id, SuccessCallback callback);

    server::IRlvManager& client_;
    const Logger logger_;
    cross_promo::State state_ = State::None;
    bool is_initialized_ = false;
    Actions actions_;
    std::vector<ListCallback> waiting_for_list_;
    // The callbacks that wait for an answer, by the name of the request and the id of the action.
    std::map<std::pair<std::string, std::string>, std::vector<SuccessCallback>> waiting_for_change_;
};

// Adds `shift` to the progress of an action. The callback gets the new progress, or no value when the backend has not
// accepted the shift. When the backend does not know the action, the shift is lost and the progress is 0.
void SendShiftProgress(server::IRlvManager& client, const Logger& logger, const std::string& id, int shift,
                       std::function<void(std::optional<int> progress)> callback);

} // namespace cross_promo::magic_bonus
