/*
 * Plays levels in a row of simulated program runs and checks what a later run finds of an earlier
 * one. The fixture owns a temporary folder and one Program at a time; NewRun replaces the Program,
 * so a level passes from run to run only through the files in that folder. The usual path is Play,
 * some moves, Leave to make the controller save, NewRun and Play again, with State compared before
 * and after. The record is kept twice, as a preferences entry and as a file of its own, and
 * several tests damage, swap or delete one of them.
 */
#include "game/sudoku/level/game_progress.h"

#include <gmock/gmock.h>

#include "game/sudoku/level/statistics.h"
#include "game/sudoku/memento/memento_text.h"
#include "tests/engine/files/temporary_folder.h"
#include "tests/game/full_disk.h"
#include "tests/game/sudoku/level/bare_level.h"

namespace sudoku::level {
namespace {

using engine::LogChannel;
using testing::HasSubstr;

// One run of the program. It ends as if it were killed, without any event.
struct Program : Game {
    explicit Program(const std::filesystem::path& file) : preferences(file) {}

    // Starts or continues the level as the puzzle screen does it.
    void Play() {
        // The statistics have to be attached before the saved level is started, since they are
        // restored together with it.
        progress.WithStatisticsController(statistics);
        // A record can be present and still be refused when its content does not fit the level.
        // Then the level begins anew, and the statistics get Start instead of Continue.
        const bool is_continued = progress.HasProgress() && progress.StartGameWithSavedProgress(*level);
        if (!is_continued) level->StartGame(0);
        progress.StartTrackingProgress(level);
        progress.SetLevelIndex(12);
        is_continued ? statistics->Continue() : statistics->Start();
    }
    void Leave() {
        // The pause makes the controller save at once, without the wait of ten seconds after a
        // change. The world is resumed so that the same run can go on.
        world.SetPaused(true);
        world.SetPaused(false);
    }
    // Everything that must be restored in the next run.
    std::vector<std::string> State() {
        const std::string record = level->Serialize();
        // Part 1, the index of the selected cell, is left out, so a continued run may have another
        // cell selected and still count as equal.
        const auto parts = memento::GetInnerStringParts(record);
        return {std::string(parts[0]), std::string(parts[2]), std::string(parts[3]),
                level->CommandsExecutor().Serialize()};
    }
    std::string Stored() { return preferences.Text("CampaignGameProgress"); }

    engine::files::Preferences preferences;
    // Is built from the preferences, so it has to be declared after them.
    CampaignGameProgressController progress{preferences, ticks, versions};
    const std::shared_ptr<SudokuGameLevelController> level = NewLevel(Grid6, Overlap2Grids);
    const std::shared_ptr<GameStatisticsController> statistics =
        std::make_shared<GameStatisticsController>(std::make_shared<Flow>(), level, currencies, boosters);
};

struct Progress : testing::Test {
    Progress() {
        engine::files::SetDataFolder(folder.path);
        NewRun();
    }
    ~Progress() override { engine::files::SetDataFolder({}); }
    void NewRun() {
        // The old run must be gone before the new one opens the same file. Assigning the new
        // Program directly would build it while the old one still exists.
        program = nullptr;
        program = std::make_unique<Program>(file);
    }
    void EnterNext(int number_after_target = 0) {
        const int cell = EmptyCells(*program->level)[0];
        // Counts on from the target number and wraps within 1 to 6. With target 5 and an offset of
        // 2 it enters (5 + 2 - 1) % 6 + 1 = 1, and with an offset of 0 the target itself. The
        // board needs at least one empty cell.
        Enter(*program->level, cell, (Cell(*program->level, cell).TargetNumber() + number_after_target - 1) % 6 + 1);
    }

    const TemporaryFolder folder;
    const std::filesystem::path file = folder.path / "preferences";
    engine::LogCapture log;
    std::unique_ptr<Program> program;
};

TEST_F(Progress, RestoresTheLevelAfterEveryMove) {
    program->Play();
    const std::string board = program->level->SudokuGameLevelView().Serialize();
    // The moves mix right and wrong numbers, draft mode, undos and hints, so that each kind of
    // command has to survive being written and read. The program is replaced after each move,
    // which also adds up small losses that a single restart would not show.
    for (int move = 0; move < 60; ++move) {
        if (move % 10 == 3) program->level->ChangeDraftMode();
        if (move % 10 == 7) program->level->UndoPreviousAction().Detach();
        if (move % 20 == 11)
            program->level->CommandsExecutor()
                .ExecuteCommand(std::make_unique<commands::HintBoosterCommand>())
                .Detach();
        EnterNext(move % 3);
        program->Run(2);
        program->Leave();
        const auto before = program->State();
        NewRun();
        ASSERT_TRUE(program->progress.HasProgress());
        EXPECT_EQ(program->progress.SavedLevelIndex(), 12);
        program->Play();
        ASSERT_TRUE(program->State() == before) << "after move " << move;
    }
    // Sixty moves of two seconds take 120 of the 600 seconds, so the restarts themselves cost no
    // time.
    EXPECT_EQ(program->level->TimerController().TimeLeftToken().Value().TotalSeconds(), 480);
    EXPECT_EQ(program->statistics->GetGameStatistics()->attempt_number, 2);
    EXPECT_GT(program->statistics->GetGameStatistics()->draft_numbers_set_count, 0);

    // The undo history has to reach back through all sixty runs to the first board.
    while (program->level->UndoPreviousAction().Result()) {
    }
    EXPECT_TRUE(program->level->SudokuGameLevelView().Serialize() == board);
    EXPECT_EQ(log.Lines().size(), 0u);
}

TEST_F(Progress, StaysOnTheDeviceUntilItIsReplacedOrDeclined) {
    program->Play();
    EnterNext();
    program->Leave();
    NewRun(); // killed on the start window
    // A run that reads the record but does not play must leave it on the device.
    NewRun();
    ASSERT_TRUE(program->progress.HasProgress());
    program->Play();
    EXPECT_FALSE(program->progress.HasProgress()) << "it is offered once";
    // Continuing does not delete the record either. It stays until the next save replaces it, so a
    // kill in between loses no more than the latest moves.
    NewRun(); // killed before the next save
    EXPECT_TRUE(program->progress.HasProgress());

    program->progress.ClearProgress(); // the player went to the main menu
    NewRun();
    EXPECT_FALSE(program->progress.HasProgress());
    // Play asks HasProgress first and never gets here without a record. A direct call is refused
    // and logs one error.
    EXPECT_FALSE(program->progress.StartGameWithSavedProgress(*program->level));
    EXPECT_EQ(log.Count(LogChannel::Error, "Cannot start level without progress data."), 1);
}

TEST_F(Progress, IsOfferedToItsOwnProfileAlone) {
    const engine::DateTime own = program->now, other = own + engine::TimeSpan::Seconds(1), damaged;
    // Without its fraction the date equals own, while rounding up would turn it into other.
    program->versions.registration_date = own + engine::TimeSpan::Seconds(0.9); // which is saved without the fraction
    program->Play();
    EnterNext();
    program->Leave();
    NewRun();
    EXPECT_TRUE(program->progress.HasProgress()) << "the profile is not loaded yet";
    // The refusal for the other date comes first, so the next round also shows that a refusal does
    // not delete the record. A default date stands for an unknown profile and is not held against
    // the record.
    for (const auto& [date, is_offered] : {std::pair(other, false), {own, true}, {damaged, true}}) {
        program->versions.registration_date = date;
        EXPECT_EQ(program->progress.HasProgress(), is_offered);
    }

    program->versions.registration_date = other;
    // The record is not offered to this profile, so Play begins a new game, and its save takes the
    // place of the first record.
    program->Play();
    EnterNext();
    program->Leave();
    NewRun();
    program->versions.registration_date = own;
    EXPECT_FALSE(program->progress.HasProgress()) << "the other one has played since";
}

TEST_F(Progress, BelongsToAProfileThatComesInTheMiddleOnceItsPlayerGoesOn) {
    for (const bool goes_on : {false, true}) {
        const engine::DateTime guest = program->now, account = guest + engine::TimeSpan::Days(-9);
        program->versions.registration_date = guest;
        program->Play();
        EnterNext();
        program->versions.registration_date = account;
        // The owner is taken from the profile at the last change, not at the save. Without another
        // move the record saved by Leave still belongs to the guest.
        if (goes_on) EnterNext();
        program->Leave();
        NewRun();
        program->versions.registration_date = account;
        EXPECT_EQ(program->progress.HasProgress(), goes_on);
    }
}

TEST_F(Progress, OfAnEarlierVersionIsOfferedToEverybody) {
    program->Play();
    EnterNext();
    program->Leave();
    std::string record = program->Stored();
    // No registration date was set in this run, so 0 stands after the level index. The assertion
    // below keeps a changed format from reaching replace with a position that was not found.
    const std::string_view origin = "{12,0}";
    ASSERT_THAT(record, HasSubstr(origin));
    record.replace(record.find(origin), origin.size(), "{12}");
    // Removes both copies, so that the edited entry is the only record that the next run can find.
    program->progress.ClearProgress();
    program->preferences.Set("CampaignGameProgress", std::string_view(record));
    program->preferences.Save();
    NewRun();
    program->versions.registration_date = program->now;
    EXPECT_TRUE(program->progress.HasProgress());
    EXPECT_EQ(program->progress.SavedLevelIndex(), 12);
}

TEST_F(Progress, IsReadFromTheDeviceOnlyOnce) {
    program->Play();
    EnterNext();
    program->Leave();
    const auto before = program->State();
    NewRun();
    // The controller of the new run already exists at this point, so Play must not need the entry
    // again.
    program->preferences.Delete("CampaignGameProgress");
    program->Play();
    EXPECT_TRUE(program->State() == before);
}

TEST_F(Progress, OutlivesAWrongBitInWhicheverFile) {
    program->Play();
    for (int move = 0; move < 5; ++move) EnterNext();
    program->Leave();
    const auto before = program->State();
    // Ends the run first, so that the bytes read below are the final ones.
    program = nullptr;
    std::map<std::filesystem::path, std::string> files;
    for (const auto& entry : std::filesystem::directory_iterator(folder.path))
        files[entry.path()] = engine::files::ReadFile(entry.path()).value();
    ASSERT_EQ(files.size(), 2u);

    // Takes about fifty places spread over each file. The step is size / 50, so a file must have
    // at least 50 bytes or the loop would not advance.
    for (const auto& [damaged, intact] : files)
        for (std::size_t place = 0; place < intact.size(); place += intact.size() / 50) {
            // Both files are put back first, so that one wrong bit is the only damage in each
            // round.
            for (const auto& [path, bytes] : files) engine::files::WriteFile(path, bytes);
            std::string bytes = intact;
            // The bit changes with the place: at byte 10 it is bit 10 % 8 = 2, which flips the
            // value 4.
            bytes[place] ^= char(1 << place % 8);
            engine::files::WriteFile(damaged, bytes);
            NewRun();
            program->Play();
            ASSERT_TRUE(program->State() == before) << "byte " << place << " of " << damaged;
        }
    program->progress.ClearProgress();
    NewRun();
    EXPECT_FALSE(program->progress.HasProgress());
}

TEST_F(Progress, NeitherAnOldCopyNorADeletedOneComesBackByAPowerCut) {
    const std::filesystem::path copy = folder.path / "LevelInProgress";
    // Makes one more move, saves, and puts the record file aside under the given name.
    const auto keep = [&](const char* name) {
        EnterNext();
        program->Leave();
        std::filesystem::copy_file(copy, folder.path / name);
    };
    // Puts an earlier record file back while the preferences stay as they are, as if the last
    // write of that file had been lost.
    const auto restore = [&](const char* name) {
        program = nullptr;
        std::filesystem::copy_file(folder.path / name, copy, std::filesystem::copy_options::overwrite_existing);
        NewRun();
    };
    program->Play();
    keep("old");
    keep("new");
    const auto before = program->State();
    // The preferences hold the later save, which has to win over the older file.
    restore("old");
    program->Play();
    EXPECT_TRUE(program->State() == before);

    restore("new");
    program->progress.ClearProgress();
    // The file is back after the deletion, so the preferences must be enough to tell that the
    // record was deleted.
    restore("new");
    EXPECT_FALSE(program->progress.HasProgress());
}

TEST_F(Progress, IsSavedTenSecondsAfterTheFirstChange) {
    program->Play();
    program->Run(11);
    EXPECT_EQ(program->Stored(), "") << "a level without moves is not worth it";
    EnterNext();
    program->Run(3);
    EnterNext();
    // Makes 9.9 seconds since the first number. The second number, entered after 3 seconds, must
    // not restart the wait, or the save would come only after 13.
    program->Run(6.9);
    EXPECT_EQ(program->Stored(), "");
    program->Run(0.2);
    EXPECT_THAT(program->Stored(), HasSubstr(program->level->SudokuGameLevelView().Serialize()));

    EnterNext();
    // A save is still due from the number entered just before, and it must not bring the record of
    // a won level back.
    Solve(*program->level);
    program->Run(11);
    EXPECT_EQ(program->Stored(), "") << "the level is won";

    program->progress.Stop();
    program->progress.StartTrackingProgress(program->level);
    // A restart counts as a change, so it is saved without any number being entered.
    program->level->RestartGame();
    program->Run(11);
    EXPECT_THAT(program->Stored(), HasSubstr("SAVE_END"));
    // Stop removes the stored record as well, and later moves are no longer saved.
    program->progress.Stop();
    EnterNext();
    program->Run(11);
    EXPECT_EQ(program->Stored(), "");
}

TEST_F(Progress, IsSavedAsSoonAsAFullDiskHasRoomAgain) {
    program->Play();
    {
        // Saving fails as long as this object exists. The block ends after 25 seconds, when the
        // save has long been due.
        const FullDisk full;
        EnterNext();
        program->Run(25);
    }
    // Little more than a second has to be enough, so a failed save is tried again soon and does
    // not wait another ten seconds.
    program->Run(1.1);
    const std::string board = program->level->SudokuGameLevelView().Serialize();
    NewRun();
    ASSERT_TRUE(program->progress.HasProgress());
    program->Play();
    EXPECT_TRUE(program->level->SudokuGameLevelView().Serialize() == board);
}

TEST_F(Progress, CanBeContinuedAfterTimeWasBought) {
    program->Play();
    EnterNext();
    program->Run(600);
    program->level->AddTime(60);
    program->level->Resume();
    program->Leave();
    NewRun();
    ASSERT_TRUE(program->progress.HasProgress());
    program->Play();
    // The bought minute replaces the 600 seconds that ran out and is not added to them.
    EXPECT_EQ(program->level->TimerController().TotalTime().TotalSeconds(), 60);
}

TEST_F(Progress, IsSavedAtOnceWhenTimeIsBought) {
    program->Play();
    EnterNext();
    program->Run(600);
    program->Leave();
    // Neither Leave nor Run follows, so the purchase itself has to write the record.
    program->level->AddTime(60);
    NewRun();
    ASSERT_TRUE(program->progress.HasProgress());
    program->Play();
    EXPECT_EQ(program->level->TimerController().TimeLeftToken().Value().TotalSeconds(), 60);
}

TEST_F(Progress, KeepsTheTimeOfALevelThatWaitsForTheTutorial) {
    // While the tutorial holds the countdown back, the time left reads 0. The next run must not
    // take this for an expired level: after two seconds it has 598 of 600 left.
    program->tutorial.Start();
    program->Play();
    program->Leave();
    NewRun();
    program->Play();
    program->Run(2);
    EXPECT_EQ(program->level->State(), SudokuGameLevelStateType::InProgress);
    EXPECT_EQ(program->level->TimerController().TimeLeftToken().Value().TotalSeconds(), 598);
}

TEST_F(Progress, IsDeletedWhenItCannotBeRead) {
    // A record consists of a start mark, the level, the statistics, the level index and an end
    // mark. The texts lack the end mark or the index, or have an index that is empty, no number or
    // negative.
    for (const char* damaged :
         {"", "nonsense", "{SAVE_START,{},{},{12}}", "{SAVE_START,{},{},,SAVE_END}", "{SAVE_START,{},{},SAVE_END}",
          "{SAVE_START,{},{},{x},SAVE_END}", "{SAVE_START,{},{},{-1},SAVE_END}"}) {
        program->preferences.Set("CampaignGameProgress", std::string_view(damaged));
        program->preferences.Save();
        NewRun();
        EXPECT_FALSE(program->progress.HasProgress()) << damaged;
        EXPECT_FALSE(program->preferences.Has("CampaignGameProgress")) << damaged;
    }

    // The frame and the index are valid here, so the record is refused only when Play tries to
    // restore the level from it.
    program->preferences.Set("CampaignGameProgress", std::string_view("{SAVE_START,{1,2},{[],[]},{12},SAVE_END}"));
    program->preferences.Save();
    NewRun();
    program->Play();
    EXPECT_EQ(program->level->State(), SudokuGameLevelStateType::InProgress) << "a new game begins";
    EXPECT_FALSE(program->preferences.Has("CampaignGameProgress"));
}

TEST_F(Progress, GivesWayToANewGameWhenAnUpdateHasChangedTheShapeOfTheLevel) {
    program->Play();
    EnterNext();
    program->Leave();
    NewRun();
    const auto level = program->NewLevel(Grid9);
    EXPECT_TRUE(program->progress.HasProgress());
    // HasProgress does not look at the shape, so the mismatch shows up here. Tracking was not
    // started in this run, so it is the refusal that deletes the entry.
    EXPECT_FALSE(program->progress.StartGameWithSavedProgress(*level));
    level->StartGame(0);
    Solve(*level);
    EXPECT_EQ(level->State(), SudokuGameLevelStateType::Win);
    EXPECT_FALSE(program->preferences.Has("CampaignGameProgress"));
}

TEST_F(Progress, ADamagedUndoStepNeverMakesTheLevelUnsolvable) {
    program->Play();
    const std::string cell = Cell(*program->level, EmptyCells(*program->level)[0]).GetMemento();
    auto unsolvable = board::CellState::Read(cell);
    // Moves the target on by one within 1 to 6, so 3 becomes 4 and 6 becomes 1. The text can still
    // be read, but it no longer agrees with the solution.
    unsolvable.target_number = unsolvable.target_number % 6 + 1;
    EnterNext();
    program->Leave();
    // Damages only the undo step: the current record of this cell is different, because the cell is filled.
    std::string record = program->Stored();
    record.replace(record.find(cell), cell.size(), unsolvable.Write());
    program->progress.ClearProgress();
    program->preferences.Set("CampaignGameProgress", std::string_view(record));
    program->preferences.Save();

    NewRun();
    program->Play();
    const std::string board = program->level->SudokuGameLevelView().Serialize();
    ASSERT_TRUE(program->level->CommandsExecutor().HasCommands());
    // The undo has to compare the step with the board before it changes anything. Otherwise the
    // cell would get a target that cannot be reached.
    EXPECT_FALSE(program->level->UndoPreviousAction().Result());
    EXPECT_TRUE(program->level->SudokuGameLevelView().Serialize() == board);
    Solve(*program->level);
    EXPECT_EQ(program->level->State(), SudokuGameLevelStateType::Win);
}

// --- what is counted ---

TEST(Statistics, CountWhatThePlayerDoes) {
    engine::LogCapture log;
    Game game;
    game.boosters.Add(BoosterType::Hint, 2, {});
    game.boosters.Add(BoosterType::MagicLamp, 1, {});
    game.currencies.Coins().Reset(500);
    game.currencies.Gems().Reset(20);
    const auto level = game.NewLevel(Grid9);
    GameStatisticsController statistics(std::make_shared<Flow>(), level, game.currencies, game.boosters);
    level->StartGame(0);
    statistics.Start();
    EXPECT_EQ(
        statistics.Serialize(),
        "{level_013,13,Campaign,2,New,None,600,0,0,0,0,0,0,0,[2,1,0,0,0],[2,1,0,0,0],[0,0,0,0,0],[500,20],[500,20]}");

    const std::vector<int> empty = EmptyCells(*level);
    level->ChangeDraftMode();
    Enter(*level, empty[0], Cell(*level, empty[0]).TargetNumber());
    level->ChangeDraftMode();
    Enter(*level, empty[1], Cell(*level, empty[1]).TargetNumber());
    // Only two entries were made, so the third undo finds nothing to take back.
    for (int undos = 0; undos < 3; ++undos) level->UndoPreviousAction().Detach();
    game.boosters.Add(BoosterType::Hint, 1, {});
    // Two hints at the start, one added and two used leave one. The three booster lists below show
    // this as 2, 1 and 2 in their first place.
    game.boosters.Use(BoosterType::Hint, {});
    game.boosters.Use(BoosterType::Hint, {});
    game.currencies.Coins().Reset(430);
    statistics.Pause();
    game.Run(30);
    Solve(*level);
    statistics.Complete();
    // Taken before GetGameStatistics, which is what brings the times up to date. The 30 seconds
    // therefore show only in the second text.
    const std::string before = statistics.Serialize();
    EXPECT_EQ(statistics.GetGameStatistics()->boosters_used.size(), 5u) << "who reports them asks for each";
    const std::string after = statistics.Serialize();
    EXPECT_EQ(
        after,
        "{level_013,13,Campaign,2,New,Completed,600,30,1,1,2,1,3,410,[2,1,0,0,0],[1,1,0,0,0],[2,0,0,0,0],[500,20],"
        "[430,20]}");
    EXPECT_THAT(before, HasSubstr(",600,0,0,1,2,1,")) << "times are those of the last look";

    GameStatisticsController other(std::make_shared<Flow>(), level, game.currencies, game.boosters);
    other.Continue();
    EXPECT_THAT(other.Serialize(), HasSubstr("{level_013,13,Campaign,2,Continue,None,600,")) << "nothing was saved";
    EXPECT_TRUE(other.DeSerialize(after));
    EXPECT_EQ(other.Serialize(), after);
    // The first text has too few fields. The second loses the last 8 characters, "430,20]}", and
    // so ends in an empty list. The third replaces the first 22 characters and names an unknown
    // mode. None of them may change what was loaded before.
    for (const std::string& damaged :
         {std::string("{a,1}"), after.substr(0, after.size() - 8) + "]}", "{level_013,13,Nowhere" + after.substr(22)}) {
        EXPECT_FALSE(other.DeSerialize(damaged)) << damaged;
        EXPECT_EQ(other.Serialize(), after);
    }

    other.Clear();
    statistics.Clear();
    // Both controllers listened to the same level and boosters, so a listener left by either one
    // would show here.
    EXPECT_FALSE(game.boosters.BoosterCountChanged.HasListeners() || level->GridChanged.HasListeners());
    EXPECT_EQ(statistics.GetGameStatistics()->level_id, "");
}

} // namespace
} // namespace sudoku::level
