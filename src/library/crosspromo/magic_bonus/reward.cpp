/*
 * Loads the player's bonus balance and spends the bonus by finishing a game action. `Load` gathers
 * callbacks while one request runs; `TakeBalance` stores the answer, calls them and then raises
 * `Updated`. A spend that succeeds first waits for the reload that the owner passed in, and only
 * then completes its task.
 */
#include "library/crosspromo/magic_bonus/reward.h"

#include "library/crosspromo/common/requests.h"

namespace cross_promo::magic_bonus {
namespace {

struct BalanceData {
    int magic_bonus = 0;
    static void Describe(auto& type) { type.Field("magic_bonus", &BalanceData::magic_bonus); }
};

struct RewardLogData {
    RewardTransactionData last_incr, last_decr;
    static void Describe(auto& type) {
        type.Field("last_incr", &RewardLogData::last_incr);
        type.Field("last_decr", &RewardLogData::last_decr);
    }
};

struct BalanceLogData {
    RewardLogData magic_bonus;
    static void Describe(auto& type) { type.Field("magic_bonus", &BalanceLogData::magic_bonus); }
};

} // namespace

struct MagicBonusRewardController::UserRewardBalanceResponse : BaseRlvResponse {
    BalanceData balance;
    BalanceLogData balance_log;

    static void Describe(auto& type) {
        type.template Base<BaseRlvResponse>();
        type.Field("balance", &UserRewardBalanceResponse::balance);
        type.Field("balance_log", &UserRewardBalanceResponse::balance_log);
    }
};

MagicBonusRewardController::MagicBonusRewardController(std::string project_name, std::string finish_action_id,
                                                       IRlvManager& client, GameActionsProvider& actions, Reload reload)
    : project_name_(std::move(project_name)),
      finish_action_id_(std::move(finish_action_id)),
      client_(client),
      actions_(actions),
      reload_(std::move(reload)) {}

void MagicBonusRewardController::Load(std::function<void()> callback) {
    // Comes before the check below, so that a call made during a load is also called back when
    // that load ends.
    waiting_.push_back(std::move(callback));
    // Marks the load as running and looks at the state before it in one step. If that was already
    // `Loading`, the request under way serves this call too.
    if (std::exchange(state_, State::Loading) == State::Loading) return;
    has_reward_ = false;
    last_increment_ = last_decrement_ = std::nullopt;
    Ask<UserRewardBalanceResponse>(client_, Protocol<UserRewardBalanceResponse>(client_, "in.get_user_reward_balance"),
                                   std::bind_front(&MagicBonusRewardController::TakeBalance, this));
}

void MagicBonusRewardController::TakeBalance(const std::optional<UserRewardBalanceResponse>& answer) {
    state_ = answer ? State::Loaded : State::Error;
    if (answer) {
        // Stays true when a later load fails, although the reward and the last changes are then
        // gone.
        is_initialized_ = true;
        // The amount itself is not kept: balances of 1 and 3 both give true, 0 gives false.
        has_reward_ = answer->balance.magic_bonus > 0;
        const RewardLogData& log = answer->balance_log.magic_bonus;
        // An entry without a project id counts as no change. With no last increment,
        // `RewardCanBeSpentInThisProject` is false even if the balance is above 0.
        if (!log.last_incr.project_uid.empty()) last_increment_ = log.last_incr;
        if (!log.last_decr.project_uid.empty()) last_decrement_ = log.last_decr;
    }
    // The list is taken out before the calls, and the state is no longer `Loading`. A callback may
    // therefore call `Load` again: it joins a fresh list and a new request, and the walk here is
    // not disturbed.
    for (const auto& waiter : std::exchange(waiting_, {}))
        if (waiter) waiter();
    Updated.Raise();
}

engine::Task<bool> MagicBonusRewardController::UseMagicBonus() {
    // A second call while a spend runs joins it, so the action is not finished twice.
    return use_.JoinOr(
        [this] { actions_.FinishAction(finish_action_id_, [this](bool is_spent) { EndUse(is_spent).Detach(); }); });
}

engine::Task<> MagicBonusRewardController::EndUse(bool is_spent) {
    // The result of the reload is ignored: the bonus is spent even if the new balance can't be
    // loaded. A refused spend skips the reload and answers false.
    if (is_spent) co_await reload_();
    use_.Complete(is_spent);
}

} // namespace cross_promo::magic_bonus
