#include "engine/data/json.h"
#include "game/ads/api/ad_manager.h"
#include "game/app/api/server_configs.h"
#include "game/game_foundation/custom_events/custom_events.h"
#include "game/screens/api/game_window.h"
#include "game/social/social_features/manager.h"
#include "game/social/statistics/controllers.h"
#include "stand_ins/people/games_service.h"
#include "tests/game/played_level.h"

namespace social::social_features {
namespace {

using economy::boosters::BoosterType;
using engine::TimeSpan;
using engine::outside::SignInStatus;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using enum statistics::StatisticValueType;

class Achievements : public testing::Test {
protected:
    auto& Service() { return game.Get<stand_ins::people::GamesService>(); }
    auto& Campaign() { return game.Get<sudoku::campaign::ICampaignGameModeFacade>(); }
    auto& Statistics() { return game.Get<statistics::IStatisticCollectionFacade>(); }
    // A statistic without a value reads -1, which sets it apart from a count of 0.
    int Statistic(statistics::StatisticValueType type) { return Statistics().GetCurrentValue<int>(type).value_or(-1); }
    void Win(int levels, int score = 100) {
        while (levels-- > 0) Campaign().CompleteCurrentLevel(score, 2, 60);
        game.Run(0.1f);
    }
    void Pass(TimeSpan time) {
        game.LeaveFor(time);
        game.Run(1.1f);
    }
    void Restart() {
        game.Close();
        game.Start();
    }

    std::vector<AchievementDataModel> Packaged() {
        // The expected ids come from the config that the game itself reads, so an achievement
        // added there is demanded here too. The list is returned as a copy and may be used after a
        // Restart.
        const auto config = game.Get<app::server_configs::IServerConfigsManager>().GetConfig<SocialFeaturesConfigModel>(
            "social_features_config");
        return config.GetAchievementsPlatformModel("GooglePlay")->achievements;
    }
    // The window before a level does this, and has tests of its own.
    void UnlockBoosters() {
        for (const BoosterType booster : economy::boosters::BoosterUtils::AllBoosterTypes)
            game.Get<economy::boosters::IBoostersUnlockModuleFacade>().UnlockBooster(booster);
    }

    PlayedGame game;
};

TEST_F(Achievements, TheThirdLevelUnlocksTheFirstAchievementAndTheLeaderboardHasTheScore) {
    std::vector<std::string> told;
    const auto bus = game.Get<game_foundation::custom_events::ICustomEventsManager>().CustomEvent.Subscribe(
        [&](const auto& event, auto&) {
            if (event.event_type == game_foundation::custom_events::CustomEventTriggerType::AchievementUnlocked)
                told.push_back(event.params->Find("achievement_name")->template As<std::string>());
        });
    game.TapOn("StartGame/Play");
    for (int level = 0; level < 3; ++level) {
        EXPECT_THAT(told, IsEmpty());
        SolveLevel(game);
        game.TapOn("WinLevel/Next");
    }
    EXPECT_THAT(told, ElementsAre("first_sprout"));

    Restart();
    game.TapOn("StartGame/Play");
    game.TapOn("MainMenu/Leaderboards");
    game.TapOn("SocialFeatures/Leaderboard");
    game.Run(0.5f);
    ASSERT_GT(TotalScore(Campaign()), 0);
    EXPECT_EQ(game.TextOf("StandInPanel/Row3"), "You Place 4 " + engine::ToText(TotalScore(Campaign())));
    game.SavePicture("friends/leaderboard");
    game.PressBack();
    game.TapOn("SocialFeatures/Achievements");
    game.Run(0.5f);
    EXPECT_EQ(game.TextOf("StandInPanel/Row0"), "First sprout Solve 3 levels.");
    game.SavePicture("friends/achievements");
}

TEST_F(Achievements, AModestPlayerReachesEveryPackagedAchievement) {
    auto& boosters = game.Get<economy::boosters::IBoosterStorageFacade>();
    UnlockBoosters();
    // A modest player: thirteen levels a day, each without a time bonus.
    for (int day = 0; day < 21; ++day) {
        Win(13, 950);
        // This level was already won with 950, so 1000 adds 50 to the total. A day brings 13 * 950
        // + 50 = 12400, and the 21 days 260400.
        Campaign().CompleteLevel(day, 1000, 3, 50);
        boosters.Add(BoosterType::MagicEye, 1, {});
        boosters.Use(BoosterType::MagicEye, {});
        Pass(TimeSpan::Days(1));
    }
    const auto packaged = Packaged();
    for (const auto& achievement : packaged) EXPECT_THAT(Service().Unlocked(), Contains(achievement.achievement_id));
    EXPECT_EQ(Service().Score(), 21 * (13 * 950 + 50));

    // Every start reports each once more, but for that of the first week, which is over. The service's own list has
    // them all.
    game.log.Clear();
    Restart();
    EXPECT_EQ(game.log.Count(engine::LogChannel::Plain, "Successfully unlocked"), packaged.size() - 1);
    game.Get<ISocialFeaturesManager>().OpenGameCenterWindow();
    game.Run(0.5f);
    EXPECT_EQ(game.TextOf("StandInPanel/Text"), "Unlocked: " + engine::ToText(packaged.size()));
}

TEST_F(Achievements, PlayingByTapsUnlocksEveryPackagedAchievement) {
    if (!LONG_RUNS) GTEST_SKIP() << "plays 260 levels";
    const auto play = [&](int index, float seconds_of_thought, bool uses_eye) {
        using namespace sudoku::campaign;
        const auto flow = game.Get<IGameFlowModuleFacade>().CreateGameFlowController(
            GameModeType::Campaign, Campaign().Levels().at(index).id, index);
        game.Open(window_layer::ScenarioType::Game, screens::GameWindowScenarioModel{flow});
        WaitForBoard(game);
        if (uses_eye) game.TapOn("Game/Boosters/MagicEye");
        game.Run(seconds_of_thought);
        SolveLevel(game);
        // A failed ASSERT leaves only the lambda; HasFailure in the loop below keeps the remaining
        // levels from being played.
        ASSERT_TRUE(game.RunUntil([&] { return game.Sees("WinLevel/Next"); })) << "level " << index + 1;
        Restart();
    };
    game.Get<ads::IAdManager>().SetIsAvailable(false);
    UnlockBoosters();
    // One eye for each of the levels with index 30 to 49.
    game.Get<economy::boosters::IBoosterStorageFacade>().Add(BoosterType::MagicEye, 20, {});
    for (int index = 0; index < 250 && !HasFailure(); ++index) {
        // The first ten levels are solved after 30 seconds and then again at once, so that the
        // second score can be better. They turn 250 levels into 260. A day passes after every
        // twelfth index, 20 times in all.
        play(index, index < 10 ? 30 : 0, index >= 30 && index < 50);
        if (index < 10) play(index, 0, false);
        if (index % 12 == 11) Pass(TimeSpan::Days(1));
    }
    for (const auto& achievement : Packaged()) EXPECT_THAT(Service().Unlocked(), Contains(achievement.achievement_id));
    EXPECT_EQ(Service().Score(), TotalScore(Campaign()));
}

TEST_F(Achievements, AnAchievementWhoseReportFailedIsSentWithTheNextOne) {
    Service().behaviour.reports_fail = true;
    Win(3);
    Service().behaviour.reports_fail = false;
    // Nine levels reach no further achievement, so nothing is sent and the third level's stays
    // unreported. The tenth win brings both.
    Win(6);
    EXPECT_THAT(Service().Unlocked(), IsEmpty());
    Win(1);
    EXPECT_THAT(Service().Unlocked(), ElementsAre("Levels_3", "Levels_10"));
}

TEST_F(Achievements, APlayerWhoIsSignedOutReportsNothingAndIsAskedToSignInByTheScreens) {
    Service().behaviour.sign_in = SignInStatus::Canceled;
    Service().Authenticate().Detach();
    Win(3);
    EXPECT_THAT(Service().Unlocked(), IsEmpty());
    EXPECT_EQ(Service().Score(), 0);
    // The first opening meets the refused sign-in and shows no panel. The answer is changed at the
    // end of that pass, so the second opening succeeds.
    for (const bool is_shown : {false, true}) {
        game.Get<ISocialFeaturesManager>().OpenLeaderboardsWindow();
        game.Run(0.5f);
        EXPECT_EQ(game.Sees("StandInPanel"), is_shown);
        Service().behaviour.sign_in = SignInStatus::Success;
    }
    Restart();
    game.Run(0.5f);
    EXPECT_THAT(Service().Unlocked(), ElementsAre("Levels_3"));
}

TEST_F(Achievements, TheFirstWeekEndsAfterSevenDays) {
    // One win short of the twenty. The twentieth comes after 7.6 days, and neither it nor the win
    // after a restart may count for the first week.
    Win(19);
    Pass(TimeSpan::Days(7.6));
    Win(1);
    Restart();
    Win(1);
    EXPECT_THAT(Service().Unlocked(), Not(Contains("FirstWeek_20")));
    EXPECT_EQ(game.Get<AchievementsFactory>().CreateAchievement({.achievement_type = AchievementType(8)}), nullptr);
}

// --- the statistics that they read ---

TEST_F(Achievements, StatisticsCountCoinsEyesAndBetterScoresOverRestarts) {
    auto& coins = game.Get<game_foundation::user_data::IUserProfileDataProvider>().Coins();
    // The steps are +100, +50, 0 and -60: 150 obtained and 60 spent. A value set to itself counts
    // as neither.
    for (const int amount : {100, 150, 150, 90}) coins.SetValue(amount, {});
    auto& boosters = game.Get<economy::boosters::IBoosterStorageFacade>();
    for (const BoosterType booster : {BoosterType::Hint, BoosterType::MagicEye}) {
        boosters.Add(booster, 3, {});
        boosters.Use(booster, {});
    }
    // The first score has nothing to improve on and the equal one does not count, so only 120 is
    // an improvement.
    for (const int score : {100, 100, 120}) Campaign().CompleteLevel(0, score, 1, 60);
    Restart();
    EXPECT_EQ(Statistic(GoldObtainedCount), 150);
    EXPECT_EQ(Statistic(GoldSpentCount), 60);
    EXPECT_EQ(Statistic(MagicEyeBoosterUsedCount), 1);
    EXPECT_EQ(Statistic(ScoreImprovedCount), 1);
    // Looks at the saved text itself, with the number as a string and the space after the date,
    // because the checks above would pass with any form that can be read back.
    EXPECT_THAT(engine::WriteJson(Statistics().GetMemento().GetRawDictionary()),
                testing::AllOf(HasSubstr(R"({"value_type":"GoldSpentCount","min_value":{"value_coefficient":"0")"),
                               HasSubstr(R"("snapshots":[],"last_player_date":"01.06.2026 )")));
}

TEST_F(Achievements, ADayWithoutAWinEndsTheRowAndDaysPlayedCountAtStarts) {
    Win(2);
    Pass(TimeSpan::Days(1));
    Win(1);
    Pass(TimeSpan::Days(1));
    // Wins on two days running make 2. The third day has no win, but as long as it lasts the row
    // stands; it falls to 0 on the fourth, while the highest value is kept.
    EXPECT_EQ(Statistic(SolvedPuzzlesDaysRow), 2);
    Pass(TimeSpan::Days(1));
    EXPECT_EQ(Statistic(SolvedPuzzlesDaysRow), 0);
    EXPECT_EQ(Statistics().GetStatisticData(SolvedPuzzlesDaysRow)->MaxValue().ToDouble(), 2);

    // Three days have gone by, yet only starts count. The first restart adds the new day, and the
    // second, on the same day, adds nothing.
    EXPECT_EQ(Statistic(DaysPlayedCount), 1);
    Restart();
    Restart();
    EXPECT_EQ(Statistic(DaysPlayedCount), 2);
}

TEST(Statistics, SnapshotsTellWhatWasAddedSince) {
    const std::vector<statistics::IStatisticController*> nobody;
    statistics::StatisticCollectionFacade facade(nobody), loaded(nobody);
    constexpr auto snapshot = statistics::StatisticSnapshotType::Unknown;
    EXPECT_EQ(facade.GetSnapshotValueDelta<int>(snapshot, GoldSpentCount), std::nullopt);
    facade.SetValue(GoldSpentCount, 2.5f);
    // With no snapshot to subtract, the whole value is the difference. As a whole number 2.5 reads
    // 2 and, further down, 3.5 reads 4: halves go to the even neighbour.
    EXPECT_EQ(facade.GetSnapshotValueDelta<int>(snapshot, GoldSpentCount), 2);
    facade.CreateSnapshot(snapshot);
    facade.IncValue(GoldSpentCount, 1);

    loaded.SetMemento(facade.GetMemento());
    EXPECT_EQ(loaded.GetCurrentValue<int>(GoldSpentCount), 4);
    // The snapshot has come over with the memento: 3.5 now less 2.5 then.
    EXPECT_EQ(loaded.GetSnapshotValueDelta<float>(snapshot, GoldSpentCount), 1);
    loaded.Clear();
    EXPECT_FALSE(loaded.GetCurrentValue(GoldSpentCount) || loaded.HasSnapshot(snapshot));
}

} // namespace
} // namespace social::social_features
