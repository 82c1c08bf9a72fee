// The levels of the campaign, and the player's progress as it is saved.
#pragma once

#include <map>

#include "library/core/serialize/saved_record.h"

namespace sudoku::campaign {

using core::serialize::IDataRepository;

struct GameLevelIdDataModel : core::serialize::SavedRecord<GameLevelIdDataModel> {
    std::string id;

    static void Keys(auto& key, auto& model) { key("id", model.id); }
};

// The config "campaign_config". A level is addressed by its position in this list everywhere, also in saved progress.
struct CampaignGameModeDataProvider : core::serialize::SavedRecord<CampaignGameModeDataProvider> {
    std::vector<GameLevelIdDataModel> levels;

    // Returns -1 and logs an error for an unknown level. Throws `KeyError` while the list holds any id twice.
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
    // Whether the score was missing in a profile of an earlier edition of the game, and had to be calculated.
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

// The player's results. Every level that has ever been unlocked has a record. Make changes through
// `ICampaignGameModeFacade`, which raises the events and has the progress saved.
class CampaignGameModeUserDataProvider {
public:
    using Levels = std::map<int, CampaignGameModeLevelUserDataModel>;

    // Returns how many levels the player has won: the saved count, unless the records contradict it. One damaged number
    // must neither lock levels that were won nor unlock others. A negative count stands for a missing one.
    static int SoundCompletedLevelsCount(const Levels& levels, int saved_count);

    const Levels& AllLevels() const { return levels_; }
    int CompletedLevelsCount() const { return completed_levels_count_; }
    // The highest level that the player reached in the game's previous edition.
    int CocosMaxMsNo() const { return max_ms_no_; }

    // Null when the player has never reached this level.
    const CampaignGameModeLevelUserDataModel* TryGetLevelUserData(int level_index) const;
    CampaignGameModeLevelUserDataModel& GetOrCreateLevelUserData(int level_index);
    // Replaces the values of an earlier win.
    void CompleteLevel(int level_index, int score, int stars, int time);
    // Deletes the results from this level on. All levels before it count as won, if need be without a result.
    void ResetToLevel(int level_index);

    // For profiles of an earlier edition, which kept the records as a list.
    void InitWithData(const std::vector<CampaignGameModeLevelUserDataModel>& levels, int completed_levels_count,
                      int max_ms_no);
    void Serialize(IDataRepository& repository) const;
    // Throws `FormatError` and changes nothing when the index of a record is not a number.
    bool DeSerialize(const IDataRepository& repository);

private:
    Levels levels_;
    int completed_levels_count_ = 0;
    int max_ms_no_ = 0;
};

} // namespace sudoku::campaign
