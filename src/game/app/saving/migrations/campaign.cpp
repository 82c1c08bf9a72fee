/*
 * Brings a campaign saved as a list of records up to date in two steps. CampaignFixMigration
 * closes gaps in the list, settles which level is open and fills in missing scores;
 * NewCampaignFacadeSaveFormatMigrationCommand then turns the list into the new form. The repair
 * must run first, because HasOldCampaign answers false once the new table has entries, and both
 * commands then do nothing.
 */
#include "game/app/saving/migrations/campaign.h"

#include "game/app/api/saving.h"
#include "game/game_foundation/logger/project_logger.h"
#include "game/game_foundation/saving/save_utils.h"
#include "library/bundles/references/loading.h"

namespace app::saving {
namespace {

using Record = sudoku::campaign::CampaignGameModeLevelUserDataModel;
using Records = std::vector<Record>;

constexpr std::string_view memento_name = game_foundation::saving::SaveUtils::CampaignModeModuleSaveKey;
constexpr std::string_view records_key = "completed_levels", count_key = "completed_levels_count";

// In order and without gaps, as far as the campaign goes. Gaps count as won.
Records Straightened(Records records, int completed_count, int levels_count) {
    // The list must not be empty, which Migrate makes sure of. The record is copied, as the
    // push_back below may move the vector's contents.
    const Record last = *std::ranges::max_element(records, {}, &Record::level_index);
    // Adds the next level as an open one: with level 4 won as the last record, a count of 5 and
    // ten levels, a record for index 5 follows. Nothing is added after the campaign's final level.
    if (completed_count != last.level_index && last.level_index < levels_count - 1 && last.is_completed)
        records.push_back({.level_index = last.level_index + 1});

    // Sorts by level and drops negative indices. Two records of the same level both stay, side by
    // side.
    std::multimap<int, Record> by_index;
    for (const Record& record : records)
        if (record.level_index >= 0) by_index.emplace(record.level_index, record);
    // Not up to whatever index a damaged record names.
    for (int index = 0; index < std::min(last.level_index, levels_count); ++index)
        if (!by_index.contains(index)) by_index.emplace(index, Record{.level_index = index, .is_completed = true});

    records.clear();
    // The cut also keeps every index below `levels_count`: if a record lies beyond the campaign,
    // the gaps before it have been filled, so the lower ones take up all the room. Migrate relies
    // on this when it looks levels up.
    for (const auto& [index, record] : by_index)
        if (std::ssize(records) < levels_count) records.push_back(record);
    return records;
}

// Of the levels that are not won, only the highest stays so.
void SettleResults(Records& records) {
    bool has_open_level = false;
    // Runs from the highest level down, so the first open one met is the one that stays open. Won,
    // open, won, open becomes won, won, won, open.
    for (auto record = records.rbegin(); record != records.rend(); ++record) {
        if (!record->is_completed && !std::exchange(has_open_level, true)) {
            record->stars_count = record->score = 0;
            continue;
        }
        record->is_completed = true;
        if (record->stars_count == 0) record->stars_count = 3;
        if (record->attempts_count == 0) record->attempts_count = 1;
    }
}

// Halfway between the score before it and the last one after it; the final record does not count.
int EstimatedScore(const Records& records, std::size_t place) {
    // For the scores 100, 0, 300, 400, 0 and place 1, the loop ends with 400, and the result is
    // (100 + 400) / 2 = 250. The sum is taken in 64 bits so that two large scores can't overflow.
    const std::int64_t previous = place > 0 ? records[place - 1].score : 0;
    std::int64_t next = 0;
    for (std::size_t later = place; later + 1 < records.size(); ++later)
        if (records[later].score > 0) next = records[later].score;
    return int((previous + next) / 2);
}

} // namespace

engine::Task<> CampaignFixMigration::Migrate(IDataRepository profile, ChangedKeys& changed_keys) {
    if (!HasOldCampaign(profile)) co_return;
    const auto campaign = configs_.GetConfig<sudoku::campaign::CampaignGameModeDataProvider>("campaign_config").levels;
    // Without levels there is nothing to measure the records against, so the profile is left
    // exactly as it was.
    if (campaign.empty())
        co_return game_foundation::logger::ProjectLogger::LogError(
            "campaign_config has no levels: the progress is not repaired");

    const IDataRepository memento = profile.GetNestedRepository(memento_name);
    const int completed_count = memento.Get(count_key, 0);
    Records records = memento.GetArray<Record>(records_key);
    // With no records, the count alone tells where the player is: a count of 7 gives one open
    // record for index 7.
    if (records.empty()) {
        records.push_back({.level_index = completed_count});
    } else {
        records = Straightened(std::move(records), completed_count, int(campaign.size()));
        SettleResults(records);
        // The level data is needed just for calculating scores. In the other branch the single
        // record is open, and the loop below passes it over.
        levels_.Initialize();
    }
    // Goes from front to back, so that an estimate can build on the score that was filled in just
    // before it.
    for (std::size_t place = 0; place < records.size(); ++place) {
        Record& record = records[place];
        // A score of 0 on a won level stands for a missing one.
        if (!record.is_completed || record.score != 0) continue;
        const auto score = co_await TryCalculateScore(campaign.at(std::size_t(record.level_index)).id);
        record.score = score ? *score : EstimatedScore(records, place);
        record.fixed_score_in_migration = true;
    }
    ReplaceValue(profile, memento_name, records_key, records, changed_keys);
    ReplaceValue(profile, memento_name, count_key, int(std::ranges::count(records, true, &Record::is_completed)),
                 changed_keys);
}

engine::Task<std::optional<int>> CampaignFixMigration::TryCalculateScore(std::string level_id) {
    using namespace sudoku::level_data;
    const GameLevelDataModel* const entry = levels_.GetLevelData(level_id);
    if (!entry) co_return std::nullopt;
    const auto level =
        co_await bundles::references::LoadRequired<bundles::references::AssetObjectReference, SudokuGameLevelDataModel>(
            entry->level_config_reference);
    // A level that failed to load leaves `cells` empty too, so the one check below covers both
    // cases and `level` can be used after it.
    const auto cells = level ? SudokuGameModuleHelper::TryGetCellsCount(*level) : std::nullopt;
    if (!cells) co_return std::nullopt;
    const auto [lowest, highest] = level->prefilled_cells_count_range;
    const int given =
        level->is_prefilled_cells_count_range ? random_.GetRange(lowest, highest + 1) : level->prefilled_cells_count;
    // With 81 cells, 30 of them given, and 10 points for each, this makes 51 * 10 = 510.
    co_return (*cells - given) * level->points_per_cell;
}

engine::Task<> NewCampaignFacadeSaveFormatMigrationCommand::Migrate(IDataRepository profile,
                                                                    ChangedKeys& changed_keys) {
    if (!HasOldCampaign(profile)) return {};
    const IDataRepository old = profile.GetNestedRepository(memento_name);
    sudoku::campaign::CampaignGameModeUserDataProvider progress;
    progress.InitWithData(old.GetArray<Record>(records_key), old.Get(count_key, 0), old.Get("max_ms_no", 0));
    // The whole memento gives way to the new form. Of the old one, just the three values read
    // above are carried over, so they must be read before this.
    ReplaceMemento(profile, memento_name, IDataRepository::Of(progress), changed_keys);
    return {};
}

} // namespace app::saving
