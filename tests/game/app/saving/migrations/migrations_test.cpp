/*
 * Checks how saved profiles are migrated, from the repair of single level records to a whole
 * program that is killed and started again. The first tests build a small profile in memory, run
 * one or all migrations over it and compare what is left in it. The later ones drive a running
 * game through wins, logout, login and restart, and look at its live services. Where a restart is
 * involved, progress has to be made before Kill, and services have to be fetched again after
 * Start.
 */
#include <gmock/gmock.h>

#include "engine/data/json.h"
#include "game/app/saving/migrations/campaign.h"
#include "game/app/saving/migrations/unlocks.h"
#include "game/economy/api/booster_configs.h"
#include "game/screens/api/start_level.h"
#include "game/social/api/facebook.h"
#include "game/sudoku/api/campaign.h"
#include "game/tutorial/steps/step_controller.h"
#include "stand_ins/backend/backend.h"
#include "tests/game/logged_in.h"

namespace app::saving {
namespace {

using Record = sudoku::campaign::CampaignGameModeLevelUserDataModel;
using economy::boosters::BoosterType;
using testing::ElementsAre;
using testing::IsEmpty;

IDataRepository Profile(const std::string& json) { return IDataRepository(engine::ReadJson(json).SharedEntries()); }

// Answers every config request with the same campaign, whatever name or type is asked for. The
// campaign has to be filled in before a migration reads it, as Repaired does.
struct Levels final : server_configs::IServerConfigsManager {
    bool HasConfig(std::string_view, server_configs::TypeConfig) const override { return true; }
    IDataRepository GetConfigData(std::string_view, server_configs::TypeConfig) const override {
        return IDataRepository::Of(campaign);
    }
    sudoku::campaign::CampaignGameModeDataProvider campaign;
};

struct Migrations : testing::Test {
    // All of them, as at every load.
    ChangedKeys Migrate(const IDataRepository& profile) {
        ChangedKeys changed;
        // The migrations run one after another on the same profile and add to one set of keys, so
        // a later one sees what an earlier one wrote. Each result is taken before the next
        // migration starts, which also lets an exception reach the test.
        for (auto* const migration : game.Program().services.GetAll<ISaveMigrationCommand>())
            migration->Migrate(profile, changed).Result();
        return changed;
    }

    // Of a campaign whose levels can't be loaded, so that every missing score is estimated.
    std::string Repaired(const std::vector<Record>& records, int completed_count, int levels_count = 10) {
        const engine::LogCapture unknown_levels;
        Levels configs;
        // All levels get the same id; only their number matters here, as it bounds the indices
        // that survive the repair.
        configs.campaign.levels.resize(std::size_t(levels_count), {.id = "unknown"});
        IDataRepository campaign, profile;
        campaign.Put("completed_levels", records);
        campaign.Put("completed_levels_count", completed_count);
        profile.Put("CampaignGameModeFacade", campaign);
        ChangedKeys changed;
        CampaignFixMigration(configs, game.Get<sudoku::level_data::GameLevelsDataProvider>())
            .Migrate(profile, changed)
            .Result();

        // Read back from the profile, since the result is what the migration left there. The
        // default of -1 makes a lost count show up as "-1 won:".
        campaign = profile.GetNestedRepository("CampaignGameModeFacade");
        std::string text = std::to_string(campaign.Get("completed_levels_count", -1)) + " won:";
        // Each record becomes its index, one asterisk per star, and the score or a question mark
        // if the level isn't completed: level 2 with three stars and 250 points gives "2***250",
        // an open level 4 without stars gives "4?". A star count must not be negative, because it
        // becomes a string length.
        for (const Record& record : campaign.GetArray<Record>("completed_levels"))
            text += " " + std::to_string(record.level_index) + std::string(std::size_t(record.stars_count), '*') +
                    (record.is_completed ? std::to_string(record.score) : "?");
        return text;
    }
    // One star always, so that three stars in an expected text point to a win that the migration
    // filled in itself.
    static Record Won(int index, int score) {
        return {.level_index = index, .is_completed = true, .stars_count = 1, .score = score};
    }

    PlayedGame game;
};

TEST_F(Migrations, RepairAnOldCampaign) {
    // The records come out sorted by index. Level 1 gets (100 + 300) / 2 = 200, then the missing
    // level 2 gets (200 + 300) / 2 = 250. The count of 2 rises to 4 because level 3 was won, and
    // level 4 is added as the open one.
    EXPECT_EQ(Repaired({Won(0, 100), Won(3, 300), Won(1, 0)}, 2), "4 won: 0*100 1*200 2***250 3*300 4?");
    // The same wins in index order and with a count of 3 give other estimates: 50 is half of 100,
    // and 25 is half of that.
    EXPECT_EQ(Repaired({Won(0, 100), Won(1, 0), Won(3, 300)}, 3), "4 won: 0*100 1*50 2***25 3*300");
    // An uncompleted level below a won one becomes a win with (10 + 30) / 2 = 20 points. The
    // uncompleted level 3 stays open and loses its two stars.
    EXPECT_EQ(Repaired({Won(0, 10),
                        {.level_index = 1},
                        Won(2, 30),
                        {.level_index = 3, .is_completed = false, .stars_count = 2, .score = 40}},
                       2),
              "3 won: 0*10 1***20 2*30 3?");
    // The estimate here is 350, the middle of 200 and 500, and not 300, the middle of the direct
    // neighbours.
    EXPECT_EQ(Repaired({Won(0, 200), Won(1, 0), Won(2, 400), Won(3, 500), Won(4, 600)}, 4),
              "5 won: 0*200 1*350 2*400 3*500 4*600");
    // With two levels, the records at -1 and 2 are dropped and the count of 3 falls to 2. Level 1
    // gets half of 8, and no open level is added past the end.
    EXPECT_EQ(Repaired({Won(-1, 5), Won(0, 8), Won(1, 0), Won(2, 9)}, 3, 2), "2 won: 0*8 1*4");
    // Without any record the count drops to 0, while the old count still yields an open record for
    // level 7.
    EXPECT_EQ(Repaired({}, 7), "0 won: 7?");
}

TEST_F(Migrations, SurviveADamagedIndexAndAMissingConfig) {
    // The record at INT_MAX is dropped and must not make the repair fill all indices up to it.
    // Level 1 is added in its place with 8 / 2 = 4 points.
    EXPECT_EQ(Repaired({Won(0, 8), Won(INT_MAX, 9)}, 1, 2), "2 won: 0*8 1***4");
    // An empty level list sets no upper bound, so both wins are kept.
    EXPECT_EQ(Repaired({Won(0, 8), Won(1, 9)}, 2, 0), "2 won: 0*8 1*9");
}

TEST_F(Migrations, ComputeMissingScoresAndConvertTheCampaignToItsNewFormat) {
    const auto profile = Profile(R"({"VersionManager": {"all_installed_versions": ["3.2.23.9"]},
        "CampaignGameModeFacade": {"completed_levels_count": 1, "max_ms_no": 60,
                                   "completed_levels": [{"level_index": 0, "is_completed": true}]}})");
    // The migrations write into the profile although it is passed as const, so the same object is
    // read below.
    EXPECT_TRUE(Migrate(profile).contains("CampaignGameModeFacade"));
    const auto campaign = profile.Get<sudoku::campaign::CampaignGameModeUserDataProvider>("CampaignGameModeFacade");
    EXPECT_EQ(campaign.CompletedLevelsCount(), 1);
    EXPECT_EQ(campaign.CocosMaxMsNo(), 60);
    // One won level and the open one after it.
    ASSERT_EQ(campaign.AllLevels().size(), 2u);
    const Record& first = campaign.AllLevels().at(0);
    EXPECT_TRUE(first.score > 0 && first.fixed_score_in_migration && first.attempts_count == 1);

    // It was saved, and the record of the versions was not.
    EXPECT_FALSE(Migrate(profile).contains("CampaignGameModeFacade"));
}

TEST_F(Migrations, LeaveANewerProfileAlone) {
    EXPECT_THAT(Migrate(Profile(R"({"VersionManager":
        {"all_installed_versions": ["3.2.20", "3.2.24"], "migration_version": "3.2.20"}})")),
                IsEmpty());
    // A version that can't be parsed stops the migration with an exception instead of counting as
    // an old one.
    EXPECT_THROW(Migrate(Profile(R"({"VersionManager": {"migration_version": "old"}})")), engine::FormatError);
}

TEST_F(Migrations, UnlockWhatThePlayerHasPassedAlready) {
    using game_foundation::features_activator::FeatureUserDataModel;
    const auto& hint =
        *game.Get<economy::boosters::IBoostersUnlockModuleFacade>().GetBoosterUnlockData(BoosterType::Hint);
    // Builds a fresh profile on each call, so no progress value is affected by a previous one.
    const auto at = [&](int progress) {
        const auto profile =
            Profile(R"({"CampaignGameModeFacade": {"completed_levels_count": )" + std::to_string(progress) + "}}");
        Migrate(profile);
        return profile;
    };
    const auto steps = [&](int progress) {
        return at(progress)
            .GetNestedRepository("TutorialGraphScenarioController")
            .Get("completed_steps", std::vector<std::string>());
    };
    // A feature is open when its last element is active, and closed when it wasn't saved at all. A
    // saved feature needs at least one element here.
    const auto is_open = [&](int progress, const std::string& feature) {
        const auto saved =
            at(progress).GetNestedRepository("FeaturesActivator").GetArray<FeatureUserDataModel>("features_user_data");
        const auto found = std::ranges::find(saved, feature, &FeatureUserDataModel::feature_name);
        return found != saved.end() && found->feature_elements.back().is_active;
    };
    EXPECT_THAT(steps(0), IsEmpty());
    EXPECT_THAT(steps(12), ElementsAre("core_gameplay", "delete_selected_number", "draft_number"));
    EXPECT_FALSE(is_open(0, "GameWindowHud"));
    EXPECT_TRUE(is_open(1, "GameWindowHud"));
    // The limit is inclusive: one level short keeps the feature closed, the exact progress opens
    // it.
    EXPECT_FALSE(is_open(hint.required_progress - 1, hint.feature_names.at(0)));
    EXPECT_TRUE(is_open(hint.required_progress, hint.feature_names.at(0)));

    // Nobody is spared the lesson of a booster that he has yet to get.
    const std::tuple<int, const char*, const char*> lessons[]{{13, "booster_hint", "BoosterHint"},
                                                              {21, "booster_cell_check_magic_eye", "BoosterMagicEye"},
                                                              {35, "booster_quick_pick", "BoosterQuickPick"},
                                                              {44, "booster_cell_check", "BoosterCelLCheck"},
                                                              {51, "booster_magic_lamp", "BoosterMagicLamp"}};
    // Each lesson has to appear exactly at its progress and as the latest step: at 12 the last one
    // is "draft_number", at 13 it is "booster_hint".
    for (const auto& [progress, step, feature] : lessons) {
        EXPECT_NE(steps(progress - 1).back(), step);
        EXPECT_EQ(steps(progress).back(), step);
        EXPECT_TRUE(is_open(progress, feature)) << feature;
    }
}

TEST_F(Migrations, OpenWhatBelongsToPassedLevelsAtEveryStart) {
    using game_foundation::features_activator::IFeaturesActivator;
    auto& boosters = game.Get<economy::boosters::IBoostersUnlockModuleFacade>();
    const auto next = *boosters.GetBoosterUnlockData(BoosterType::MagicEye);
    game.Get<sudoku::campaign::ICampaignGameModeFacade>().ResetToLevel(next.required_progress);
    const auto are_open_after_restart = [&] {
        // The amount is taken before the restart and compared after it, because opening a feature
        // again must not hand out its boosters a second time.
        const int hints = game.Get<economy::boosters::IBoosterStorageFacade>().GetAmount(BoosterType::Hint);
        game.Run(1);
        game.Kill();
        game.Start();
        EXPECT_EQ(game.Get<economy::boosters::IBoosterStorageFacade>().GetAmount(BoosterType::Hint), hints);
        std::string open;
        for (const auto& feature : game.Get<IFeaturesActivator>().FeaturesData())
            if (game.Get<IFeaturesActivator>().IsFeatureInFinalState(feature.feature_name))
                open += feature.feature_name + " ";
        return open;
    };
    // The names follow the order of FeaturesData, each with a trailing space. BoosterMagicEye is
    // absent although the campaign stands exactly at its required progress.
    const std::string all_passed = "BoosterHint BoosterQuickPick BoosterCelLCheck StartWindowBooster GameWindowHud ";
    EXPECT_EQ(are_open_after_restart(), all_passed);

    // A config of one day knew no elements.
    auto& features = game.Get<IFeaturesActivator>();
    features.SetMemento(
        Profile(R"({"features_user_data": [{"feature_name": "GameWindowHud", "feature_elements": []}]})"));
    // Raised by hand so that listeners learn of the replaced state before the next restart.
    features.MementoChanged.Raise(features);
    EXPECT_EQ(are_open_after_restart(), all_passed);
    // Fetched anew, since the reference above belongs to the program that was killed. The empty
    // element list has been filled again.
    EXPECT_TRUE(game.Get<IFeaturesActivator>().IsFeatureElementActive("GameWindowHud", "Settings"));
}

// Somebody has played here and logged out. Another person is about to log in, in the middle of the run.
struct MigrationsOfTheNextPlayer : Migrations {
    MigrationsOfTheNextPlayer() {
        LogIn(game);
        WinUpTo(5);
        game.Run(12);
        game.Get<social::facebook::IFacebookWrapperManager>().Logout();
        // The account is linked to another profile only after the logout, so the first player's
        // progress isn't touched and the next login with the same token leads elsewhere.
        const std::string account = stand_ins::backend::Fingerprint(stand_ins::people::SocialNetwork::Token());
        Server().Change("accounts")["facebook:" + account] = "mara";
    }
    stand_ins::backend::State& Server() { return game.Get<stand_ins::backend::Backend>().GetState(); }
    // The highest level reached in the running game. Within this fixture the name hides the config
    // struct.
    int Levels() { return game.Get<sudoku::campaign::ICampaignGameModeFacade>().MaxLevelIndex(); }
    // Does nothing if the level is reached already. The loop ends only because every completed
    // level raises the highest index.
    void WinUpTo(int level_index) {
        while (Levels() < level_index)
            game.Get<sudoku::campaign::ICampaignGameModeFacade>().CompleteCurrentLevel(500, 2, 60);
    }
    bool KnowsLesson(const std::string& step) {
        return game.Get<tutorial::steps::TutorialGraphDataRepositoryStorage>().IsStepCompleted(step);
    }
    // She plays on to their level, and the program is started again.
    void ExpectQuickPicksAfterARestart() {
        using namespace economy::boosters;
        // A copy, as it is still needed after the program it came from has been killed.
        const auto unlock = *game.Get<IBoostersUnlockModuleFacade>().GetBoosterUnlockData(BoosterType::QuickPick);
        WinUpTo(unlock.required_progress);
        game.Run(1);
        game.Kill();
        game.Start();
        game.Open(window_layer::ScenarioType::StartLevel, screens::StartLevelWindowScenarioModel{Levels()});
        game.TapOn("StartLevel/Play");
        EXPECT_EQ(game.TopWindow(), "BoosterUnlock");
        // The exact starting amount shows that the boosters were granted once, neither withheld
        // nor doubled.
        EXPECT_EQ(game.Get<IBoosterStorageFacade>().GetAmount(BoosterType::QuickPick), unlock.boosters_on_start);
    }
};

TEST_F(MigrationsOfTheNextPlayer, LeaveSomebodyNewAllBoostersAndLessonsThatAreToCome) {
    LogIn(game);
    // The five levels of the previous player must not carry over.
    ASSERT_EQ(Levels(), 0);
    ExpectQuickPicksAfterARestart();
    // Levels won in this edition don't mark a lesson as learned, not even after a restart.
    EXPECT_FALSE(KnowsLesson("draft_number"));
}

TEST_F(MigrationsOfTheNextPlayer, BringSomebodyOverFromThePreviousEditionOnce) {
    Server().Change("profiles")["mara"] = engine::ReadJson(R"({"token": "of the previous edition", "document":
        {"CampaignGameModeFacade": {"completed_levels_count": 7, "completed_levels": [
            {"level_index": 6, "is_completed": true, "stars_count": 2, "score": 90}]}}})");
    LogIn(game);
    // The count of 7 is kept although only level 6 has a record.
    ASSERT_EQ(Levels(), 7);
    EXPECT_TRUE(game.Get<economy::boosters::IBoostersUnlockModuleFacade>().IsBoosterUnlocked(BoosterType::CellCheck));
    EXPECT_TRUE(KnowsLesson("delete_selected_number"));
    ExpectQuickPicksAfterARestart();
    EXPECT_TRUE(KnowsLesson("delete_selected_number"));
    // The restart adds no lessons for levels won since the login, while those granted on arrival
    // remain.
    EXPECT_FALSE(KnowsLesson("draft_number"));
}

} // namespace
} // namespace app::saving
