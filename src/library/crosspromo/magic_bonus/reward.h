// Whether the player has a bonus to spend. Only the backend works that out.
#pragma once

#include "library/crosspromo/magic_bonus/game_actions.h"

namespace cross_promo::magic_bonus {

// A credit, or a spend.
struct RewardTransactionData {
    int value = 0;
    // Of the game in which it happened.
    std::string project_uid;
    int timestamp = 0;

    engine::DateTime Time() const { return engine::DateTime::FromUnixSeconds(timestamp); }
    std::string ToString() const { return "[" + project_uid + "] t=" + engine::ToText(timestamp); }
    static void Describe(auto& type) {
        type.Field("value", &RewardTransactionData::value);
        type.Field("project_uid", &RewardTransactionData::project_uid);
        type.Field("timestamp", &RewardTransactionData::timestamp);
    }
};

class MagicBonusRewardController {
public:
    using Change = std::optional<RewardTransactionData>;
    using Reload = std::function<engine::Task<bool>()>;

    // Finishing the action of that id spends the bonus.
    MagicBonusRewardController(std::string project_name, std::string finish_action_id, server::IRlvManager& client,
                               GameActionsProvider& actions, Reload reload);

    // Until the answer, and after a bad one, there is no reward and no change.
    void Load(std::function<void()> callback);
    engine::Event<> Updated;
    cross_promo::State State() const { return state_; }
    bool Initialized() const { return is_initialized_; }

    bool HasReward() const { return has_reward_; }
    const Change& LastIncrement() const { return last_increment_; }
    const Change& LastDecrement() const { return last_decrement_; }
    // Empty when none is known.
    std::string RewardFromProject() const { return last_increment_ ? last_increment_->project_uid : ""; }
    bool RewardFromThisProject() const { return RewardFromProject() == project_name_; }
    // A bonus is spent in another game than the one in which it was earned.
    bool RewardCanBeSpentInThisProject() const { return has_reward_ && last_increment_ && !RewardFromThisProject(); }

    // True, once everything is loaded anew, when the backend has accepted it.
    engine::Task<bool> UseMagicBonus();

private:
    struct UserRewardBalanceResponse;
    void TakeBalance(const std::optional<UserRewardBalanceResponse>& answer);
    engine::Task<> EndUse(bool is_spent);

    const std::string project_name_, finish_action_id_;
    server::IRlvManager& client_;
    GameActionsProvider& actions_;
    const Reload reload_;

    cross_promo::State state_ = State::None;
    bool is_initialized_ = false, has_reward_ = false;
    Change last_increment_, last_decrement_;
    std::vector<std::function<void()>> waiting_;
    Pending<bool> use_;
};

} // namespace cross_promo::magic_bonus
