// What a player hears.
#include "game/economy/api/boosters.h"
#include "game/economy/api/deferred_rewards.h"
#include "game/game_foundation/user_data/currencies.h"
#include "game/sudoku/board/board.h"
#include "tests/game/played_level.h"
#include "tests/game/sound/heard_game.h"

namespace sound {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsSupersetOf;

// In decibels, on the scale of Hearing::levels, where silence is -120.
constexpr float audible = -45;

struct Listening : HeardGame {
    // The music is stopped after the level is open, because opening it starts the piece "puzzle".
    void OpenQuietLevel(int index) {
        OpenLevel(game, index);
        EndTheMusic();
    }
    // The names of the clips that an action of the player sets off, once earlier ones have died away.
    std::set<std::string> SoundsOf(const std::function<void()>& doing) {
        // Waits three seconds at most. A clip that plays longer is not cut off and would appear
        // among the names.
        game.RunUntil([this] { return Playing().empty(); }, 3);
        const Hearing hearing = During(doing);
        // An action without sound passes here and returns an empty set for the caller to judge;
        // one that starts a clip must also be loud enough.
        if (!hearing.names.empty()) EXPECT_GT(hearing.Loudest(), audible);
        return hearing.names;
    }
    std::set<std::string> SoundsOfTap(const std::string& path) {
        return SoundsOf([&] { game.TapOn(path); });
    }
    std::set<std::string> SoundsOfNumber(int number) { return SoundsOfTap("Game/Tray/" + std::to_string(number)); }
    // A number that is given in a neighbouring cell, and that the tray still offers.
    int TakenNumber(int index) {
        const auto& level = LevelOnScreen(game);
        const auto& board = level.SudokuGameLevelView();
        // Returns the smallest number that qualifies. It must have some left, since the caller
        // taps it in the tray.
        for (int number = 1; number <= board.GroupSize(); ++number)
            if (!board.CanSetNumberInCell(*board.Cells()[index], number) && level.GetNumbersLeftCount(number) > 0)
                return number;
        throw engine::StateError("the tray has no number that the cell refuses");
    }
};

TEST_F(Listening, EachMoveHasItsOneSound) {
    EXPECT_THAT(During([&] { OpenLevel(game, 20); }), Are("menu", "puzzle"));
    EndTheMusic();
    // `at` throws when the level has fewer than two unsolved cells.
    const int cell = UnsolvedCells(game).at(1), right = SolutionOf(game, cell);
    EXPECT_THAT(SoundsOf([&] { TapCell(game, cell); }), ElementsAre("cell"));
    EXPECT_THAT(SoundsOfTap("Game/Notes"), ElementsAre("pencil"));
    EXPECT_THAT(SoundsOfNumber(right), ElementsAre("note"));
    // Leaves the note mode again. The sound of this tap isn't checked, and SoundsOf waits for it
    // to fade before the next action.
    game.TapOn("Game/Notes");

    auto set = SoundsOfNumber(right);
    // Depending on the board, the right number can also set off "group", so that name is dropped
    // before the comparison.
    set.erase("group");
    EXPECT_THAT(set, ElementsAre("number"));
    EXPECT_THAT(SoundsOfNumber(TakenNumber(cell)), ElementsAre("wrong"));
    // The same number in the same cell played "number" above; given a second time, it plays
    // "erase".
    EXPECT_THAT(SoundsOfNumber(right), ElementsAre("erase"));
    // The names form a sorted set, so they are listed by alphabet and not by the order of playing.
    EXPECT_THAT(SoundsOfTap("Game/Undo"), ElementsAre("button", "undo"));
}

TEST_F(Listening, EachBoosterHasItsOwnSound) {
    using enum economy::boosters::BoosterType;
    OpenQuietLevel(40);
    const int cell = UnsolvedCells(game).front();
    EnterNumber(game, cell, SolutionOf(game, cell));
    const std::pair<economy::boosters::BoosterType, std::string> boosters[]{{Hint, "hint"},
                                                                            {CellCheck, "cell_check"},
                                                                            {QuickPick, "quick_pick"},
                                                                            {MagicEye, "magic_eye"},
                                                                            {MagicLamp, "magic_lamp"}};
    for (const auto& [type, name] : boosters) {
        // The booster must be unlocked and in stock, and the board at rest after the one before,
        // before its button is tapped.
        game.Get<economy::boosters::IBoostersUnlockModuleFacade>().UnlockBooster(type);
        game.Get<economy::boosters::IBoosterStorageFacade>().Add(type, 1, {});
        WaitForBoard(game);
        // Asks only that the sound is among those heard, as a booster may set off others too. The
        // path is built from the enumerator's text, so the button has to carry the same name.
        EXPECT_THAT(SoundsOfTap("Game/Boosters/" + engine::ToText(type)), Contains(name));
    }
}

TEST_F(Listening, AWinSwellsWithoutStartling) {
    OpenLevel(game, 0);
    // Eight seconds cover the solving and what follows it, up to the point where "sunlight" plays
    // alone.
    const Hearing win = During([&] { SolveLevel(game); }, 8);
    EXPECT_THAT(win.names, IsSupersetOf({"group", "win", "window_in", "sunlight", "first", "second", "third"}));
    // Samples reach full scale at 1, so this leaves some headroom.
    EXPECT_LT(win.peak, 0.9f);
    EXPECT_THAT(For(0.1f), Are("sunlight"));
}

TEST_F(Listening, TheMusicMakesRoomForALossAndComesBack) {
    OpenLevel(game, 20);
    EXPECT_THAT(During([&] { RunOutOfTime(game); }).names, Contains("time_up"));
    EXPECT_THAT(During([&] { game.PressBack(); }, 1.5f).names, IsSupersetOf({"window_out", "lose"}));
    // -6 decibels is about half the amplitude, so the music has to be clearly lowered.
    EXPECT_LT(Sound().GetValue("MusicMain"), -6);
    game.TapOn("LoseLevel/Restart");
    // Gives the music time to rise to its full level again.
    game.Run(2);
    EXPECT_EQ(Sound().GetValue("MusicMain"), 0);
}

TEST_F(Listening, CoinsChime) {
    OpenQuietLevel(20);
    auto& coins = game.Get<game_foundation::user_data::IUserProfileDataProvider>().Coins();
    auto& arriving = game.Get<economy::rewards::IRewardDeferredStorage>();
    // The balance rises while an equal reward is on its way, all within one action. As names are
    // kept in a set, the test shows which clip plays, not how often.
    EXPECT_THAT(SoundsOf([&] {
                    arriving.Add("Coins", 50);
                    coins.SetValue(coins.Value() + 50, {});
                    arriving.ClearAll();
                }),
                ElementsAre("coin"));
}

TEST_F(Listening, TheMenuCrossesToThePuzzleWithoutAHole) {
    // Lets the sounds of the start fade, so that only the menu's piece remains.
    game.Run(3);
    EXPECT_THAT(For(0.1f), Are("menu"));
    const Hearing crossing = During([&] {
        game.TapOn("StartGame/Play");
        // Play may lead straight to the level or first to the StartLevel window, and both ways are
        // followed.
        game.RunUntil([&] { return game.Sees("Game/Tray") || game.Sees("StartLevel/Play"); });
        if (game.Sees("StartLevel/Play")) game.TapOn("StartLevel/Play");
        game.RunUntil([&] { return game.Sees("Game/Tray"); });
    });
    EXPECT_THAT(For(0.1f).names, IsSupersetOf({"menu", "puzzle"}));
    // The quietest frame of the crossing and of the second after it has to stay above -65, so a
    // single silent frame between the two pieces fails the test.
    EXPECT_GT(std::min(crossing.Quietest(), For(1).Quietest()), -65);
    const Hearing puzzle = For(1);
    EXPECT_THAT(puzzle, Are("puzzle"));
    EXPECT_GT(puzzle.Loudest(), audible);
}

TEST_F(Listening, TheSwitchesOfSoundsAndMusicSilenceOnlyTheirOwnAndSurviveARestart) {
    OpenLevel(game, 20);
    game.TapOn("Game/Settings");
    game.TapOn("SettingsGame/Music");
    game.Run(0.5f);
    // Equality holds only if every sample is exactly zero, since any other frame gets a computed
    // level.
    EXPECT_EQ(For(1).Loudest(), Hearing::silence);
    // Any control would do here; the tap is made for its click, which must be heard although the
    // music is off.
    EXPECT_GT(During([&] { game.TapOn("SettingsGame/NumberFirst"); }).Loudest(), audible);
    game.TapOn("SettingsGame/Sounds");
    // Gives the click of the switch itself time to vanish.
    game.Run(0.1f);
    EXPECT_EQ(During([&] { game.TapOn("SettingsGame/Continue"); }, 1).Loudest(), Hearing::silence);

    game.Kill();
    // Stops before the end of the start-up, so that the listening below covers the rest of it.
    game.Start(PlayedGame::StartUp::Watch);
    const Hearing start = During([&] { game.FinishStartUp(); }, 2);
    // A clip that plays with its switch off still counts among the names; only the samples are
    // silent. That is why the music can be heard as soon as it is switched on again.
    EXPECT_THAT(start.names, Contains("menu"));
    EXPECT_EQ(start.Loudest(), Hearing::silence);
    EXPECT_FALSE(Sound().IsSoundsEnabled() || Sound().IsMusicEnabled());
    Sound().SetIsMusicEnabled(true);
    EXPECT_GT(For(1).Loudest(), audible);
}

TEST_F(Listening, NothingIsHeardInTheBackground) {
    EXPECT_GT(For(2).Loudest(), audible);
    game.Program().SetPaused(true);
    // Each frame must deliver no samples at all, which is stricter than samples of zero.
    for (int frame = 0; frame < 8; ++frame) {
        game.Step();
        EXPECT_TRUE(game.World().Part<engine::audio::Output>().Heard().empty());
    }
    // Nothing else here lifts the pause, so the return from this absence has to bring the sound
    // back.
    game.LeaveFor(engine::TimeSpan::Seconds(60));
    EXPECT_GT(For(1).Loudest(), audible);
}

TEST_F(Listening, TheGameIsAsLoudAsOtherProgramsAndDoesNotClipWhenAllSoundsPlayAtOnce) {
    EXPECT_GT(For(8).Loudest(), -24);
    const Hearing all = During(
        [&] {
            // Starts all loaded clips in the same frame, the worst case for the sum of their
            // samples.
            for (const auto& entry : std::views::values(Sound().AudioClipLoadState()))
                Sound().Play(Model(entry.clip->name));
        },
        3);
    // The sound library's limiter rounds.
    EXPECT_LT(all.peak, 1.0001f);
}

// Measures every sound of the content, new ones included.
TEST_F(Listening, EveryEffectIsShortEndsInSilenceAndKeepsToTheLevelOfTheMusic) {
    // Measured before the music is stopped, as the reference for every effect below.
    const float music = For(8).Loudest();
    EndTheMusic();
    for (const auto& [guid, entry] : Sound().AudioClipLoadState()) {
        ASSERT_EQ(entry.state, LoadingState::Loaded);
        const std::string name = entry.clip->name;
        if (name == "puzzle") EXPECT_GE(entry.clip->Length(), 120);
        // Longer clips are taken for music. Whatever is left has to be under 3 seconds, so a clip
        // of 5 seconds would fail.
        if (entry.clip->Length() > 10) continue;
        const Hearing effect = During([&] { Sound().Play(Model(name)); }, entry.clip->Length() + 0.04f);
        EXPECT_LT(entry.clip->Length(), 3) << name;
        EXPECT_NEAR(effect.Loudest(), music, 9) << name;
        // The listening goes on for 0.04 seconds after the clip's length, so the fourth frame from
        // the end lies close to the clip's end and must already be nearly silent.
        EXPECT_LT(effect.levels.at(effect.levels.size() - 4), -55) << name;
    }
}

TEST(Speakers, WithoutAnyTheGameRunsSilently) {
    // The sound library chooses its drivers once in a process.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    // Runs in the child process of the death test. The "threadsafe" style starts the program
    // afresh for it, so no earlier test has made the library choose its drivers there.
    const auto play = [] {
        // Has to be set before the game is built, because building it opens the speakers.
        setenv("ALSOFT_DRIVERS", "none", 1);
        PlayedGame game(
            [](auto& application) { application.world.template Part<engine::audio::Output>().UseSpeakers(); });
        OpenLevel(game, 0);
        SolveLevel(game);
        // It is worth a warning only where there is a sound card.
        const int lines = game.log.Count(engine::LogChannel::Warning, "there are no speakers") +
                          game.log.Count(engine::LogChannel::Plain, "there are no speakers");
        // Exactly one message may appear, in either channel, and the level must still be won
        // without sound.
        return lines == 1 && game.RunUntil([&] { return game.Sees("WinLevel"); });
    };
    // The parent sees only the exit code, so failed expectations in the child are folded into it.
    // `play` is evaluated first, which is why HasFailure already knows of them.
    EXPECT_EXIT(std::_Exit(play() && !testing::Test::HasFailure() ? 0 : 1), testing::ExitedWithCode(0), "");
}

} // namespace
} // namespace sound
