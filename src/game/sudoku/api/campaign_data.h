// The campaign as its config lists it, and as the player's profile keeps it.
#pragma once

#include <map>

#include "library/core/serialize/saved_record.h"

namespace sudoku::campaign {

using core::serialize::IDataRepository;

struct GameLevelIdDataModel : core::serialize::SavedRecord<GameLevelIdDataModel> {
    std::string id;

    static void Keys(auto& key, auto& model) { key("id", model.id); }
};

// The config "campaign_config". The position of a level is its index everywhere, also in saved progress.
struct CampaignGameModeDataProvider : core::serialize::SavedRecord<CampaignGameModeDataProvider> {
    std::vector<GameLevelIdDataModel> levels;

    // -1, with a log line, for an unknown level. Throws `KeyError` while any id is there twice.
    int GetLevelIndex(std::string_view level_id) const;
    std::optional<std::string> FindRepeatedId() const;

    static void Keys(auto& key, auto& model) { key("levels", model.levels); }
};

// --- the player's progress ---

struct CampaignGameModeLevelUserDataModel : core::serialize::SavedRecord<CampaignGameModeLevelUserDataModel> {
    int level_index = 0;
    bool is_completed = false;
    int stars_count = 0;
    int score = 0;
    int time_spent = 0; // seconds; 0 is none
    int attempts_count = 0;
    // The score was missing in a profile of an earlier edition, and was worked out.
    bool fixed_score_in_migration = false;

    static void Keys(auto& key, auto& model) {
        key("level_index", model.level_index);
        key("is_completed", model.is_completed);
        key("stars_count", model.stars_count);
        key("score", model.score);
        key("time_spent", model.time_spent);
        key("attempts_count", model.attempts_count);
        key("fixed_score_in_migration", model.fixed_score_in_migration);
    }
};

// Has a record of every level that was ever the next one. A service, but changes go through the campaign's facade,
// which tells of them and has them saved.
class CampaignGameModeUserDataProvider {
public:
    using Levels = std::map<int, CampaignGameModeLevelUserDataModel>;

    // How many levels are won when a profile says so many: the saved count, unless the levels contradict it. One wrong
    // number must neither lock levels that are won nor open others. A count below zero stands for a missing one.
    static int SoundCompletedLevelsCount(const Levels& levels, int saved_count);

    const Levels& AllLevels() const { return levels_; }
    int CompletedLevelsCount() const { return completed_levels_count_; }
    // The highest level that the player reached in the game's previous edition.
    int CocosMaxMsNo() const { return max_ms_no_; }

    // Null when the player never came to this level.
    const CampaignGameModeLevelUserDataModel* TryGetLevelUserData(int level_index) const;
    CampaignGameModeLevelUserDataModel& GetOrCreateLevelUserData(int level_index);
    // The values replace those of an earlier win.
    void CompleteLevel(int level_index, int score, int stars, int time);
    // Forgets what was won from this level on. Levels before it count as won, without a result where they were not.
    void ResetToLevel(int level_index);

    // For profiles that kept the records as a list.
    void InitWithData(const std::vector<CampaignGameModeLevelUserDataModel>& levels, int completed_levels_count,
                      int max_ms_no);
    void Serialize(IDataRepository& repository) const;
    // Throws `FormatError`, and changes nothing, when a record has no index.
    bool DeSerialize(const IDataRepository& repository);

private:
    Levels levels_;
    int completed_levels_count_ = 0;
    int max_ms_no_ = 0;
};

} // namespace sudoku::campaign
