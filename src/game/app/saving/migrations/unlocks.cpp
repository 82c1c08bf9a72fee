/*
 * Opens features and marks lessons as done to match the progress in the campaign. The first two
 * commands act on a profile that has yet to be brought over; the third acts on any profile with a
 * completed level and repairs what is still closed. They all write through OpenFeatures, which
 * takes the final state of each element from the config.
 */
#include "game/app/saving/migrations/unlocks.h"

#include "game/app/api/saving.h"
#include "game/economy/api/booster_configs.h"
#include "game/game_foundation/saving/save_utils.h"
#include "game/sudoku/api/campaign_data.h"

namespace app::saving {
namespace {

using namespace game_foundation::features_activator;

// The earlier editions taught each at the level of this index: who has won more levels than that has seen it. Today's
// configs may unlock a booster sooner, but not later.
constexpr std::pair<std::string_view, int> tutorial_steps[]{
    {"core_gameplay", 0},       {"delete_selected_number", 4},           {"draft_number", 8},
    {"booster_hint", 12},       {"booster_cell_check_magic_eye", 20},    {"booster_quick_pick", 34},
    {"booster_cell_check", 43}, {"booster_cell_check_wrong_number", 44}, {"booster_magic_lamp", 50},
};

// The feature of the settings, colours and money on the puzzle screen.
constexpr std::string_view puzzle_buttons = "GameWindowHud";

// A profile without a saved count has a progress of 0.
int ProgressOf(const IDataRepository& profile) {
    return profile.GetNestedRepository(game_foundation::saving::SaveUtils::CampaignModeModuleSaveKey)
        .Get("completed_levels_count", 0);
}

constexpr std::string_view features_memento = game_foundation::saving::SaveUtils::FeaturesActivatorSaveKey,
                           features_key = "features_user_data";

std::vector<FeatureUserDataModel> SavedFeatures(const IDataRepository& profile) {
    return profile.GetNestedRepository(features_memento).GetArray<FeatureUserDataModel>(features_key);
}

// Those that the config does not know are left out.
void OpenFeatures(const std::vector<std::string>& names, const IFeaturesActivator& features, IDataRepository& profile,
                  ChangedKeys& changed_keys) {
    // The list is read once, changed in memory and written back as a whole, so features that are
    // not named keep their records.
    auto saved = SavedFeatures(profile);
    for (const std::string& name : names) {
        const FeatureDataModel* const feature = features.TryGetFeatureData(name);
        if (!feature) continue;
        const auto found = std::ranges::find(saved, name, &FeatureUserDataModel::feature_name);
        // The reference is good for this round alone: a later emplace_back may move the records.
        FeatureUserDataModel& record = found == saved.end() ? saved.emplace_back() : *found;
        // Starts the record afresh, or the elements added below would pile up behind those already
        // saved.
        record = {.feature_name = name};
        // The final state need not be active: an element that the config ends with as inactive is
        // saved as inactive.
        for (const FeatureElementDataModel& element : feature->feature_elements)
            record.feature_elements.push_back(
                {.feature_element_name = element.feature_element_name, .is_active = element.final_state});
    }
    ReplaceValue(profile, features_memento, features_key, saved, changed_keys);
}

// Also true for one that the config does not know.
bool IsOpen(const std::string& name, const IFeaturesActivator& features,
            const std::vector<FeatureUserDataModel>& saved) {
    const FeatureDataModel* const feature = features.TryGetFeatureData(name);
    // OpenFeatures would skip such a feature anyway. Calling it closed would make
    // PassedUnlocksMigrationCommand write the profile at each load for nothing.
    if (!feature) return true;
    const auto found = std::ranges::find(saved, name, &FeatureUserDataModel::feature_name);
    // A feature without a record is closed. One with a record needs a matching entry for each
    // element of the config, so an element that the config gains later makes it count as closed
    // again.
    return found != saved.end() && std::ranges::all_of(feature->feature_elements, [&](const auto& element) {
               return std::ranges::any_of(found->feature_elements, [&](const FeatureElementUserDataModel& record) {
                   return record.feature_element_name == element.feature_element_name &&
                          record.is_active == element.final_state;
               });
           });
}

} // namespace

engine::Task<> BoostersUnlockModuleMigrationCommand::Migrate(IDataRepository profile, ChangedKeys& changed_keys) {
    if (!IsFreshMigration(profile)) return {};
    std::vector<std::string> reached;
    for (const auto type : economy::boosters::BoosterUtils::AllBoosterTypes) {
        const auto* const unlock = boosters_.GetBoosterUnlockData(type);
        // A booster whose level has just been reached is included: at a progress of 12, one that
        // requires 12 is opened.
        if (unlock && ProgressOf(profile) >= unlock->required_progress)
            reached.insert(reached.end(), unlock->feature_names.begin(), unlock->feature_names.end());
    }
    OpenFeatures(reached, features_, profile, changed_keys);
    return {};
}

engine::Task<> TutorialMigrationCommand::Migrate(IDataRepository profile, ChangedKeys& changed_keys) {
    if (!IsFreshMigration(profile)) return {};
    const int progress = ProgressOf(profile);
    constexpr std::string_view lessons = game_foundation::saving::SaveUtils::TutorialGraphScenarioControllerSaveKey,
                               steps = "completed_steps";
    auto completed = profile.GetNestedRepository(lessons).Get(steps, std::vector<std::string>());
    // With a progress of 9 the steps at 0, 4 and 8 are added, but not the one at 12. Steps that
    // are already listed are not added twice.
    for (const auto& [step, level_index] : tutorial_steps)
        if (progress > level_index && std::ranges::count(completed, step) == 0) completed.emplace_back(step);
    ReplaceValue(profile, lessons, steps, completed, changed_keys);

    std::vector<std::string> reached;
    // One won level is enough for the buttons of the puzzle screen.
    if (progress >= 1) reached.emplace_back(puzzle_buttons);
    OpenFeatures(reached, features_, profile, changed_keys);
    return {};
}

engine::Task<> PassedUnlocksMigrationCommand::Migrate(IDataRepository profile, ChangedKeys& changed_keys) {
    // Reads the campaign in the form that NewCampaignFacadeSaveFormatMigrationCommand writes, not
    // the bare count that ProgressOf takes.
    const int reached_level = profile
                                  .Get<sudoku::campaign::CampaignGameModeUserDataProvider>(
                                      game_foundation::saving::SaveUtils::CampaignModeModuleSaveKey)
                                  .CompletedLevelsCount();
    // Before the first win the lesson about the buttons is still to come, so nothing is opened.
    if (reached_level < 1) return {};
    std::vector<std::string> passed{std::string(puzzle_buttons)};
    // The booster of the level that was reached is yet to be offered.
    for (const economy::boosters::BoosterUnlockDataModel& unlock : boosters_.BoostersUnlockData())
        if (unlock.required_progress < reached_level)
            passed.insert(passed.end(), unlock.feature_names.begin(), unlock.feature_names.end());
    // Compared with what is saved, so that features already in their final state are not written
    // again.
    const auto saved = SavedFeatures(profile);
    std::erase_if(passed, [&](const std::string& name) { return IsOpen(name, features_, saved); });
    // OpenFeatures names its memento as changed even for an empty list. Without this check a
    // profile in good order would count as changed at each load.
    if (!passed.empty()) OpenFeatures(passed, features_, profile, changed_keys);
    return {};
}

} // namespace app::saving
