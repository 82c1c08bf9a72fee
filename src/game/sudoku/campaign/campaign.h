#pragma once

#include "game/app/api/server_configs.h"
#include "game/game_foundation/commands/commands.h"
#include "game/game_foundation/saving/save_utils.h"
#include "game/sudoku/api/campaign.h"

namespace sudoku::campaign {

class CampaignGameModeFacade final : public ICampaignGameModeFacade {
public:
    CampaignGameModeFacade(CampaignGameModeUserDataProvider& progress,
                           level::ICampaignGameProgressController& game_progress)
        : progress_(progress), game_progress_(game_progress) {}

    void Initialize(CampaignGameModeDataProvider levels) override;
    const std::vector<GameLevelIdDataModel>& Levels() const override { return config_.levels; }
    bool IsCompleted() const override { return progress_.CompletedLevelsCount() >= int(Levels().size()); }

    int MaxLevelIndex() const override;
    std::string MaxLevelId() const override { return LevelId(MaxLevelIndex()); }
    int CurrentLevelIndex() const override { return current_level_index_; }
    std::string CurrentLevelId() const override { return LevelId(current_level_index_); }
    void SetCurrentLeveIndex(int level_index) override;

    const CampaignGameModeLevelUserDataModel* TryGetLevelUserData(int level_index) const override;
    std::vector<CampaignGameModeLevelUserDataModel> GetAllExistingLevelUserData() const override;
    int CocosMaxMsNo() const override { return progress_.CocosMaxMsNo(); }

    campaign::GameModeType GameModeType() const override { return campaign::GameModeType::Campaign; }
    void CompleteLevel(std::string_view level_id, int score, int stars, int time) override;
    void CompleteLevel(int level_index, int score, int stars, int time) override;
    void CompleteCurrentLevel(int score, int stars, int time) override {
        CompleteLevel(MaxLevelIndex(), score, stars, time);
    }
    bool IsFirstWin() const override { return is_first_win_; }
    void IncAttemptsCount(int level_index) override;
    int GetAttemptsCount(int level_index) const override;
    void ResetToLevel(int level_index) override;
    level::ICampaignGameProgressController& CampaignGameProgressController() const override { return game_progress_; }

    std::string MementoName() const override { return game_foundation::saving::SaveUtils::CampaignModeModuleSaveKey; }
    core::serialize::IDataRepository GetMemento() override { return core::serialize::IDataRepository::Of(progress_); }
    void SetMemento(const core::serialize::IDataRepository& memento) override { progress_.DeSerialize(memento); }
    void Run() override;
    void Stop() override {}

private:
    std::string LevelId(int level_index) const;
    void SelectNextLevel();
    void OpenNextLevel() { progress_.GetOrCreateLevelUserData(MaxLevelIndex()); }

    CampaignGameModeUserDataProvider& progress_;
    level::ICampaignGameProgressController& game_progress_;
    CampaignGameModeDataProvider config_;
    int current_level_index_ = 0;
    bool is_first_win_ = false;
};

// Reads the list of levels from the config when the game starts.
class CampaignGameModeInitCommand final : public game_foundation::commands::Command {
public:
    CampaignGameModeInitCommand(const app::server_configs::IServerConfigsManager& configs,
                                ICampaignGameModeFacade& campaign)
        : configs_(configs), campaign_(campaign) {}
    void Execute() override;

private:
    const app::server_configs::IServerConfigsManager& configs_;
    ICampaignGameModeFacade& campaign_;
};

} // namespace sudoku::campaign
