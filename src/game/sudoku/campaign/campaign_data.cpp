#include "game/sudoku/api/campaign_data.h"

#include "engine/base/numbers.h"
#include "game/game_foundation/logger/project_logger.h"

namespace sudoku::campaign {

using core::serialize::DataRepository;

std::optional<std::string> CampaignGameModeDataProvider::FindRepeatedId() const {
    std::set<std::string_view> ids;
    for (const GameLevelIdDataModel& level : levels)
        if (!ids.insert(level.id).second) return level.id;
    return std::nullopt;
}

int CampaignGameModeDataProvider::GetLevelIndex(std::string_view level_id) const {
    if (const auto id = FindRepeatedId()) throw engine::KeyError("The campaign has the level " + *id + " twice.");
    const auto found = std::ranges::find(levels, level_id, &GameLevelIdDataModel::id);
    if (found != levels.end()) return int(found - levels.begin());
    game_foundation::logger::ProjectLogger::LogError("Level with ID " + std::string(level_id) +
                                                     " not found in the dictionary.");
    return -1;
}

void CampaignGameModeLevelUserDataModel::Serialize(IDataRepository& repository) const {
    repository.Put("level_index", level_index);
    repository.Put("is_completed", is_completed);
    repository.Put("stars_count", stars_count);
    repository.Put("score", score);
    repository.Put("time_spent", time_spent);
    repository.Put("attempts_count", attempts_count);
    repository.Put("fixed_score_in_migration", fixed_score_in_migration);
}

bool CampaignGameModeLevelUserDataModel::DeSerialize(const IDataRepository& repository) {
    level_index = repository.Get("level_index", 0);
    is_completed = repository.Get("is_completed", false);
    stars_count = repository.Get("stars_count", 0);
    score = repository.Get("score", 0);
    time_spent = repository.Get("time_spent", 0);
    attempts_count = repository.Get("attempts_count", 0);
    fixed_score_in_migration = repository.Get("fixed_score_in_migration", false);
    return true;
}

const CampaignGameModeLevelUserDataModel* CampaignGameModeUserDataProvider::TryGetLevelUserData(int level_index) const {
    const auto found = levels_.find(level_index);
    return found == levels_.end() ? nullptr : &found->second;
}

CampaignGameModeLevelUserDataModel& CampaignGameModeUserDataProvider::GetOrCreateLevelUserData(int level_index) {
    return levels_.try_emplace(level_index, CampaignGameModeLevelUserDataModel{level_index}).first->second;
}

void CampaignGameModeUserDataProvider::CompleteLevel(int level_index, int score, int stars, int time) {
    CampaignGameModeLevelUserDataModel& level = GetOrCreateLevelUserData(level_index);
    if (!std::exchange(level.is_completed, true)) ++completed_levels_count_;
    level.score = score;
    level.stars_count = stars;
    level.time_spent = time;
}

void CampaignGameModeUserDataProvider::ResetToLevel(int level_index) {
    for (int index = 0; index < level_index; ++index) GetOrCreateLevelUserData(index).is_completed = true;
    for (auto place = levels_.lower_bound(level_index); place != levels_.end(); ++place)
        place->second = {place->second.level_index};
    completed_levels_count_ =
        int(std::ranges::count_if(levels_, [](const auto& entry) { return entry.second.is_completed; }));
}

void CampaignGameModeUserDataProvider::InitWithData(const std::vector<CampaignGameModeLevelUserDataModel>& levels,
                                                    int completed_levels_count, int max_ms_no) {
    for (const CampaignGameModeLevelUserDataModel& level : levels) levels_[level.level_index] = level;
    completed_levels_count_ = completed_levels_count;
    max_ms_no_ = max_ms_no;
}

void CampaignGameModeUserDataProvider::Serialize(IDataRepository& repository) const {
    DataRepository levels;
    for (const auto& [index, level] : levels_) levels.Put(engine::ToText(index), level);
    // Where earlier editions kept the records.
    repository.Put("completed_levels", std::vector<DataRepository>());
    repository.Put("completed_levels_count", completed_levels_count_);
    repository.Put("completed_levels_dictionary", levels);
    repository.Put("max_ms_no", max_ms_no_);
}

bool CampaignGameModeUserDataProvider::DeSerialize(const IDataRepository& repository) {
    CampaignGameModeUserDataProvider read;
    for (const auto& [key, level] :
         repository.GetDictionary<CampaignGameModeLevelUserDataModel>("completed_levels_dictionary")) {
        const auto index = engine::ParseNumber<int>(key);
        if (!index) throw engine::FormatError("a level of the campaign has the index " + key);
        read.levels_[*index] = level;
    }
    read.completed_levels_count_ = repository.Get("completed_levels_count", 0);
    read.max_ms_no_ = repository.Get("max_ms_no", 0);
    *this = std::move(read);
    return true;
}

} // namespace sudoku::campaign
