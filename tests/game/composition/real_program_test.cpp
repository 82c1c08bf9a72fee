// Starts the game as a process of its own, in real time and with real files.
#include <sys/socket.h>
#include <sys/un.h>

#include <random>
#include <thread>

#include "engine/application/only_copy.h"
#include "engine/files/files.h"
#include "engine/graphics/screen.h"
#include "game/app/api/startup.h"
#include "game/composition/composition.h"
#include "game/game_foundation/user_data/currencies.h"
#include "game/sudoku/api/campaign.h"
#include "tests/engine/files/temporary_folder.h"
#include "tests/first_seed.h"
#include "tests/game/composition/process.h"

namespace composition {
namespace {

namespace fs = std::filesystem;
using namespace std::chrono_literals;
using Time = std::chrono::steady_clock;

// Not a test, but the game that `LosesNothingWheneverItIsKilled` starts. The player earns a coin in every frame, and
// wins a level with every fourth coin.
TEST(RealProgram, DISABLED_Player) {
    // `Process` puts this variable into the environment of the programs that it starts, so the
    // test below gets past this line.
    if (!std::getenv("XDG_DATA_HOME")) GTEST_SKIP() << "the data of whoever runs the tests is not played with";
    engine::application::Application application;
    application.world.Part<engine::graphics::Screen>().SetPhone(180, 320, 70);
    Assemble(application);
    Launch(application);
    auto& services = application.services;
    const auto say = [](const std::string& word, int number) { engine::Log("player", word + std::to_string(number)); };
    bool has_begun = false;
    const auto play = application.world.On(engine::scene::Phase::Tick).Subscribe([&](auto&) {
        // Coins and campaign are asked for only after the initializer has finished. The frames
        // before that earn nothing and say nothing, so a kill during them leaves no "came with" in
        // the output.
        if (!services.Get<app::startup::IGameInitializer>().IsFinished()) return;
        auto& coins = services.Get<game_foundation::user_data::IUserProfileDataProvider>().Coins();
        auto& campaign = services.Get<sudoku::campaign::ICampaignGameModeFacade>();
        if (!std::exchange(has_begun, true)) {
            // Zero when the levels fit the coins. A profile with 10 coins must have 10 / 4 = 2
            // levels; if only the coins of the last frame had been kept, the difference would
            // show. The limit of 200 belongs to the 800 coins below, after which no more levels
            // are won.
            say("levels astray ", campaign.MaxLevelIndex() - std::min(coins.Value() / 4, 200));
            say("came with ", coins.Value());
        }
        // This is said before the coin of this frame is added, so the number is what the previous
        // frame left. By the rule of the test below, that much must survive a kill at any later
        // moment.
        say("has saved ", coins.Value());
        coins.ChangeValue(1, {});
        // Coin and level change within the same frame, so they have to be saved together. Coin 4
        // wins the first level and coin 800 the last, the 200th. After that only the coins grow.
        if (coins.Value() % 4 == 0 && coins.Value() <= 800) campaign.CompleteCurrentLevel(500, 3, 60);
    });
    application.Run();
}

// Whatever the player earns in a frame is saved before the next frame begins.
TEST(RealProgram, LosesNothingWheneverItIsKilled) {
    const TemporaryFolder home;
    // The seed decides when the game is killed. It is part of the trace, so that a failure tells
    // which sequence of delays led to it.
    const unsigned seed = FirstSeed();
    SCOPED_TRACE("seed " + std::to_string(seed));
    std::mt19937 random(seed);
    const int kills = LONG_RUNS ? 100 : 4;
    int saved = 0;
    Time::duration start_takes{};
    // There is one round more than `kills`, because the last start has to show what the kill
    // before it left behind. All rounds share one home folder, so each start continues with the
    // profile of the previous one.
    for (int round = 0; round <= kills; ++round) {
        const auto began = Time::now();
        Process game(
            {"/proc/self/exe", "--gtest_also_run_disabled_tests", "--gtest_filter=RealProgram.DISABLED_Player"},
            home.path);
        // Even rounds are killed while the player earns coins, odd ones around the end of the
        // start. With 4 kills, rounds 0, 2 and 4 are let through. The last one must be, since only
        // a game that has started tells its coins.
        const bool lets_it_start = round % 2 == 0 || round == kills;
        if (lets_it_start) {
            game.Listen(120s, "came with ");
            start_takes = Time::now() - began;
            // Round 0 plays for the full 900 ms, so that there is something to lose. Later rounds
            // stop after 0 to 899 ms, which puts the kill at an arbitrary point of a frame or of
            // its saving.
            game.Listen(round == 0 ? 900ms : 1ms * int(random() % 900));
        } else {
            // Between 50 and 109 percent of the last measured start: if that took 2 s, the kill
            // comes after 1 s to 2.18 s. Round 0 has measured it before the first odd round needs
            // it.
            game.Listen(start_takes * int(50 + random() % 60) / 100);
        }
        // `Kill` also reads what is left in the pipe, so the last lines that the game printed
        // count below. If the game had ended by itself before, the status would not be that of
        // SIGKILL, and the check after this fails.
        const int status = game.Kill();
        ASSERT_TRUE(WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL) << game.said;
        ASSERT_THAT(game.said, testing::Not(testing::ContainsRegex("profile is lost|execution failed")));

        const auto coins = game.Last("came with ");
        ASSERT_TRUE(coins || !lets_it_start) << game.said;
        // The game was killed before its player began, so it earned nothing in this round and
        // `saved` still holds for the next.
        if (!coins) continue;
        // More than `saved` is fine, less is a loss. If the last line was "has saved 57", the coin
        // added after it may or may not have reached the disk, so the next start may come with 57
        // or 58.
        ASSERT_GE(*coins, saved) << game.said;
        ASSERT_EQ(game.Last("levels astray "), 0) << "coins and levels are of different frames";
        // A kill between the first "came with" and the first "has saved" leaves only the former,
        // so the coins at the start are then the lower bound for the next round.
        saved = game.Last("has saved ").value_or(*coins);
    }
}

TEST(RealProgram, ALinkThatIsOpenedWhileItRunsReachesIt) {
    const TemporaryFolder home;
    const std::string program = fs::path(CONTENT_FOLDER).parent_path() / "number_grove";
    const fs::path data = home.path / "NumberGrove";
    fs::create_directories(data);
    engine::files::WriteFile(data / "ProjectConfig.cfg", R"({"IsDeepLinksLogsEnabled": true})");
    Process game({program}, home.path);
    while (!fs::exists(data / "opened_links")) std::this_thread::sleep_for(1ms);
    // The first copy has made `opened_links` by now but is still loading. This copy has the same
    // home folder, so its link goes to the first one, which has to keep it until it can handle
    // links.
    Process early({program, "roroviziver://saga_map"}, home.path);
    game.Listen(120s, "Parse deep link: roroviziver://saga_map");
    EXPECT_THAT(game.said, testing::HasSubstr("Parse deep link: roroviziver://saga_map")) << "it was still starting";

    game.Listen(120s, "All commands execution completed");
    // Now the first copy has finished its start. The second has to hand over its link and end with
    // 0 by itself. `Wait` kills it after some ten seconds, and then WIFEXITED is false.
    Process second({program, "roroviziver://offer"}, home.path);
    const int status = second.Wait();
    EXPECT_TRUE(WIFEXITED(status) && WEXITSTATUS(status) == 0) << second.said;

    // A stopped process still exists and keeps what it holds, but it can't react. That is how a
    // game that hangs looks to the next copy.
    game.Signal(SIGSTOP);
    Process unheard({program, "roroviziver://daily_sudoku"}, home.path);
    unheard.Listen(60s, "Number Grove is running already, and does not answer");
    EXPECT_THAT(unheard.said, testing::HasSubstr("does not answer")) << "the player would wait for nothing";
    // The link was left while the game stood still. It has to be picked up once the game goes on,
    // although the copy that brought it has already told the player that nobody answers.
    game.Signal(SIGCONT);
    game.Listen(20s, "Application deep link activated: roroviziver://daily_sudoku");
    EXPECT_THAT(game.said, testing::HasSubstr("Application deep link activated: roroviziver://daily_sudoku"))
        << "it was stuck";

    // Without this the next copy would find a running game and pass the link on. It has to be the
    // only one, so that it handles the link itself and its own log can be checked.
    game.Kill();
    // The link contains a line break. If it were printed as it is, the rest would look like a line
    // of the log's own.
    Process next({program, "roroviziver://offer\n[forged] line"}, home.path);
    next.Listen(120s, "All commands execution completed");
    EXPECT_THAT(next.said, testing::Not(testing::HasSubstr("forged")));
}

TEST(RealProgram, APlayerWhoseProgressCannotBeKeptIsWarned) {
    const TemporaryFolder home;
    const fs::path data = home.path / "NumberGrove";
    fs::create_directories(data);
    const std::string program = fs::path(CONTENT_FOLDER).parent_path() / "number_grove";
    // Whoever runs the tests may be allowed to write everywhere, but not on a disk that is read-only.
    Process game({"/usr/bin/unshare", "--map-root-user", "--mount", "/bin/sh", "-c",
                  "mount -t tmpfs -o ro none \"$0\" && echo mounted && exec \"$1\"", data, program},
                 home.path);
    game.Listen(20s, "mounted");
    // `Listen` returns as soon as the output ends, so a machine that refuses the mount is found
    // out at once and not after 20 seconds.
    if (game.said.find("mounted") == game.said.npos) GTEST_SKIP() << "this machine lets nobody mount a disk";
    game.Listen(120s, "All commands execution completed");
    EXPECT_THAT(game.said, testing::HasSubstr("can't write into the folder " + data.string()));
    EXPECT_THAT(game.said, testing::HasSubstr("All commands execution completed"));
}

TEST(RealProgram, AFolderThatThePlayerMendsWhenHeIsWarnedBelongsToOneCopy) {
    const TemporaryFolder home;
    const std::string program = fs::path(CONTENT_FOLDER).parent_path() / "number_grove";
    const fs::path data = home.path / "data";
    // A plain file lies where the data folder has to be, so the game can't create anything below
    // it and has to warn.
    engine::files::WriteFile(data, "in the way");
    // SDL has this program show the warning on Wayland, but may ask it for its version first.
    engine::files::WriteFile(home.path / "zenity", "#!/bin/sh\necho 4.0\nrm -f " + data.string());
    // The file has to be executable, or it could not be run in place of the real `zenity`. It
    // removes the obstacle when it is called, like a player who makes room while the warning is
    // open.
    fs::permissions(home.path / "zenity", fs::perms::owner_all);
    // `Process` passes on just these variables and its own defaults, so PATH has to be given. The
    // home folder comes first in it, so that the script above is found before an installed program
    // of that name. The system folders are needed for `rm`.
    const std::vector<std::string> variables{"XDG_DATA_HOME=" + data.string(), "SDL_VIDEODRIVER=offscreen,wayland",
                                             "PATH=" + home.path.string() + ":/usr/bin:/bin"};
    Process game({program}, home.path, variables);
    game.Listen(120s, "All commands execution completed");
    EXPECT_THAT(game.said, testing::HasSubstr("can't write into the folder " + data.string()));
    // The folder could be made only after the warning. The first copy has to claim it then too, or
    // this second one would not notice it and would keep running until `Wait` kills it.
    Process second({program}, home.path, variables);
    const int status = second.Wait();
    EXPECT_TRUE(WIFEXITED(status) && WEXITSTATUS(status) == 0) << second.said;
}

TEST(RealProgram, SoundComesBackWhenTheSoundCardDoes) {
    const TemporaryFolder home;
    const std::string program = fs::path(CONTENT_FOLDER).parent_path() / "number_grove";
    // The library writes into this file what it would play, and takes a full disk for a card that was pulled out.
    const fs::path card = home.path / "card", recording = home.path / "recording";
    // Writing to /dev/full fails as if the disk had no room left. The link lets the test change
    // what lies behind the name while the configuration stays the same.
    fs::create_symlink("/dev/full", card);
    engine::files::WriteFile(home.path / "sound.conf", "[wave]\nfile=" + card.string());
    Process game({program}, home.path, {"ALSOFT_DRIVERS=wave", "ALSOFT_CONF=" + (home.path / "sound.conf").string()});
    game.Listen(120s, "All commands execution completed");
    // Gives the game time to run into the failure before the card comes back.
    game.Listen(3s);
    // Exchanging the link does nothing to a file that is already open. Sound reaches the recording
    // only when the path is opened anew.
    fs::remove(card);
    fs::create_symlink(recording, card);
    const auto is_heard = [&] {
        const auto sound = engine::files::ReadFile(recording);
        // The file starts with a header that is not zero, so the first 100 bytes don't count.
        // Behind them silence consists of zeros, and a single other byte means that something was
        // played.
        return sound && sound->size() > 100 && sound->find_first_not_of('\0', 100) != sound->npos;
    };
    // Up to 300 rounds of 100 ms, so about half a minute. `Listen` serves as the pause because it
    // also empties the pipe, on which the game would block once it is full.
    for (int i = 0; i < 300 && !(fs::exists(recording) && is_heard()); ++i) game.Listen(100ms);
    EXPECT_TRUE(fs::exists(recording) && is_heard()) << game.said;
}

TEST(RealProgram, AStuckSoundServerKeepsNobodyFromStartingTheGameAgain) {
    const TemporaryFolder home;
    const std::string program = fs::path(CONTENT_FOLDER).parent_path() / "number_grove";
    // Clients wait half a minute for a server that says nothing.
    const int server = socket(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0);
    sockaddr_un address{.sun_family = AF_UNIX, .sun_path = {}};
    (home.path / "server").string().copy(address.sun_path, sizeof address.sun_path - 1);
    ASSERT_EQ(bind(server, reinterpret_cast<const sockaddr*>(&address), sizeof address), 0);
    ASSERT_EQ(listen(server, 5), 0);
    Process game({program}, home.path,
                 {"ALSOFT_DRIVERS=pulse", "PULSE_SERVER=unix:" + (home.path / "server").string()});
    game.Listen(120s, "All commands execution completed");
    game.Signal(SIGTERM);
    bool can_start = false;
    // Twenty seconds are less than the half minute that a client waits, so the folder must come
    // free before the sound library gives up. Each try asks for the folder in the way a new copy
    // of the game would.
    for (const auto end = Time::now() + 20s; !can_start && Time::now() < end;)
        can_start = bool(engine::application::OnlyCopy(home.path / "NumberGrove"));
    EXPECT_TRUE(can_start) << game.said;
    close(server);
}

TEST(RealProgram, ClosesAsUsualWhenItsTerminalIsClosed) {
    const TemporaryFolder home;
    Process game({fs::path(CONTENT_FOLDER).parent_path() / "number_grove"}, home.path);
    game.Listen(120s, "All commands execution completed");
    // Left alone, this signal ends a process at once, and WIFEXITED would be false. An exit with 0
    // shows that the game took it as a request to close.
    game.Signal(SIGHUP);
    const int status = game.Wait();
    EXPECT_TRUE(WIFEXITED(status) && WEXITSTATUS(status) == 0) << game.said;
}

TEST(RealProgram, ASoundStartLeavesThePlayersTerminalEmpty) {
    const TemporaryFolder home;
    const std::string program = fs::path(CONTENT_FOLDER).parent_path() / "number_grove";
    const auto expect_no_trouble = [&](const char* start, std::vector<std::string> variables) {
        SCOPED_TRACE(start);
        Process game({program}, home.path, std::move(variables));
        game.Listen(120s, "All commands execution completed");
        EXPECT_THAT(game.said, testing::HasSubstr("All commands execution completed"));
        // Three more seconds, so that trouble that comes up shortly after the start is caught as
        // well.
        game.Listen(3s);
        EXPECT_THAT(game.said, testing::Not(testing::ContainsRegex("(warning|error|exception): [^\n]*")));
    };
    expect_no_trouble("the very first", {});
    // The same home folder as before, so this start finds the files that the first one has
    // written. The first one had to do without them.
    expect_no_trouble("a later one", {});
    expect_no_trouble("without a network", {"NUMBER_GROVE_NETWORK=None"});

    // The empty value keeps `Process` from adding "all", because it only looks whether the name is
    // there.
    Process quiet({program}, home.path, {"NUMBER_GROVE_LOG="});
    quiet.Listen(5s);
    EXPECT_EQ(quiet.said, "");
}

TEST(RealProgram, AStartThatFailsSaysWhyAndIsNotReportedAsACrash) {
    const TemporaryFolder home;
    const fs::path program = home.path / "number_grove";
    // The copy stands alone in the home folder, so the first start below finds no content. The
    // later ones find the content that is copied next to it.
    fs::copy_file(fs::path(CONTENT_FOLDER).parent_path() / "number_grove", program);
    const auto expect_end = [&](const std::string& reason, std::vector<std::string> variables = {}) {
        Process game({program}, home.path, std::move(variables));
        // The pipe ends with the program, so this returns early after a quick failure. A crash
        // would show as a signal in the status, while an orderly failure is an exit with 1.
        game.Listen(60s);
        const int status = game.Wait();
        EXPECT_TRUE(WIFEXITED(status) && WEXITSTATUS(status) == 1) << game.said;
        EXPECT_THAT(game.said, testing::ContainsRegex(reason));
    };
    expect_end("there is no content");
    fs::copy(CONTENT_FOLDER, home.path / "content", fs::copy_options::recursive);
    expect_end("No display", {"SDL_VIDEODRIVER=none"});
    // By itself, SDL falls back on a driver that shows nothing.
    expect_end("No display", {"SDL_VIDEODRIVER="});
    expect_end("No graphics driver.*needs a graphics driver with OpenGL ES 3", {"SDL_VIDEO_EGL_DRIVER=none"});
    // Some versions of SDL notice it only when they open the window.
    expect_end("No (graphics driver|window to draw in).*needs a graphics driver with OpenGL ES 3",
               {"MESA_GLES_VERSION_OVERRIDE=2.0"});

    // In a bundle, the name of an entry is followed by its content. This damages the first byte of that.
    const std::string name = "resources/FirstScene";
    for (const auto& bundle : fs::directory_iterator(home.path / "content/BundleResources/bundles")) {
        std::string bytes = engine::files::ReadFile(bundle).value();
        for (std::size_t at = 0; (at = bytes.find(name, at)) != bytes.npos; at += name.size())
            if (at >= 30 && bytes.compare(at - 30, 4, "PK\3\4") == 0) {
                bytes[at + name.size()] ^= 1;
                engine::files::WriteFile(bundle, bytes);
            }
    }
    expect_end("FirstScene can't be read");
}

} // namespace
} // namespace composition
