/*
 * Ends the program in several ways, starts it again and checks that the level and the player's
 * belongings have survived. Deeds that end a run lead to StartAgain, which first asks the watchers
 * what is owed. StartProgram then drops the watchers, ends the game, may damage a profile file,
 * and starts and watches the next run. Back in StartAgain, questions are answered up to the start
 * window and the level is taken up and compared. Two members carry state over: disk_at_end_ holds
 * an earlier disk for StartProgram, and owed_ goes to the next Bookkeeper.
 */
#include <fmt/format.h>
#include <malloc.h>

#include "game/economy/api/boosters.h"
#include "game/sudoku/api/campaign.h"
#include "game/sudoku/api/game_progress.h"
#include "game/sudoku/board/board.h"
#include "game/window_layer/api/open_windows.h"
#include "tests/game/full_disk.h"
#include "tests/game/played_level.h"
#include "tests/game/screens/random_play/random_player.h"

namespace screens {

using engine::TimeSpan;

// --- ends ---

void RandomPlayer::Leave() {
    if (game_.World().IsQuitting()) return;
    if (OneIn(3)) {
        Note("turns to another window");
        game_.Program().SetFocus(false);
        RunFrames(Below(100));
        return game_.Program().SetFocus(true);
    }
    // The longest absence is more than a day, 27 hours and 46 minutes.
    const int seconds = chance_.GetRandomItem<int>({1, 20, 600, 100'000});
    Note(fmt::format("leaves for {} s", seconds));
    watch_->ExpectSaved();
    game_.LeaveFor(TimeSpan::Seconds(seconds));
}

void RandomPlayer::Close() {
    Note("closes the program");
    watch_->ExpectSaved();
    game_.Program().Close();
    // Killed means here that whatever has been written stays on the disk, in contrast to PowerCut.
    StartAgain(Ending::Killed);
}

// The game gets no notice of this end, nor of CutPower, so neither calls ExpectSaved as the
// gentler ends do.
void RandomPlayer::Kill() {
    // Until all moves are due to be saved.
    if (OneIn(2)) Think();
    Note("kills the program");
    StartAgain(Ending::Killed);
}

void RandomPlayer::LeaveForGood() {
    Note("leaves, and the phone ends the program");
    watch_->ExpectSaved();
    game_.Program().SetPaused(true);
    StartAgain(Ending::Killed);
}

void RandomPlayer::CutPower() {
    if (OneIn(2)) Think();
    Note("has an empty battery");
    StartAgain(Ending::PowerCut);
}

// Collects, after each write during the deed and up to 19 frames more, the disk that a power cut
// at that moment would leave. One of these is then drawn as the disk for the next run. If nothing
// was written, and otherwise one time in three, the program is killed in its present state
// instead.
void RandomPlayer::EndDuring(const std::function<void()>& deed) {
    std::vector<Disk> disks;
    power_.AfterEachWrite = [&] { disks.push_back(power_.DiskAfterCut()); };
    deed();
    RunFrames(Below(20));
    // The callback refers to the local disks, so it has to go before this method returns.
    power_.AfterEachWrite = {};
    if (HasFailed()) return;
    const bool is_killed = disks.empty() || OneIn(3);
    if (!is_killed) disk_at_end_ = chance_.GetRandomItem(disks);
    disks = {}; // the next start measures the memory
    Note(is_killed ? "kills the program" : "had an empty battery just before");
    StartAgain(is_killed ? Ending::Killed : Ending::PowerCut);
}

void RandomPlayer::EndWithWin() {
    SolveAllButOne();
    if (!CanPlay() || UnsolvedCells(game_).size() != 1 || !watch_->IsLevelSaved()) return;
    // Remembered before the end, because afterwards another level or none may be on the screen.
    const int level = watch_->Sight()->level_index;
    EndDuring([this] { MakeRightMove(); });
    const auto* const result = game_.Get<sudoku::campaign::ICampaignGameModeFacade>().TryGetLevelUserData(level);
    // An end before the win was written leaves the level, a later one leaves the win. Only having
    // neither is a loss.
    EXPECT_TRUE((result && result->is_completed) || HasLevelInProgress() || HasFailed())
        << "neither the win nor the level is left";
}

void RandomPlayer::EndWithBooster() {
    using namespace economy::boosters;
    constexpr auto lamp = BoosterType::MagicLamp;
    GetToBoard();
    const int cells = CanPlay() && watch_->IsLevelSaved() ? int(UnsolvedCells(game_).size()) : 0;
    // So many that it does not win the level: it fills one in each box.
    if (cells == 0 || cells <= std::ssize(LevelOnScreen(game_).SudokuGameLevelView().ChessGroups())) return;
    {
        const Mischief::Truce truce(*mischief_);
        game_.Get<IBoostersUnlockModuleFacade>().UnlockBooster(lamp);
        game_.Get<IBoosterStorageFacade>().Add(lamp, 1, {});
        // Tells this profile from the tablet's.
        game_.Get<game_foundation::user_data::IUserProfileDataProvider>().Coins().SetValue(1, {});
    }
    game_.Run(2);
    // Counted after the gift, so that a smaller number in the next run shows that the lamp was
    // used up.
    const int lamps = game_.Get<IBoosterStorageFacade>().GetAmount(lamp);
    const std::vector<Target> controls = Controls(Reach::Reachable);
    const auto button = std::ranges::find(controls, engine::ToText(lamp), &Target::name);
    // A lamp that an earlier end had cut short may have gone on meanwhile, so that this one would win the level.
    if (!CanPlay() || button == controls.end() || std::ssize(UnsolvedCells(game_)) < cells) return;
    EndDuring([&] { Tap(*button); });
    const auto has_effect = [&] { return watch_->Sight() && std::ssize(UnsolvedCells(game_)) < cells; };
    // If no lamp is missing, the tap did nothing or its use did not reach the disk, and no effect
    // is owed.
    if (HasFailed() || game_.Get<IBoosterStorageFacade>().GetAmount(lamp) >= lamps) return;
    // He goes on with the tablet's profile and its boosters.
    if (game_.Get<game_foundation::user_data::IUserProfileDataProvider>().Coins().Value() == coins_on_tablet) return;
    // The effect may still be on its way when the level opens, so it gets time to arrive.
    if (watch_->Sight()) GoOnUntil(has_effect);
    EXPECT_TRUE(has_effect() || (!watch_->Sight() && HasLevelInProgress()) || HasFailed())
        << "a booster is lost with its effect";
}

bool RandomPlayer::HasLevelInProgress() {
    return watch_->Sight() ||
           game_.Get<sudoku::campaign::ICampaignGameModeFacade>().CampaignGameProgressController().HasProgress();
}

// For a while, in which he plays on.
void RandomPlayer::FillDisk() {
    Note("fills the disk");
    {
        const FullDisk full;
        for (int taps = Below(10); taps > 0 && !HasFailed(); --taps) {
            TapOnce();
            RunFrames(Below(100));
        }
        if (OneIn(3)) game_.Run(25);
    }
    Note("makes room");
    // The full disk ended with the braces, so this time passes with room to write before another
    // deed can end the program.
    game_.Run(2.2f);
}

// One of the files in which the profile is kept several times over; tells which.
std::string RandomPlayer::DamageProfile() {
    Disk disk = ReadDisk();
    std::erase_if(disk, [](const auto& file) { return file.first.string().find("DataProfile") == std::string::npos; });
    if (disk.empty()) return "nothing";
    auto& [path, bytes] = *std::next(disk.begin(), Below(int(disk.size())));
    // Flips exactly one bit. An empty file has no byte to choose, hence the check.
    if (!bytes.empty()) bytes[Below(int(bytes.size()))] ^= char(1 << Below(8));
    if (OneIn(3)) bytes.resize(bytes.size() / 2);
    engine::files::WriteFile(path, bytes);
    return path.filename();
}

// --- the next run of the program ---

void RandomPlayer::StartAgain(Ending ending) {
    // A power cut may cost the last second.
    const float unflushed_seconds = ending == Ending::PowerCut ? 1.1f : 0;
    // What is owed must be asked for before StartProgram, which destroys both watchers. After a
    // power cut the level may be 1.1 s old and the belongings 1.2 s; after a kill these are 0 and
    // 0.1 s.
    const OwedLevel owed = watch_->Owed(unflushed_seconds);
    owed_ = bookkeeper_->Owed(unflushed_seconds + 0.1f);
    StartProgram(ending);
    // Ends that come before the level is back must not cost it either.
    while (OneIn(4)) {
        if (OneIn(2)) game_.RunUntil([&] { return game_.Sees("StartGame"); });
        if (const auto* const button = game_.Find("StartGame/Continue")) game_.Hold(game_.PlaceOf(*button), 0);
        RunFrames(Below(20));
        if (OneIn(2)) game_.Program().Close();
        // The belongings are asked for anew after each short run, while owed still describes the
        // level from the first end.
        owed_ = bookkeeper_->Owed(unflushed_seconds + 0.1f);
        StartProgram(OneIn(4) ? Ending::PowerCut : Ending::Killed);
    }
    // After a failure GoOnUntil gives up at once; HasFailed keeps that from being reported as a
    // second fault, here and below.
    EXPECT_TRUE(GoOnUntil([&] { return game_.Sees("StartGame"); }) || HasFailed()) << "the start window does not come";
    if (!owed.sights.empty()) ASSERT_TRUE(game_.Sees("StartGame/Continue")) << "the level is lost";
    if (game_.Sees("StartGame/Continue") && !OneIn(8)) TakeUpLevel(owed);
    EXPECT_TRUE(GoOnUntil([&] { return game_.HasStarted(); }) || HasFailed()) << "the game does not start";
    if (!HasFailed()) idle_features_.WakeUp(game_);
}

void RandomPlayer::StartProgram(Ending ending) {
    idle_features_.Keep(game_);
    // Subscriptions and watchers belong to the run that is ending, so they go before the game
    // does.
    listening_.EndAll();
    watch_.reset();
    bookkeeper_.reset();
    mischief_.reset();
    // The exchange empties disk_at_end_, so that a stored disk serves for one end only.
    if (const auto disk = std::exchange(disk_at_end_, std::nullopt))
        power_.Restore(game_, *disk);
    else
        ending == Ending::PowerCut ? power_.Cut(game_) : game_.Kill();
    // Files are damaged between the runs, when the old program can no longer overwrite them and
    // the new one has not read them.
    const std::string damaged = OneIn(10) ? DamageProfile() : "nothing";
    ExpectBoundedMemory();
    game_.Start(PlayedGame::StartUp::Watch);
    Watch();
    Note("starts the program with " + damaged + " damaged");
}

// Has to follow each start of the game, as the watchers and subscriptions are tied to that run.
void RandomPlayer::Watch() {
    watch_.emplace(game_);
    bookkeeper_.emplace(game_, owed_);
    mischief_.emplace(game_, chance_);
    listening_ +=
        game_.World().On(engine::scene::Phase::Present).Subscribe([this](const auto&) { seconds_played_ += 1 / 64.; });
    listening_ += game_.Get<sudoku::campaign::ICampaignGameModeFacade>().LevelCompleted.Subscribe(
        [this](const auto&) { ++levels_won_; });
}

// For consent, for a permission, for another try.
bool RandomPlayer::IsAsked() {
    const std::string window = game_.Get<window_layer::IOpenWindows>().CurrentWindowToken();
    // Until the game has started, any window other than the start window counts as a question.
    return game_.Sees("GDPRPopup") || game_.Sees("StandInPanel") || (!game_.HasStarted() && window != "StartGame");
}

// Answers whatever he is asked meanwhile. False when the condition never holds.
bool RandomPlayer::GoOnUntil(const std::function<bool()>& condition) {
    // Waits up to 400 times 0.7 s, about 280 s of play, and taps a random control whenever a
    // question is open.
    for (int questions = 0; questions < 400 && !HasFailed(); ++questions) {
        if (game_.RunUntil(condition, 0.7f)) return true;
        if (const auto controls = Controls(Reach::Reachable); IsAsked() && !controls.empty())
            Tap(chance_.GetRandomItem(controls));
    }
    return false;
}

void RandomPlayer::TakeUpLevel(const OwedLevel& owed) {
    Note("takes up the level");
    // A question may come up under the finger, and a link may lead to the menu.
    for (int taps = 0; taps < 5 && !watch_->Sight() && !HasFailed(); ++taps) {
        if (game_.Sees("MainMenu")) return;
        if (game_.Sees("StartGame/Continue") && !game_.Sees("StandInPanel")) game_.TapOn("StartGame/Continue");
        GoOnUntil([&] { return watch_->Sight() || (game_.HasStarted() && !IsAsked()); });
        game_.RunUntil([&] { return watch_->Sight().has_value(); }, 5);
    }
    EXPECT_TRUE(watch_->Sight() || HasFailed()) << "the level does not open";
    if (!watch_->Sight()) return;
    watch_->ExpectSaved();
    // With nothing owed, it is enough that the level opens.
    if (owed.sights.empty()) return;
    ++levels_taken_up_;
    EXPECT_EQ(watch_->Sight()->level_index, owed.sights.back().level_index);
    // Any of the owed sights will do, not just the latest, since the last moves may not have been
    // saved. A booster at work may have changed the board further, so the cells are not compared
    // then.
    EXPECT_TRUE(owed.was_booster_at_work || std::ranges::count(owed.sights, *watch_->Sight()) > 0)
        << "moves are lost; it was\n"
        << owed.sights.back().cells << "\nand is\n"
        << watch_->Sight()->cells;
    // Three seconds may be missing: if 200 were left, more than 197 must remain.
    EXPECT_GT(LevelOnScreen(game_).TimerController().TimeToPlay().TotalSeconds(), owed.time_left.TotalSeconds() - 3)
        << "time is lost";
}

// Between two runs nothing but the player's own notes may be left in memory, and the data folder does not grow for
// ever.
void RandomPlayer::ExpectBoundedMemory() {
    constexpr std::size_t megabyte = 1 << 20;
    const auto memory = mallinfo2();
    // Adds the blocks in use on the heap and the large ones that malloc maps separately.
    const std::size_t used = memory.uordblks + memory.hblkhd;
    // The first start is not counted, so the yardstick is taken after three runs have ended, and
    // judging begins with the fourth.
    if (++starts_ == 3) memory_at_first_ = used;
    if (starts_ > 3) EXPECT_LT(used, memory_at_first_ + 32 * megabyte) << "memory grows from run to run";
    std::size_t on_disk = 0;
    for (const auto& [path, bytes] : ReadDisk()) on_disk += bytes.size();
    EXPECT_LT(on_disk, 64 * megabyte) << "the data folder grows";
}

} // namespace screens
