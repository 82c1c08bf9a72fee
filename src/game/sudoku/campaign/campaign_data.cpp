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

const CampaignGameModeLevelUserDataModel* CampaignGameModeUserDataProvider::TryGetLevelUserData(int level_index) const {
    const auto found = levels_.find(level_index);
    return found == levels_.end() ? nullptr : &found->second;
}

CampaignGameModeLevelUserDataModel& CampaignGameModeUserDataProvider::GetOrCreateLevelUserData(int level_index) {
    return levels_.try_emplace(level_index, CampaignGameModeLevelUserDataModel{.level_index = level_index})
        .first->second;
}

// Returns the first level from this one on that was not won. Only the first win of a level raises the count, so with a
// count that is too low, the player could never get past that level.
static int SkipWonLevels(const CampaignGameModeUserDataProvider::Levels& levels, int index) {
    for (auto level = levels.find(index); level != levels.end() && level->second.is_completed;)
        level = levels.find(++index);
    return index;
}

void CampaignGameModeUserDataProvider::CompleteLevel(int level_index, int score, int stars, int time) {
    CampaignGameModeLevelUserDataModel& level = GetOrCreateLevelUserData(level_index);
    // Levels that follow may have been won on another device.
    if (!std::exchange(level.is_completed, true))
        completed_levels_count_ = SkipWonLevels(levels_, completed_levels_count_ + 1);
    level.score = score;
    level.stars_count = stars;
    level.time_spent = time;
}

static int CountCompleted(const CampaignGameModeUserDataProvider::Levels& levels) {
    return int(std::ranges::count_if(levels, [](const auto& entry) { return entry.second.is_completed; }));
}

int CampaignGameModeUserDataProvider::SoundCompletedLevelsCount(const Levels& levels, int saved_count) {
    const auto is_open = [](const auto& entry) { return !entry.second.is_completed; };
    const auto is_won = [&](int index) {
        const auto level = levels.find(index);
        return level != levels.end() && level->second.is_completed;
    };
    int count = saved_count < 0 ? CountCompleted(levels) : saved_count;
    // A sound count has a record for the next level, unless all levels are won, and all levels before it are won. One
    // record may be damaged.
    const auto open_before = std::count_if(levels.begin(), levels.lower_bound(count), is_open);
    const bool is_borne_out = (levels.contains(count) || is_won(count - 1)) && open_before <= 1;
    if (!levels.empty() && !is_borne_out) {
        const auto next = std::ranges::find_if(levels, is_open);
        const int reached = next != levels.end() ? next->first : engine::SaturatedSum(levels.rbegin()->first, 1);
        count = std::max(reached, CountCompleted(levels));
    }
    return SkipWonLevels(levels, count);
}

void CampaignGameModeUserDataProvider::ResetToLevel(int level_index) {
    for (int index = 0; index < level_index; ++index) GetOrCreateLevelUserData(index).is_completed = true;
    for (auto place = levels_.lower_bound(level_index); place != levels_.end(); ++place)
        place->second = {.level_index = place->second.level_index};
    completed_levels_count_ = CountCompleted(levels_);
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
    // Earlier editions kept the records in this list. It must exist, but stays empty.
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
    read.completed_levels_count_ =
        SoundCompletedLevelsCount(read.levels_, repository.Get("completed_levels_count", -1));
    read.max_ms_no_ = repository.Get("max_ms_no", 0);
    *this = std::move(read);
    return true;
}

} // namespace sudoku::campaign
