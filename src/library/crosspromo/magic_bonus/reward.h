// Tells whether the player has a magic bonus to spend. The balance is kept by the backend.
#pragma once

#include "library/crosspromo/magic_bonus/game_actions.h"

namespace cross_promo::magic_bonus {

// A change of the balance: a bonus that was earned, or one that was spent.
struct RewardTransactionData {
    int value = 0;
    // The id of the game in which the bonus was earned or spent.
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

    // `finish_action_id` names the game action whose finishing spends the bonus.
    MagicBonusRewardController(std::string project_name, std::string finish_action_id, server::IRlvManager& client,
                               GameActionsProvider& actions, Reload reload);

    // Loads the balance. Until the answer, and when the load fails, there is no reward and no last change.
    void Load(std::function<void()> callback);
    engine::Event<> Updated;
    cross_promo::State State() const { return state_; }
    bool Initialized() const { return is_initialized_; }

    bool HasReward() const { return has_reward_; }
    const Change& LastIncrement() const { return last_increment_; }
    const Change& LastDecrement() const { return last_decrement_; }
    // The id of the game in which the last bonus was earned; empty when that is not known.
    std::string RewardFromProject() const { return last_increment_ ? last_increment_->project_uid : ""; }
    bool RewardFromThisProject() const { return RewardFromProject() == project_name_; }
    // False for a bonus that was earned in this game, because it has to be spent in another one.
    bool RewardCanBeSpentInThisProject() const { return has_reward_ && last_increment_ && !RewardFromThisProject(); }

    // Spends the bonus. When the backend has accepted that, everything is loaded again, and then the answer is true.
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
