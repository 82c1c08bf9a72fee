// The whole game with the real profile and the server's stand-in.
#include <gmock/gmock.h>

#include <future>
#include <thread>

#include "engine/data/json.h"
#include "engine/device/device.h"
#include "engine/files/flushing.h"
#include "game/app/api/app_review.h"
#include "game/app/api/choose_progress.h"
#include "game/app/api/library_modules.h"
#include "game/app/api/quit.h"
#include "game/app/api/saving.h"
#include "game/app/api/sessions.h"
#include "game/economy/api/boosters.h"
#include "game/events/api/daily_spin.h"
#include "game/events/api/daily_sudoku.h"
#include "game/events/api/mobile_notifications.h"
#include "game/game_analytics/ab_tests/ab_tests_manager.h"
#include "game/game_foundation/features_activator/features.h"
#include "game/game_foundation/user_data/currencies.h"
#include "game/sound/api/haptics.h"
#include "game/sound/api/sound_manager.h"
#include "game/sudoku/api/game_progress.h"
#include "game/sudoku/api/module.h"
#include "library/core/io/hash_utils.h"
#include "stand_ins/backend/backend.h"
#include "tests/game/full_disk.h"
#include "tests/game/played_level.h"

namespace app::saving {
namespace {

namespace fs = std::filesystem;
using core::serialize::IMementoController;

// Each test gets its own started PlayedGame. The helpers change the game through its services, or
// the backend's state behind its back, and the tests then run frames, since saving and sending
// happen only as time passes.
struct SavedGame : testing::Test {
    auto& Coins() { return game.Get<game_foundation::user_data::IUserProfileDataProvider>().Coins(); }
    auto& Campaign() { return game.Get<sudoku::campaign::ICampaignGameModeFacade>(); }
    // Completes the current level as many times as asked, and zero or less does nothing. No frames
    // run here, so a test that needs the result saved must step the game afterwards.
    void Win(int levels) {
        while (levels-- > 0) Campaign().CompleteCurrentLevel(500, 2, 60);
    }
    // The step before the kill gives changes made just now a frame in which to be saved. Tests
    // that must do without that frame call Kill and Start themselves.
    void Restart() {
        game.Step();
        game.Kill();
        game.Start();
    }

    // Asks the services for whatever is registered as a memento controller, so a new feature joins
    // the comparisons without being named here.
    const std::vector<IMementoController*>& Features() { return game.Program().services.GetAll<IMementoController>(); }
    // Takes a snapshot of all features as JSON by memento name. Two features sharing a name would
    // overwrite each other in the map, so names have to be unique.
    std::map<std::string, std::string> Texts() {
        std::map<std::string, std::string> texts;
        for (IMementoController* const feature : Features())
            texts[feature->MementoName()] = engine::WriteJson(feature->GetMemento().GetRawDictionary());
        return texts;
    }

    // To be changed as another device would.
    engine::Dictionary& OnServer() {
        // Returns the live entries of the only profile. With none or several it throws, so that a
        // test can't edit the wrong player unnoticed.
        auto& profiles = game.Get<stand_ins::backend::Backend>().GetState().Change("profiles");
        if (profiles.size() != 1) throw engine::StateError("the server has not one player");
        return profiles.begin()->second.Entries();
    }
    engine::Value& LevelsOnServer() {
        return OnServer()["document"].Entries()["CampaignGameModeFacade"].Entries()["completed_levels_count"];
    }
    static fs::path Folder() { return engine::files::DataFolder() / "ApplicationModules" / "DataProfile"; }

    PlayedGame game;
};

// Whoever adds a saved feature lets the player use it here.
TEST_F(SavedGame, EveryFeatureComesBackAsItWasAfterARestartAndAfterAReplacedProfile) {
    // Taken before anything is played, as the baseline that the later snapshot must differ from.
    const auto at_first = Texts();
    Win(30);
    Coins().SetValue(1234, {});
    game.Get<economy::boosters::IBoosterStorageFacade>().Add(economy::boosters::BoosterType::Hint, 7, {});
    game.Get<game_foundation::features_activator::IFeaturesActivator>().ApplyFinalState();
    // Set to the opposite of its present value, so that it differs from the default whichever that
    // is.
    game.Get<sudoku::ISudokuModuleFacade>().ChangeAutoRemoveNotesState(
        !game.Get<sudoku::ISudokuModuleFacade>().AutoRemoveNotes().Value());
    game.Get<sound::ISoundManager>().SetIsMusicEnabled(false);
    game.Get<sound::IHapticModuleFacade>().SetEnabledState(true);
    game.Get<app_review::IAppReviewFacade>().ShowLater(30);
    game.Get<choose_progress::IChooseProgressModuleFacade>().ChooseProgress(
        choose_progress::ChooseProgressTypes::Current, choose_progress::Chosen::ByPlayer);
    auto& puzzle = game.Get<events::daily_sudoku::IDailySudokuFacade>();
    puzzle.ValidateFeature();
    puzzle.LaunchLevel();
    auto& wheel = game.Get<events::daily_spin::IDailySpinFacade>();
    // The spin is not awaited here; the frames run further down give it time to finish.
    wheel.GetSpinController(events::daily_spin::SpinPriceType::Free)->Spin(wheel.GetPossibleSpinRewards()).Detach();
    game.Get<events::mobile_notifications::IMobileNotificationsFacade>().SetIsBlockNotifications(true);
    auto& ab_tests = game.Get<game_analytics::ab_tests::AbTestsManager>();
    // One group with 100 percent leaves nothing to chance in the draw.
    ab_tests.Initialize({.tests = {{.id = "shop", .groups = {{.id = "bold", .distribution_percent = 100}}}}});
    ab_tests.ValidateTests();
    // Long enough to count as playing offline.
    engine::device::SetReachability(engine::device::Reachability::None);
    // 400 frames of 0.25 seconds make 100 seconds without a connection.
    for (int frame = 0; frame < 400; ++frame) game.World().Step(0.25f);
    game.Run(2);
    auto played = Texts();
    // If playing had changed nothing, the comparisons below would pass without proving anything.
    ASSERT_NE(played, at_first);

    // With their configs, as when another device has played further.
    for (IMementoController* const feature : Features()) feature->Stop();
    // All features have stopped before the first gets its memento, and all have theirs before the
    // first runs again, so none runs beside another that still holds old data. The mementos are
    // parsed anew from the text, not shared with the live ones.
    for (IMementoController* const feature : Features())
        feature->SetMemento(
            core::serialize::DataRepository(engine::ReadJson(played[feature->MementoName()]).SharedEntries()));
    for (IMementoController* const feature : Features()) feature->Run();
    EXPECT_EQ(Texts(), played);

    // Before they get them, as at every start.
    for (const std::string session : {"2", "3"}) {
        Restart();
        // The one entry that may differ: the first start was session 1, so the two restarts give 2
        // and 3. The text is compared as it stands, so it must be written just as WriteJson does,
        // without spaces.
        played["SessionNumberStorage"] = R"({"session_number":)" + session + "}";
        EXPECT_EQ(Texts(), played);
    }
}

TEST_F(SavedGame, AGameAtRestSavesNothing) {
    // Lets the changes that belong to the start itself pass before anyone listens.
    game.Run(2);
    // Keeps the subscriptions alive while the game runs on. As a local it is gone before the
    // fixture's game is.
    engine::Subscriptions changes;
    for (IMementoController* const feature : Features())
        changes += feature->MementoChanged.Subscribe([](auto& changed) { ADD_FAILURE() << changed.MementoName(); });
    game.Run(20);
}

TEST_F(SavedGame, TheLibrariesHearTheTrueSessionNumber) {
    Restart();
    auto& modules = *game.Get<library_modules::IMasterModuleController>().GetModule();
    EXPECT_EQ(modules.GetObserver().GetParameter(core::modules::keys::session_number), 2);
}

// The 10 is saved by a frame before the transaction starts. The transaction is never ended, so
// although Restart steps once more, the 20 must not reach the file.
TEST_F(SavedGame, HalfATransactionIsNotKept) {
    const ITransactionHolder lesson;
    Coins().SetValue(10, {});
    game.Step();
    game.Get<ITransactionsStorage>().StartTransaction(&lesson);
    Coins().SetValue(20, {});
    Restart();
    EXPECT_EQ(Coins().Value(), 10);
}

TEST_F(SavedGame, WhatChangesAtTheQuitIsKept) {
    auto& quit = game.Get<quit::IApplicationQuitManager>();
    const auto farewell = quit.ApplicationQuit.Subscribe([&] { Coins().SetValue(77, {}); });
    quit.Quit();
    EXPECT_TRUE(game.World().IsQuitting());
    // Killed directly instead of through Restart, whose extra frame could save the 77 and hide a
    // quit that doesn't.
    game.Kill();
    game.Start();
    EXPECT_EQ(Coins().Value(), 77);
}

TEST_F(SavedGame, TheDeviceThatPlayedFurtherWins) {
    Win(5);
    // The device stands at 5 levels. In the first round the server has 3 and the device's 5 stays;
    // in the second the server has 9, which replaces the 5 on the device.
    for (const auto& [elsewhere, kept] : {std::pair(3, 5), {9, 9}}) {
        game.Run(12);
        OnServer()["document"].Entries()["CampaignGameModeFacade"] =
            engine::Dictionary{{"completed_levels_count", elsewhere}};
        // A token the game did not receive marks the profile as written by someone else. It
        // differs between the rounds, so the second is noticed as well.
        OnServer()["token"] = "of another device at " + std::to_string(elsewhere);
        // It is found out at the next sign-in.
        game.Get<stand_ins::backend::Backend>().ExpireSessions();
        // Gives the game something to send once its session has expired.
        Coins().ChangeValue(1, {});
        game.Run(20);
        EXPECT_EQ(Campaign().MaxLevelIndex(), kept);
        EXPECT_EQ(LevelsOnServer().ToInt64(), kept);
    }
}

TEST_F(SavedGame, AProfileOfAnEarlierEditionArrivesLateAndStays) {
    game.Run(12);
    OnServer()["document"] = engine::ReadJson(R"({"CampaignGameModeFacade": {"completed_levels_count": 7,
        "completed_levels": [{"level_index": 6, "is_completed": true, "stars_count": 2, "score": 90}]}})");
    OnServer()["token"] = "of the earlier edition";
    // The edit must be kept by the backend before Restart kills the program it runs in.
    game.Get<stand_ins::backend::Backend>().GetState().SaveChanges();
    // The first start takes the profile over; the other two show that it is not lost again once
    // the device has its own copy.
    for (int start = 0; start < 3; ++start) {
        Restart();
        game.Run(12);
        EXPECT_EQ(Campaign().MaxLevelIndex(), 7);
        // Stops the test here if there is no data, because the next line dereferences it. Level
        // indices count from 0, so index 6 is the seventh level.
        ASSERT_TRUE(Campaign().TryGetLevelUserData(6));
        EXPECT_EQ(Campaign().TryGetLevelUserData(6)->stars_count, 2);
    }
}

TEST_F(SavedGame, ADamagedFileIsKeptAsideAndNothingIsLost) {
    Win(12);
    Coins().SetValue(345, {});
    // Long enough for both the device and the server to have the 12 levels before the file is
    // spoiled.
    game.Run(12);
    game.ExpectError("profile is lost");
    game.ExpectError("LocalUserProfile is damaged");
    fs::path file;
    // The file is named by a hash of its key, so it is found by computing the same hash.
    for (const auto& entry : fs::recursive_directory_iterator(Folder()))
        if (entry.path().filename() == core::io::HashUtils::FastGuid("LocalUserProfile")) file = entry.path();
    const fs::path aside = file.string() + ".damaged";
    const std::string whole = engine::files::ReadFile(file).value();
    // A cut near the middle, a short piece and plain rubbish. The division comes first, so the
    // first cut falls on an even length: 1003 / 4 * 2 is 500.
    for (const std::string& damaged :
         {whole.substr(0, whole.size() / 4 * 2), whole.substr(0, 101), std::string(300, 'x')}) {
        // The game must be down before the file is replaced, or it could write its own copy over
        // the damage.
        game.Kill();
        engine::files::WriteFile(file, damaged);
        game.Start();
        EXPECT_EQ(Campaign().MaxLevelIndex(), 12);
        EXPECT_EQ(Coins().Value(), 345);
        game.Run(12);
        // The file set aside holds the latest damage, so each round replaces that of the round
        // before.
        EXPECT_EQ(engine::files::ReadFile(aside), damaged);
        // A start on damaged data must not push a smaller profile to the server either.
        EXPECT_EQ(LevelsOnServer().ToInt64(), 12);
    }

    // With nothing left on the device, it comes back from the server.
    game.Kill();
    // Halves whatever lies in the folder, the file set aside included, so no local copy is left
    // whole.
    for (const auto& entry : fs::recursive_directory_iterator(Folder()))
        if (entry.is_regular_file()) fs::resize_file(entry.path(), entry.file_size() / 2);
    const engine::LogCapture complaints;
    game.Start();
    game.Run(20);
    EXPECT_EQ(Campaign().MaxLevelIndex(), 12);
    EXPECT_EQ(Coins().Value(), 345);
    EXPECT_EQ(LevelsOnServer().ToInt64(), 12);
}

TEST_F(SavedGame, AFullDiskIsLoggedAndCaughtUpWith) {
    const engine::LogCapture complaints;
    {
        // The disk is full until the end of this block, and has room again as soon as the object
        // goes.
        const FullDisk full;
        Win(3);
        game.Run(3);
    }
    EXPECT_GT(complaints.Count(engine::LogChannel::Error, "can't write"), 0);
    // Nothing new is won here: the levels refused before have to be written now that there is
    // room.
    game.Run(2);
    Restart();
    EXPECT_EQ(Campaign().MaxLevelIndex(), 3);
}

// The stand-in for the server keeps what it is told on the same disk.
TEST_F(SavedGame, WhatTheServerCouldNotKeepOnAFullDiskIsNotTakenAwayByIt) {
    const engine::LogCapture complaints;
    constexpr auto hint = economy::boosters::BoosterType::Hint;
    game.Run(12);
    game.Get<economy::boosters::IBoosterStorageFacade>().Add(hint, 7, {});
    // The device has saved it, and is about to tell the server.
    game.Run(0.03f);
    {
        const FullDisk full;
        game.Run(20);
    }
    game.Run(2);
    Restart();
    // The server may still answer with the profile from before the boosters. Checking only after
    // this run shows that such an answer doesn't take the 7 away.
    game.Run(20);
    EXPECT_EQ(game.Get<economy::boosters::IBoosterStorageFacade>().GetAmount(hint), 7);
}

TEST_F(SavedGame, ANewPlayerOnAFullDiskIsKnownToTheServer) {
    game.Kill();
    // With the data folder gone, the next start is that of a new player. The disk is filled only
    // afterwards, but before the start.
    fs::remove_all(engine::files::DataFolder());
    const engine::LogCapture complaints;
    const FullDisk full;
    game.Start();
    EXPECT_TRUE(game.RunUntil([&] { return game.Get<ISaveProgress>().IsSettled(); }, 30));
    // Killed while the disk is still full and the log still captured, because the fixture's game
    // outlives both locals.
    game.Kill();
}

TEST_F(SavedGame, OnAFullDiskThePlayerIsToldOnceThatNothingIsKept) {
    const engine::LogCapture complaints;
    const auto is_told = [&] { return game.Sees("NothingSaved"); };
    // Expects the notice within 15 seconds, closes it, and then makes another change that can't be
    // saved, which must not bring it back for 30 seconds.
    const auto expect_to_be_told_once = [&] {
        EXPECT_TRUE(game.RunUntil(is_told, 15));
        game.TapOn("NothingSaved/Ok");
        game.Settle();
        Win(1);
        EXPECT_FALSE(game.RunUntil(is_told, 30));
    };
    OpenLevel(game, 3);
    EXPECT_FALSE(game.RunUntil(is_told, 25));
    {
        const FullDisk full;
        Win(1);
        expect_to_be_told_once();
        // The timer must move on after the notice is closed, which shows that the level was
        // resumed.
        const std::string time = game.TextOf("Game/Timer");
        game.Run(2);
        EXPECT_NE(game.TextOf("Game/Timer"), time) << "the level does not go on";
    }
    const FullDisk full;
    // The notice counts once for each start, so the restarted game tells the player again.
    Restart();
    expect_to_be_told_once();
}

TEST_F(SavedGame, ADiskThatFillsUpAgainIsToldAgainButNotWhileTheNoticeIsOpen) {
    const engine::LogCapture complaints;
    // The disk has room again when this returns, so two calls are two separate failures.
    const auto fill_up = [&] {
        const FullDisk full;
        Win(1);
        game.Run(15);
    };
    OpenLevel(game, 3);
    for (int times = 0; times < 2; ++times) {
        fill_up();
        game.Run(2);
        // If this second failure queued a notice of its own, it would still be seen after the
        // single tap on Ok.
        fill_up(); // the notice is still open
        game.TapOn("NothingSaved/Ok");
        game.Run(2);
        EXPECT_FALSE(game.Sees("NothingSaved"));
    }
}

TEST_F(SavedGame, ADiskThatFillsUpInTheMiddleOfALevelIsToldUnlessItSoonHasRoomAgain) {
    const engine::LogCapture complaints;
    const auto is_told = [&] { return game.Sees("NothingSaved"); };
    const auto is_refused = [&] { return game.Get<ISaveProgress>().IsRefusedByDisk(); };
    // Enters the right number into the first unsolved cell, a change to the level's progress
    // without winning it.
    const auto enter_next = [&] {
        const int cell = UnsolvedCells(game).front();
        EnterNumber(game, cell, SolutionOf(game, cell));
    };
    OpenLevel(game, 3);
    {
        const FullDisk full;
        enter_next();
        EXPECT_TRUE(game.RunUntil(is_refused, 11));
        game.Run(7);
        // Gives the level up while its progress is still refused. With room again the refusal has
        // to end, though that progress is no longer there to be written.
        Campaign().CampaignGameProgressController().Stop();
    }
    game.Run(1.1f);
    EXPECT_FALSE(is_refused()) << "the level was given up";
    EXPECT_FALSE(game.RunUntil(is_told, 30));

    Restart();
    OpenLevel(game, 40);
    game.Run(15); // until only the level has anything left to save
    const FullDisk full;
    enter_next();
    // Looked up before the notice opens, so the taps below land where the player was entering
    // numbers.
    const engine::Vector2 number = game.PlaceOf(*game.Find("Game/Tray/3"));
    ASSERT_TRUE(game.RunUntil(is_told, 25));
    // Five taps 0.4 seconds apart go on for 2 seconds after the notice appears, and none may close
    // it.
    for (int taps = 0; taps < 5; ++taps) {
        game.Tap(number);
        game.Run(0.4f);
    }
    EXPECT_TRUE(is_told()) << "closed by a finger that still enters numbers";
}

// As while a film is copied to it.
TEST_F(SavedGame, ASlowDiskIsNotTakenForAFullOne) {
    // Holds up writes made on other threads until it is destroyed, while those on the main thread
    // pass. Jobs go to threads, so that a waiting write doesn't stop the frames.
    struct SlowDisk {
        SlowDisk() {
            const auto main_thread = std::this_thread::get_id();
            // The watcher gets its own shared future, which many writes can wait on at once.
            // get_future may be called only once for a promise.
            engine::files::SetWriteWatcher([=, end = end.get_future().share()](auto&, auto) {
                if (std::this_thread::get_id() != main_thread) end.wait();
            });
            engine::Waits::SetJobs(engine::Waits::Jobs::OnThreads);
        }
        // The order matters: the writes are released first, or FinishJobs would wait for them
        // forever, and the watcher is removed only when no job can still be in it.
        ~SlowDisk() {
            end.set_value();
            engine::Waits::FinishJobs();
            engine::Waits::SetJobs(engine::Waits::Jobs::Inline);
            engine::files::SetWriteWatcher({});
        }
        std::promise<void> end;
    };
    const SlowDisk slow;
    Win(1);
    EXPECT_FALSE(game.RunUntil([&] { return game.Sees("NothingSaved"); }, 30));
    // Shows that the write was really held up, so the missing notice is not due to a finished
    // save.
    EXPECT_FALSE(game.Get<ISaveProgress>().IsAllSafe());
}

TEST_F(SavedGame, IsPlayedInAFolderThatCannotBeWritten) {
    game.Kill();
    fs::remove_all(engine::files::DataFolder());
    // A plain file takes the place of the folder, so nothing can be created below that path.
    engine::files::WriteFile(engine::files::DataFolder(), "a file in the way");
    const engine::LogCapture complaints;
    game.Start();
    Win(3);
    game.Run(10);
    EXPECT_EQ(Campaign().MaxLevelIndex(), 3);
    EXPECT_GT(complaints.Count(engine::LogChannel::Error), 0);
    game.Kill();
}

} // namespace
} // namespace app::saving
