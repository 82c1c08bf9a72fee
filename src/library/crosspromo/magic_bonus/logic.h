// The score of the magic bonus is the progress of a game action. When it is full that action is finished, for which the
// backend credits a bonus, and the next increment starts it anew.
#pragma once

#include "library/crosspromo/config.h"
#include "library/crosspromo/magic_bonus/deltas.h"
#include "library/crosspromo/magic_bonus/reward.h"

namespace cross_promo::magic_bonus {

class MagicBonusLogic {
public:
    static constexpr int FinishMagicBonusProgress = 100;

    MagicBonusLogic(const Config& config, core::io::IDataStorage& storage, IRlvManager& client, Logger logger);

    // The increment is saved at once, but `Score` changes only when the backend has answered. Numbers below 1 are
    // ignored.
    void IncreaseScore(int progress);
    int Score() const { return score_; }
    MagicBonusRewardController& Reward() { return reward_; }

    // Loads the game actions and the balance.
    engine::Task<bool> ForceUpdate();
    // The state of the game actions. That of the balance is `Reward().State()`.
    cross_promo::State State() const { return actions_.State(); }
    // Raised after every load of the balance, also after one that failed.
    engine::Event<> Updated;

    void Dispose() { score_subscriptions_.EndAll(); }

private:
    engine::Task<std::string> PrepareGameAction();
    void OnDeltasDelivered(int progress);
    void OnActionsUpdated();
    void OnRewardUpdated();
    void CheckFinishProgressAction();
    bool IsFull() const;
    engine::Routine FinishCollectedAction();

    const std::string collected_id_;
    const Logger logger_;
    MagicBonusDataStorage storage_;
    GameActionsProvider actions_;
    SyncDeltasController sync_;
    MagicBonusRewardController reward_;
    engine::Subscriptions score_subscriptions_;
    engine::Subscription reward_subscription_;

    int score_ = 0;
    Pending<bool> reload_;
    // Whether the game has tried to finish the action since it became full. Further attempts come after a pause.
    bool has_tried_to_finish_ = false;
    Pauses finish_pauses_;
    engine::Routine finish_;
};

} // namespace cross_promo::magic_bonus
