// How the rewards in a chest are drawn.
#pragma once

#include "game/economy/chests/reward_table.h"
#include "game/economy/chests/user_data.h"

namespace economy::chests {

class OpenChestController {
public:
    OpenChestController(game_foundation::expressions::IExpressionsEvaluator& evaluator,
                        RewardRatingsConfigModel ratings,
                        std::unique_ptr<game_foundation::random::IRandomProvider> random,
                        ChestUserDataProvider& user_data)
        : evaluator_(evaluator), ratings_(std::move(ratings)), random_(std::move(random)), user_data_(user_data) {}

    // Draws from every slot, then lets each pity timer count this opening or strike.
    ChestRewardsModel OpenChest(const ChestModel& chest);
    // Lists what the slots can give, whatever their weights, without drawing. Pity timers are left out.
    ChestRewardsModel GetPossibleRewards(const ChestModel& chest) const;

private:
    using Candidate = ChestResourceRewardDescriptionModel;
    struct Opening {
        const ChestModel& chest;
        // The worth of everything that was drawn so far in this opening.
        int current_rating = 0;
    };

    RewardTable Draw(const std::vector<ChestSlot>& slots, Opening& opening);
    // Null when no candidate has a weight above 0.
    const Candidate* Choose(const std::vector<const Candidate*>& candidates, const Opening& opening);
    void HandlePityTimer(const ChestPityTimerDataModel& timer, Opening& opening, RewardTable& table);
    game_foundation::expressions::ExpressionContextModel Context(const Candidate& candidate,
                                                                 const Opening& opening) const;

    game_foundation::expressions::IExpressionsEvaluator& evaluator_;
    const RewardRatingsConfigModel ratings_;
    const std::unique_ptr<game_foundation::random::IRandomProvider> random_;
    ChestUserDataProvider& user_data_;
};

} // namespace economy::chests
