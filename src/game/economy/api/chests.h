// Chests: rewards that open into other rewards. They are granted like all others, by the rewards manager.
#pragma once

#include "game/economy/api/chest_configs.h"
#include "game/game_foundation/random/random.h"
#include "library/core/serialize/memento.h"

namespace economy::chests {

struct ChestRewardModel {
    std::string reward_tag, reward_id;
    int amount = 0;

    static ChestRewardModel FromFullId(std::string_view full_id, int amount);
    // "profile.coins:50"
    std::string ToString() const;
};

struct ChestRewardsModel {
    std::vector<ChestRewardModel> rewards;

    std::string ToString() const;
};

struct ChestOpenedArgs {
    std::string id;
    ChestRewardsModel rewards;
    economy::rewards::ProcessRewardMetaModel meta;
};

// Before `Initialize` every question is answered with nothing, and an error in the log.
class IChestsManager : public core::serialize::IMementoController {
public:
    // Only the first call counts.
    virtual void Initialize(game_foundation::expressions::IExpressionsEvaluator& evaluator, ChestsConfigModel chests,
                            RewardRatingsConfigModel ratings,
                            std::unique_ptr<game_foundation::random::IRandomProvider> random) = 0;
    engine::Event<> Initialized;
    virtual bool IsReady() const = 0;

    virtual std::vector<std::string> AvailableChests() const = 0;
    // Null for an unknown chest.
    virtual const ChestModel* GetChestData(std::string_view id) const = 0;
    // The largest amount that one draw gives of each reward, by the reward's id without its tag. `nullopt`, and an
    // error in the log, for an unknown chest.
    virtual std::optional<ChestRewardsModel> GetPossibleRewards(std::string_view id) const = 0;

    // Draws the rewards, but grants nothing. `nullopt`, and an error in the log, for an unknown chest.
    virtual std::optional<ChestRewardsModel> OpenChest(std::string_view id,
                                                       const rewards::ProcessRewardMetaModel& meta) = 0;
    engine::Event<const ChestOpenedArgs&> ChestOpened;

    // Openings are counted by the type of their grant, such as "Store", whichever chest it was.
    virtual int GetOpenCount(std::string_view grant_type) = 0;
    // How often the chest was opened since this pity timer last struck.
    virtual int GetChestPityTimer(std::string_view chest_id, std::string_view pity_timer_id) = 0;
    // Raised with the type of the grant whose count changed, and with the id of the chest whose pity timer changed.
    engine::Event<const std::string&> OpenCountChanged;
};

} // namespace economy::chests
