// The whole game with its diagnostics.
#include <csignal>

#include "game/app/api/library_modules.h"
#include "game/app/logger/provider.h"
#include "game/game_foundation/logger/project_logger.h"
#include "library/diagnostics/controller.h"
#include "library/diagnostics/debug_logger.h"
#include "library/diagnostics/lags/lags_module.h"
#include "stand_ins/telemetry/crashlytics.h"
#include "tests/game/played_game.h"
#include "tests/library/diagnostics/built_center.h"

namespace app::logger {
namespace {

using game_foundation::logger::ProjectLogger;
using namespace testing;
using namespace diagnostics;
using engine::LogChannel;

// Dereferences the module it finds, so it may be used only once the start-up has initialized the
// modules. A restart calls for a new lookup.
IDiagnosticCenter& CenterOf(PlayedGame& game) {
    return *library_modules::FindModule<IDiagnosticCenter>(game.Get<library_modules::IMasterModuleController>());
}

TEST(DiagnosedGame, EveryLineIsOnceOnTheConsoleAndInTheFileOfItsRun) {
    PlayedGame game;
    game.ExpectError("went wrong");
    ProjectLogger::LogError("the game went wrong");
    ProjectLogger::GetLogger()->Log(core::logging::TypeLog::Error, "Module", {}, "a module went wrong");
    engine::LogError("scene.World", "the engine went wrong");
    // Logged through LogError like the first line, yet it does not count as an error: the count
    // below is 3, from the project, the module and the engine.
    ProjectLogger::LogError("StoreServices init failed: NoProductsAvailable, as on many a device");
    EXPECT_EQ(game.log.Count(LogChannel::Error), 3);
    // Asked for while the game still runs, since the center is reached through it. The file is
    // read after Close and has to be decrypted.
    const Path file = CenterOf(game).Logs->LogsDirectory() / "__AllTags.txt";
    game.Close();

    const std::string text = *core::io::SystemIO().ReadAllTextWithCrypt(file, Encoding::Utf8, CryptControl(true));
    for (const char* line : {"InitializeProjectSettings", "[Error][ProjectLogger] the game went wrong\n  at app.logger",
                             "[Module] a module went wrong", "[Engine][scene.World] the engine went wrong"})
        EXPECT_THAT(text, HasSubstr(line));
    game.Start();
    EXPECT_EQ(CenterOf(game).Sessions().ModuleSession(), 2);
    EXPECT_EQ(CenterOf(game).Sessions().StartAppSession(), 2);
}

TEST(DiagnosedGame, TheStartSwitchesTheWatchersOnButLeavesTheSignalsOfATestAlone) {
    struct sigaction before{}, after{};
    // With a null action sigaction only reads the current handler. It is read before the game
    // exists and again after it has run, so a handler installed by the start would show as a
    // difference.
    sigaction(SIGSEGV, nullptr, &before);
    PlayedGame game;
    game.Run(1.5f);
    sigaction(SIGSEGV, nullptr, &after);
    EXPECT_EQ(after.sa_handler, before.sa_handler);

    EXPECT_TRUE(CenterOf(game).MonitorLags->IsMeasuring());
    const auto& crashlytics = game.Get<stand_ins::telemetry::Crashlytics>();
    EXPECT_EQ(crashlytics.user_id, game.Get<library_modules::IIdsManager>().PublicDeviceId());
    EXPECT_THAT(crashlytics.lines, Contains(HasSubstr("Command execution")));
}

TEST(DiagnosedGame, LogsLinesThatBringTheirOwnStackTrace) {
    PlayedGame game;
    const auto provider = std::make_shared<ProjectLoggerDiagnosticCenterProvider>();
    const auto records = std::make_shared<CollectedRecords>();
    CenterOf(game).Logs->RegisterLogProvider(provider);
    CenterOf(game).Logs->RegisterLogOutput(records);
    provider->OnGenerateEvent(logs::TypeLog::Warning, logs::StackTrace::FromText("  at Shop.Open()\n"), "odd");
    DebugLogger2::SetLogger(CenterOf(game).Logs->Logger());
    DebugLogger2::GetLogger()->Log(logs::TypeLog::Info, {}, {}, "by the tester's own way");
    // The logger belongs to this game's center but is held in a static place, so it is taken out
    // before the game ends.
    DebugLogger2::SetLogger(nullptr);

    // An assertion, because the lines below index into the list. The first line was raised without
    // a tag and gets that of its provider.
    ASSERT_THAT(records->Messages(), ElementsAre("odd", "by the tester's own way"));
    EXPECT_EQ(records->all[0].tag, "ProjectLogger");
    EXPECT_EQ(records->all[0].stack_trace.FirstLine(), "  at Shop.Open()");
}

// The failure of an output is logged as well, and that line goes to the same failing output. The
// upper bound on exceptions shows that this does not go round in circles.
TEST(DiagnosedGame, StartsAndPlaysAlthoughAnOutputFailsAtEveryLine) {
    struct FailingOutput final : logs::ILogOutput {
        void OutputLog(const logs::ILogProvider&, const logs::LogData&) override {
            throw engine::StateError("stumbled");
        }
    };
    PlayedGame game([](auto& program) {
        // The plus turns the lambda into a plain function pointer.
        library_modules::ConfigureModule<DiagnosticCenterController>(
            program.services, +[](DiagnosticCenterBuilder& builder) {
                builder.Node<logs::LogsBuilder>().AddLogOutput(std::make_shared<FailingOutput>());
            });
    });
    game.ExpectError("stumbled");
    game.TapOn("StartGame/Play");
    game.LeaveFor(engine::TimeSpan::Seconds(5));
    game.Run(3);
    EXPECT_NE(game.TopScenario(), "StartGame");
    EXPECT_LT(game.log.Count(LogChannel::Exception), 1000);
}

TEST(DiagnosedGame, StartsAndPlaysWhenItsFolderCannotBeMade) {
    // An empty file takes the place of the folder, so creating the folder fails for the whole run.
    PlayedGame game([](auto&) {
        std::filesystem::create_directories(Paths::ModulePath().parent_path());
        engine::files::WriteFile(Paths::ModulePath(), "");
    });
    game.TapOn("StartGame/Play");
    game.LeaveFor(engine::TimeSpan::Seconds(5));
    game.Run(3);
    EXPECT_NE(game.TopScenario(), "StartGame");
    // The trouble must be reported at least once, but not with every line that cannot be written.
    EXPECT_THAT(game.log.Count(LogChannel::Error) + game.log.Count(LogChannel::Exception), AllOf(Gt(0), Lt(100)));
    game.Kill();
    // These errors were not announced with ExpectError, so they are removed once they have been
    // counted.
    game.log.Clear();
}

TEST(DiagnosedGame, StartsAndPlaysOnAFullDisk) {
    // Held in an optional so that the disk can be freed before the expectations below, while the
    // game has already been killed under the shortage.
    std::optional<NearlyFullDisk> full_disk(100);
    PlayedGame game;
    game.TapOn("StartGame/Play");
    game.LeaveFor(engine::TimeSpan::Seconds(5));
    game.Run(3);
    // Copied now, because after Kill there is no running game to ask for its scenario.
    const std::string scenario = game.TopScenario();
    game.Kill();
    // What this test has to say may go into a file too.
    full_disk.reset();
    EXPECT_NE(scenario, "StartGame");
    EXPECT_THAT(game.log.Count(LogChannel::Error) + game.log.Count(LogChannel::Exception), AllOf(Gt(0), Lt(1000)));
    game.log.Clear();
}

} // namespace
} // namespace app::logger
