#include "game/sudoku/campaign/game_modes.h"

#include "game/game_foundation/logger/project_logger.h"
#include "game/sudoku/level/game_progress.h"

namespace sudoku::campaign {

GameModesModuleFacade::GameModesModuleFacade(const std::vector<IGameModeFacade*>& modes) {
    for (IGameModeFacade* const mode : modes) {
        if (!modes_.emplace(mode->GameModeType(), mode).second)
            throw engine::KeyError("Two game mode facades for type " + engine::ToText(mode->GameModeType()) + ".");
        completed_levels_ += mode->LevelCompleted.Subscribe(
            [this](const LevelCompletedEventArgs& completed) { LevelCompleted.Raise(completed); });
    }
}

IGameModeFacade& GameModesModuleFacade::GetGameModeFacade(GameModeType type) const {
    const auto found = modes_.find(type);
    if (found == modes_.end())
        throw engine::KeyError("Game mode facade for type " + engine::ToText(type) + " not found.");
    return *found->second;
}

// --- the flow around a level ---

namespace {

class CampaignGameFlowController final : public IGameFlowController {
public:
    CampaignGameFlowController(ICampaignGameModeFacade& campaign, app::saving::ISaveProgress& saves,
                               std::string level_id, int level_index)
        : campaign_(campaign), saves_(saves), level_id_(std::move(level_id)), level_index_(level_index) {}

    campaign::GameModeType GameModeType() const override { return campaign::GameModeType::Campaign; }
    std::string LevelId() const override { return level_id_; }
    int LevelIndex() const override { return level_index_; }
    int AttemptNumber() const override { return campaign_.GetAttemptsCount(level_index_); }
    level::IGameProgressController& GameProgressController() override {
        return campaign_.CampaignGameProgressController();
    }

    void StartLevel() override {
        campaign_.CampaignGameProgressController().SetLevelIndex(level_index_);
        campaign_.IncAttemptsCount(level_index_);
    }
    // Stores the best score, the most stars and the shortest time, even if they come from different games.
    void CompleteLevel(int score, int stars, int time_spent) override {
        if (const auto* const best = campaign_.TryGetLevelUserData(level_index_)) {
            score = std::max(score, best->score);
            stars = std::max(stars, best->stars_count);
            if (best->time_spent > 0) time_spent = std::min(time_spent, best->time_spent);
        }
        campaign_.CompleteLevel(level_index_, score, stars, time_spent);
        campaign_.CampaignGameProgressController().StopWhen(saves_.WhenOnDisk(campaign_));
    }

private:
    ICampaignGameModeFacade& campaign_;
    app::saving::ISaveProgress& saves_;
    std::string level_id_;
    int level_index_;
};

class DailySudokuGameFlowController final : public IGameFlowController {
public:
    DailySudokuGameFlowController(events::daily_sudoku::IDailySudokuFacade& daily_sudoku,
                                  economy::rewards::IRewardsManager& rewards, std::string level_id)
        : daily_sudoku_(daily_sudoku), rewards_(rewards), level_id_(std::move(level_id)) {}

    campaign::GameModeType GameModeType() const override { return campaign::GameModeType::DailySudoku; }
    std::string LevelId() const override { return level_id_; }
    int LevelIndex() const override { return -1; }
    int AttemptNumber() const override { return 1; }
    level::IGameProgressController& GameProgressController() override { return progress_; }

    void StartLevel() override { daily_sudoku_.LaunchLevel(); }
    // The rewards are sorted: the first one is for three stars.
    void CompleteLevel(int, int stars, int) override {
        const auto& rewards = daily_sudoku_.Rewards();
        if (stars < 1 || stars > int(rewards.size()))
            return game_foundation::logger::ProjectLogger::LogError("The daily puzzle has no reward for " +
                                                                    engine::ToText(stars) + " stars.");
        rewards_.ProcessReward(rewards[rewards.size() - stars].reward,
                               {economy::rewards::RewardModificationReason::DailySudoku, "daily_sudoku"});
    }

private:
    events::daily_sudoku::IDailySudokuFacade& daily_sudoku_;
    economy::rewards::IRewardsManager& rewards_;
    std::string level_id_;
    level::EmptyGameProgressController progress_;
};

} // namespace

std::shared_ptr<IGameFlowController> GameFlowModuleFacade::CreateGameFlowController(GameModeType type,
                                                                                    std::string level_id,
                                                                                    int level_index) {
    switch (type) {
        case GameModeType::Campaign:
            return std::make_shared<CampaignGameFlowController>(campaign_, saves_, std::move(level_id), level_index);
        case GameModeType::DailySudoku:
            return std::make_shared<DailySudokuGameFlowController>(daily_sudoku_, rewards_, std::move(level_id));
    }
    throw engine::ArgumentError("Game mode type " + engine::ToText(type) + " is not supported.");
}

} // namespace sudoku::campaign
