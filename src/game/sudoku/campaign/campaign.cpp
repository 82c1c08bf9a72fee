#include "game/sudoku/campaign/campaign.h"

#include "engine/base/numbers.h"
#include "game/game_foundation/logger/project_logger.h"
#include "game/sudoku/api/game_progress.h"

namespace sudoku::campaign {

void CampaignGameModeFacade::Initialize(CampaignGameModeDataProvider levels) {
    if (levels.levels.empty()) throw engine::ArgumentError("The campaign has no levels.");
    config_ = std::move(levels);
    if (const auto id = config_.FindRepeatedId())
        game_foundation::logger::ProjectLogger::LogError("The campaign has the level " + *id + " twice.");
    // The saved level, whoever has played it, may come from a longer campaign. It can't be continued in this one.
    if (game_progress_.SavedLevelIndex() >= int(Levels().size())) game_progress_.ClearProgress();
    SelectNextLevel();
}

void CampaignGameModeFacade::Run() {
    if (Levels().empty()) return;
    // The profile was replaced, for instance by that of another device, and the menu may be open.
    SelectNextLevel();
    LevelChanged.RaiseToEach({MaxLevelIndex(), MaxLevelId()});
}

void CampaignGameModeFacade::SelectNextLevel() {
    OpenNextLevel();
    current_level_index_ = MaxLevelIndex();
}

std::string CampaignGameModeFacade::LevelId(int level_index) const {
    if (Levels().empty()) return "";
    if (level_index < 0 || level_index >= int(Levels().size()))
        throw engine::ArgumentError("The campaign has no level with the index " + engine::ToText(level_index) + ".");
    return Levels()[level_index].id;
}

int CampaignGameModeFacade::MaxLevelIndex() const {
    return std::max(0, std::min(progress_.CompletedLevelsCount(), int(Levels().size()) - 1));
}

void CampaignGameModeFacade::SetCurrentLeveIndex(int level_index) {
    const std::string level_id = LevelId(level_index);
    current_level_index_ = std::min(level_index, MaxLevelIndex());
    LevelChanged.RaiseToEach({level_index, level_id});
}

// --- progress ---

const CampaignGameModeLevelUserDataModel* CampaignGameModeFacade::TryGetLevelUserData(int level_index) const {
    return progress_.TryGetLevelUserData(level_index);
}

std::vector<CampaignGameModeLevelUserDataModel> CampaignGameModeFacade::GetAllExistingLevelUserData() const {
    const auto levels = std::views::values(progress_.AllLevels());
    return {levels.begin(), levels.end()};
}

void CampaignGameModeFacade::CompleteLevel(std::string_view level_id, int score, int stars, int time) {
    const int level_index = config_.GetLevelIndex(level_id);
    if (level_index >= 0) CompleteLevel(level_index, score, stars, time);
}

void CampaignGameModeFacade::CompleteLevel(int level_index, int score, int stars, int time) {
    is_first_win_ = false;
    const std::string level_id = LevelId(level_index);
    const bool is_next = level_index == MaxLevelIndex();
    const CampaignGameModeLevelUserDataModel before = progress_.GetOrCreateLevelUserData(level_index);
    is_first_win_ = !before.is_completed;
    progress_.CompleteLevel(level_index, score, stars, time);
    OpenNextLevel();
    current_level_index_ = is_next ? MaxLevelIndex() : std::min(level_index + 1, MaxLevelIndex());

    LevelChanged.RaiseToEach({level_index, level_id});
    if (is_next) LevelChanged.RaiseToEach({MaxLevelIndex(), MaxLevelId()});
    LevelCompleted.RaiseToEach({
        .game_mode_type = GameModeType(),
        .level_index = level_index,
        .level_id = level_id,
        .previous_score = before.score,
        .previous_stars = before.stars_count,
        .previous_time = before.time_spent,
        .score = score,
        .stars = stars,
        .time = time,
    });
    MementoChanged.Raise(*this);
}

void CampaignGameModeFacade::IncAttemptsCount(int level_index) {
    if (TryGetLevelUserData(level_index)) ++progress_.GetOrCreateLevelUserData(level_index).attempts_count;
    MementoChanged.Raise(*this);
}

int CampaignGameModeFacade::GetAttemptsCount(int level_index) const {
    const CampaignGameModeLevelUserDataModel* const level = TryGetLevelUserData(level_index);
    return level ? level->attempts_count : 0;
}

void CampaignGameModeFacade::ResetToLevel(int level_index) {
    // The index may come from the game's previous edition, which had more levels.
    level_index = std::min(level_index, std::max(0, int(Levels().size()) - 1));
    const std::string level_id = LevelId(level_index);
    progress_.ResetToLevel(level_index);
    OpenNextLevel();
    current_level_index_ = level_index;
    LevelChanged.RaiseToEach({level_index, level_id});
    MementoChanged.Raise(*this);
}

// --- the start of the game ---

void CampaignGameModeInitCommand::Execute() {
    using enum app::server_configs::TypeConfig;
    campaign_.Initialize(configs_.GetConfig<CampaignGameModeDataProvider>("campaign_config", Base));
    OnCompleted();
}

} // namespace sudoku::campaign
