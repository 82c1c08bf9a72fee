/*
 * Declares the manager that joins the chest config, the opener and the player's chest data. The
 * config part is given once by Initialize, while the player's part is loaded and saved as a
 * memento. Reading the counters needs only the player's part, so it works before Initialize as
 * well.
 */
#pragma once

#include "game/economy/chests/opening.h"
#include "game/game_foundation/saving/save_utils.h"

namespace economy::chests {

class ChestsManager final : public IChestsManager {
public:
    void Initialize(game_foundation::expressions::IExpressionsEvaluator& evaluator, ChestsConfigModel chests,
                    RewardRatingsConfigModel ratings,
                    std::unique_ptr<game_foundation::random::IRandomProvider> random) override;
    bool IsReady() const override { return opener_.has_value(); }

    std::vector<std::string> AvailableChests() const override;
    const ChestModel* GetChestData(std::string_view id) const override;
    std::optional<ChestRewardsModel> GetPossibleRewards(std::string_view id) const override;
    std::optional<ChestRewardsModel> OpenChest(std::string_view id,
                                               const rewards::ProcessRewardMetaModel& meta) override;

    int GetOpenCount(std::string_view grant_type) override { return user_data_.GetOpenChestCount(grant_type); }
    int GetChestPityTimer(std::string_view chest_id, std::string_view pity_timer_id) override {
        return user_data_.GetChestPityTimer(chest_id, pity_timer_id);
    }

    std::string MementoName() const override { return game_foundation::saving::SaveUtils::ChestsSaveKey; }
    // Only the player's counters are saved; the chests and ratings come from the config at each
    // start.
    core::serialize::IDataRepository GetMemento() override { return core::serialize::DataRepository::Of(user_data_); }
    void SetMemento(const core::serialize::IDataRepository& memento) override { user_data_.DeSerialize(memento); }
    void Run() override;
    // Replaces the subscription with an empty one, which ends what Run began.
    void Stop() override { changes_ = {}; }

private:
    bool IsReadyOrComplain() const;
    const ChestModel* FindOrComplain(std::string_view id) const;

    // Filled by the first Initialize and not changed afterwards, so pointers from GetChestData
    // stay valid as long as the manager lives.
    std::vector<ChestModel> chests_;
    ChestUserDataProvider user_data_;
    // Keeps a reference to `user_data_`. Members are destroyed in reverse order, so it must stay
    // declared after that one.
    std::optional<OpenChestController> opener_;
    engine::Subscription changes_;
};

} // namespace economy::chests
