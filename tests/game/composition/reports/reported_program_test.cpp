// Crashes and freezes of the real program, and the reports about them.
#include <sys/resource.h>

#include "engine/graphics/screen.h"
#include "engine/waiting/waits.h"
#include "game/app/api/library_modules.h"
#include "game/composition/composition.h"
#include "game/game_foundation/logger/project_logger.h"
#include "library/diagnostics/controller.h"
#include "library/diagnostics/reports/reports_module.h"
#include "stand_ins/native_watcher/native_watcher.h"
#include "stand_ins/reports/reports_server.h"
#include "tests/game/composition/process.h"
#include "tests/game/played_game.h"
#include "tests/library/diagnostics/reports/unzip.h"
#include "tests/stand_ins/backend/served_backend.h"

namespace composition {
namespace {

using namespace std::chrono_literals;
using namespace testing;
using diagnostics::reports::Unzipped;
using game_foundation::logger::ProjectLogger;
using stand_ins::native_watcher::NativeWatcher;
using stand_ins::reports::ReceivedReport;
using stand_ins::reports::ReportsServer;

// Raises the signal of a memory fault instead of causing one, because a sanitizer would end the program before the
// signal.
void DieOfASignal(NativeWatcher&) { std::raise(SIGSEGV); }

// A function of its own, so that its name appears in the stack of the report.
void ThrowWhereNobodyCatches() { throw engine::StateError("nobody expects this"); }
// An exception that leaves the function of a thread ends the program through std::terminate. On
// the main thread, callers further up would have the chance to catch it.
void DieOfAnException(NativeWatcher&) { std::thread(ThrowWhereNobodyCatches).join(); }

// The depth counts up from 0, so the condition that would end the recursion is not met before the
// stack is used up.
int UseUpTheStack(int depth) { return depth < 0 ? 0 : UseUpTheStack(depth + 1) + 1; }
void DieOfAWorkersStack(NativeWatcher&) {
    engine::Waits::RunJob([] { UseUpTheStack(0); }, {});
    engine::Waits::FinishJobs();
}

// The watcher reports a freeze early only in this case, so that in the others a busy machine is not taken for one.
void FreezeForGood(NativeWatcher& watcher) {
    watcher.StartWatchdog(200, watcher.freezes);
    while (true) std::this_thread::sleep_for(1s);
}

// One way for the game to fail and what its report must show. `name` selects it through the
// variable TROUBLE. `message` is compared as a whole, so the blank at the end of "ANDROID_CRASH "
// counts, while `cause` and `function` only have to occur in the text about the reason.
struct Trouble {
    std::string name;
    void (*happen)(NativeWatcher&);
    // A text that the report must contain.
    std::string message, cause, function;
};
const Trouble troubles[] = {
    {"signal", DieOfASignal, "ANDROID_CRASH ", "Signal 11", "DieOfASignal("},
    {"exception", DieOfAnException, "ANDROID_CRASH ", "nobody expects this", "ThrowWhereNobodyCatches("},
    {"overflow", DieOfAWorkersStack, "ANDROID_CRASH ", "Signal 11", "UseUpTheStack("},
    {"freeze", FreezeForGood, "ANDROID_ANR [Previous]", "Application.Run(", "FreezeForGood("},
};

// Called while the reports are being configured. The variable must be set, which the game below
// has checked before it gets here.
void NameServer(diagnostics::DiagnosticCenterBuilder& builder) {
    builder.Node<diagnostics::reports::ReportsBuilder>().SetLiveUrl(std::getenv("REPORTS_SERVER"));
}

// Not a test, but the game that the tests below start. The environment says how it fails, and where its server is.
TEST(ReportedProgram, DISABLED_Game) {
    if (!std::getenv("REPORTS_SERVER")) GTEST_SKIP() << "only for the test below";
    // Both limits are zero, so the intended crashes leave no core files behind.
    const rlimit no_core_file{};
    setrlimit(RLIMIT_CORE, &no_core_file);
    engine::application::Application application;
    application.world.Part<engine::graphics::Screen>().SetPhone(90, 160, 35);
    Assemble(application);
    // This has to stand between `Assemble` and `Launch`: the services must exist, and the address
    // has to be known before the launch puts the reports to use.
    app::library_modules::ConfigureModule<diagnostics::DiagnosticCenterController>(application.services, NameServer);
    Launch(application);
    // Fails after the launch but before `Run`, so no frame has passed. The other troubles wait for
    // a tick.
    if (std::getenv("TROUBLE") == std::string("start")) ThrowWhereNobodyCatches();
    // A name that is not in the table, such as "none", gives the end of it. The game then plays on
    // without trouble and can send what the previous start left.
    const auto trouble = std::ranges::find(troubles, std::getenv("TROUBLE"), &Trouble::name);
    const auto play = application.world.On(engine::scene::Phase::Tick).Subscribe([&](auto&) {
        auto& watcher = application.services.Get<NativeWatcher>();
        // Until `on_check_previous_crash` is set, the watcher is not ready to be tried out, so the
        // trouble waits for a later frame.
        if (trouble == std::end(troubles) || !watcher.on_check_previous_crash) return;
        ProjectLogger::LogWarning("all is well");
        // The test looks for this line in the report, which shows that the log is included right
        // up to the failure.
        ProjectLogger::LogWarning("last words before the " + trouble->name);
        trouble->happen(watcher);
    });
    application.Run();
}

// A device with a reports server on the loopback address.
struct Device {
    Device() { server.SetBehaviour(stand_ins::reports::Behaviour::WantsArchives); }
    void Start(const std::string& trouble) {
        // `emplace` first destroys the previous `Process`, which kills a game that still runs,
        // such as a frozen one. Without --gtest_catch_exceptions=0 the test framework would catch
        // the exception of the case "start", and there would be no crash.
        game.emplace(
            std::vector<std::string>{"/proc/self/exe", "--gtest_also_run_disabled_tests", "--gtest_catch_exceptions=0",
                                     "--gtest_filter=ReportedProgram.DISABLED_Game"},
            home.path, std::vector{"TROUBLE=" + trouble, "REPORTS_SERVER=" + served.Address() + "event"});
    }
    void ListenUntil(const std::function<bool()>& condition) {
        // Gives up after 180 seconds without a failure, so callers check the result themselves.
        // Listening keeps the game from blocking on a full pipe. The sleep is needed once the game
        // has ended, because `Listen` then returns at once.
        for (const auto end = Process::Time::now() + 180s; !condition() && Process::Time::now() < end;) {
            game->Listen(10ms);
            std::this_thread::sleep_for(10ms);
        }
    }
    bool IsFrozen() const { return std::filesystem::exists(home.path / "NumberGrove/StandIns/NativeWatcher/freeze"); }
    // Reports of lags are ignored, because a slow machine sends some.
    std::optional<ReceivedReport> Report(const std::string& message) const {
        for (const ReceivedReport& report : server.Received())
            if (*report.request.Find("message") == message) return report;
        return std::nullopt;
    }

    TemporaryFolder home;
    ReportsServer server;
    stand_ins::backend::ServedBackend served{server};
    // Declared last and so destroyed first: the game is dead before its server and its folder go
    // away.
    std::optional<Process> game;
};

TEST(ReportedProgram, ACrashOrAFreezeReachesTheServerAtTheNextStart) {
    // All cases run at the same time, because they mostly wait.
    std::map<std::string, Device> devices;
    // The devices are created in place and stay there, which matters because `served` refers to
    // the `server` of the same device.
    for (const Trouble& trouble : troubles) devices[trouble.name].Start(trouble.name);
    for (auto& [name, device] : devices) {
        // A frozen game does not end, so listening for its end would take the full 180 seconds.
        // The file that shows the freeze is awaited instead, and the next `Start` kills the game.
        if (name == "freeze")
            device.ListenUntil([&] { return device.IsFrozen(); });
        else
            device.game->Listen(180s);
        // The second start has no trouble of its own. It finds the traces of the first in the home
        // folder and reports them.
        device.Start("none");
    }

    for (const Trouble& trouble : troubles) {
        SCOPED_TRACE(trouble.name);
        Device& device = devices[trouble.name];
        device.ListenUntil([&] { return device.Report(trouble.message).has_value(); });
        const auto report = device.Report(trouble.message);
        ASSERT_TRUE(report) << device.game->said;
        EXPECT_THAT(device.served.Requests(), Each(StartsWith("POST /event HTTP/1.1")));

        const Unzipped archive(report->archive);
        EXPECT_THAT(archive.Text("__ReasonData__.txt"), AllOf(HasSubstr(trouble.cause), HasSubstr(trouble.function),
                                                              HasSubstr("last words before the " + trouble.name)));
        // The report is sent in the second session but must describe the first, in which the
        // failure happened. The log below is checked for the same reason.
        EXPECT_THAT(archive.Text("__AppInfo__.txt"), HasSubstr("\"module_session\": 1,"));
        EXPECT_THAT(archive.Log(), HasSubstr("End init. Session 1."));
    }
}

TEST(ReportedProgram, AnExceptionBeforeTheFirstFrameReachesTheServerAtTheNextStart) {
    Device device;
    device.Start("start");
    // Returns when the output ends, that is, after the uncaught exception has ended the game.
    device.game->Listen(180s);
    device.Start("none");
    device.ListenUntil([&] { return device.Report("ANDROID_CRASH ").has_value(); });
    const auto report = device.Report("ANDROID_CRASH ");
    ASSERT_TRUE(report) << device.game->said;
    EXPECT_THAT(Unzipped(report->archive).Text("__ReasonData__.txt"),
                AllOf(HasSubstr("nobody expects this"), HasSubstr("ThrowWhereNobodyCatches(")));
}

TEST(ReportedProgram, WithTheShippedSettingsAnErrorIsReportedWithoutANetwork) {
    PlayedGame game;
    // Has to come before the error, which the game would otherwise count as a failure of the test.
    game.ExpectError("the board is upside down");
    ProjectLogger::LogError("the board is upside down");
    game.Run(3);
    // Here game and server are in the same process, so the reports can be taken from the game's
    // own services.
    const auto received = game.Get<ReportsServer>().Received();
    ASSERT_EQ(received.size(), 1u);
    EXPECT_EQ(*received[0].request.Find("message"), "the board is upside down");
    EXPECT_NE(*received[0].request.Find("additional_data")->As<engine::Dictionary>().Find("app_number"), "#0");
}

} // namespace
} // namespace composition
