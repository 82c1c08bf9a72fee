/*
 * Declares the recorder of a level's statistics and the facade that creates it. The recorder
 * receives the stages of a play as calls, from Start or Continue to Clear, and keeps one current
 * record that those calls and its subscriptions change. The facade supplies the services for
 * currencies and boosters, and its caller supplies the flow and the level.
 */
#pragma once

#include "game/sudoku/api/statistics.h"

namespace sudoku::level {

class GameStatisticsController final : public IGameStatisticsController {
public:
    GameStatisticsController(std::shared_ptr<campaign::IGameFlowController> flow,
                             std::shared_ptr<ISudokuGameLevelController> level,
                             game_foundation::user_data::IUserProfileDataProvider& currencies,
                             economy::boosters::IBoosterStorageFacade& boosters)
        : flow_(std::move(flow)), level_(std::move(level)), currencies_(currencies), boosters_(boosters) {}

    std::shared_ptr<GameStatisticsDataModel> GetGameStatistics() override;
    void Start() override;
    void Continue() override;
    // Marks the old record, so it must be called before Restart; afterwards the mark would land on
    // the new one.
    void BeforeRestart() override { data_->game_result_type = GameResultType::Restart; }
    void Restart() override { Begin(GameStartType::Restart); }
    void Pause() override { data_->pause_used = true; }
    void Complete() override;
    void Quit() override { data_->game_result_type = GameResultType::Quit; }
    void Clear() override;
    std::string Serialize() const override;
    bool DeSerialize(std::string_view record) override;

private:
    void Begin(GameStartType start_type);
    void Listen();
    GameStatisticsDataModel::BoosterCounts CountBoosters() const;
    GameStatisticsDataModel::Amounts CountCurrencies() const;

    // Shared ownership keeps the flow and the level alive until Clear releases them.
    std::shared_ptr<campaign::IGameFlowController> flow_;
    std::shared_ptr<ISudokuGameLevelController> level_;
    // Plain references: both services must outlive this object.
    game_foundation::user_data::IUserProfileDataProvider& currencies_;
    economy::boosters::IBoosterStorageFacade& boosters_;
    // Never null: Begin, Clear and DeSerialize replace it with another record, so the short
    // methods above use it without a check.
    std::shared_ptr<GameStatisticsDataModel> data_ = std::make_shared<GameStatisticsDataModel>();
    // The handlers capture this object. Declared last, it is destroyed before the data they write
    // to.
    engine::Subscriptions events_;
};

class GameStatisticsModuleFacade final : public IGameStatisticsModuleFacade {
public:
    GameStatisticsModuleFacade(game_foundation::user_data::IUserProfileDataProvider& currencies,
                               economy::boosters::IBoosterStorageFacade& boosters)
        : currencies_(currencies), boosters_(boosters) {}

    // Each call makes an independent recorder. It gets the facade's own references, so the two
    // services must outlive the recorders as well as the facade.
    std::shared_ptr<IGameStatisticsController> CreateGameStatisticsController(
        std::shared_ptr<campaign::IGameFlowController> flow,
        std::shared_ptr<ISudokuGameLevelController> level) override {
        return std::make_shared<GameStatisticsController>(std::move(flow), std::move(level), currencies_, boosters_);
    }

private:
    game_foundation::user_data::IUserProfileDataProvider& currencies_;
    economy::boosters::IBoosterStorageFacade& boosters_;
};

} // namespace sudoku::level
