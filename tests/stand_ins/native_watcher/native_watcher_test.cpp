/*
 * Lets copies of this process crash and this process freeze, then checks what `NativeWatcher`
 * tells about it. `Dies` forks a copy that remembers some lines and then does something fatal, and
 * `Earlier` plays the next start, which asks for what was left behind. The two meet in the data
 * folder, which the copy inherits from the fixture, so the order of the calls decides what a start
 * finds.
 */
#include "stand_ins/native_watcher/native_watcher.h"

#include <gmock/gmock.h>
#include <sys/resource.h>
#include <sys/wait.h>

#include <csignal>
#include <future>

#include "engine/files/files.h"
#include "tests/engine/files/temporary_folder.h"

namespace stand_ins::native_watcher {
namespace {

using namespace testing;
using namespace std::chrono_literals;

void RaiseASignal() { std::raise(SIGSEGV); }
void ThrowPastEverybody() { throw std::runtime_error("nobody catches this"); }
// Called with 0, it meets a negative depth only if the number overflows, and a stack of 1 MiB ends
// long before that. The addition after the call gives each depth work to do on its way back.
int UseUpTheStack(int depth) { return depth < 0 ? 0 : UseUpTheStack(depth + 1) + 1; }
// Blocks the calling thread, which runs no frame of the world meanwhile. That is the freeze the
// watchdog is to notice.
void FreezeUntil(const std::function<bool()>& condition) {
    while (!condition()) std::this_thread::sleep_for(1ms);
}

class NativeWatching : public Test {
protected:
    NativeWatching() { engine::files::SetDataFolder(folder.path); }
    ~NativeWatching() override { engine::files::SetDataFolder({}); }

    // What the next start is told about the run before it.
    std::string Earlier() {
        std::string told;
        NativeWatcher watcher(world);
        // The limit is far longer than this function takes, so what is told here comes from an
        // earlier run. The first callback, for a freeze that ends in this run, stays empty.
        watcher.StartWatchdog(3'600'000, {{}, [&](std::string stack) { told += "freeze: " + stack; }});
        watcher.CheckCrashes([&](std::string stack) { told += "crash: " + stack; });
        return told;
    }
    // The signal by which a copy of this program has ended, before the game in it has asked the watcher anything.
    int Dies(void (*deed)()) {
        const pid_t copy = fork();
        if (copy == 0) {
            // The limits are set after the fork and so bind the copy alone. The small stack lets
            // endless recursion end soon.
            const rlimit no_dump{}, small_stack{1 << 20, 1 << 20};
            setrlimit(RLIMIT_CORE, &no_dump);
            setrlimit(RLIMIT_STACK, &small_stack);
            std::freopen("/dev/null", "w", stderr);
            // A sanitizer would have the last word.
            std::signal(SIGSEGV, SIG_DFL);
            // This has to come after the call to `signal` above, which would otherwise put the
            // default action back in place of the watcher's.
            NativeWatcher watcher(world);
            for (int line = 0; line <= 3000; ++line) watcher.Remember("line " + std::to_string(line) + "\n");
            deed();
            // Leaves without destructors or exit handlers. Otherwise a copy whose deed returned
            // would go on with the tests and clean up the folder that its parent still uses.
            _exit(0);
        }
        int status = 0;
        waitpid(copy, &status, 0);
        // 0 stands for a copy that ended by itself, so comparing with a signal also notices a deed
        // that failed to kill.
        return WIFSIGNALED(status) ? WTERMSIG(status) : 0;
    }
    // The tests wait for this file to learn that the watchdog has noticed a freeze, as no callback
    // tells them.
    bool IsFreezeKept() const { return exists(folder.path / "StandIns/NativeWatcher/freeze"); }

    const TemporaryFolder folder;
    engine::scene::World world;
};

TEST_F(NativeWatching, ACrashIsToldOnceAtTheNextStartWithItsStackAndTheLastLines) {
    EXPECT_EQ(Dies(RaiseASignal), SIGSEGV);
    EXPECT_THAT(Earlier(),
                AllOf(StartsWith("crash: Signal 11"), HasSubstr("  at stand_ins.native_watcher.RaiseASignal()"),
                      HasSubstr("Last lines:\nline "), EndsWith("line 2999\nline 3000\n")));
    // Telling a crash uses it up.
    EXPECT_EQ(Earlier(), "");

    // An exception that leaves a thread's function ends in `std::terminate` and so in SIGABRT. The
    // report has to carry both its message and the stack of that other thread.
    EXPECT_EQ(Dies([] { std::thread(ThrowPastEverybody).join(); }), SIGABRT);
    EXPECT_THAT(Earlier(), AllOf(HasSubstr("nobody catches this"), HasSubstr("ThrowPastEverybody()")));

    // With the stack used up, a signal handler can run only on a stack of its own.
    EXPECT_EQ(Dies([] { UseUpTheStack(0); }), SIGSEGV);
    EXPECT_THAT(Earlier(), HasSubstr("UseUpTheStack(int)"));
}

TEST_F(NativeWatching, BeingKilledIsNoCrashAndMakesNoneForgotten) {
    // SIGKILL cannot be caught, so the copy has no chance to write anything.
    const auto be_killed = [] { std::raise(SIGKILL); };
    EXPECT_EQ(Dies(be_killed), SIGKILL);
    EXPECT_EQ(Earlier(), "");

    Dies(RaiseASignal);
    // Neither of these runs asks for crashes, so the first report must outlast both of them.
    for (int runs = 0; runs < 2; ++runs) Dies(be_killed);
    EXPECT_THAT(Earlier(), StartsWith("crash: Signal 11"));
}

TEST_F(NativeWatching, AFreezeIsToldWhenItEndsOrElseAtTheNextStart) {
    std::promise<std::string> told;
    // An optional lets the test end a watcher at a chosen moment and start another in its place.
    std::optional<NativeWatcher> watcher(world);
    const auto freeze = [&](NativeWatcher::Callback thawed) {
        watcher.emplace(world);
        watcher->Remember("last words\n");
        watcher->StartWatchdog(40, {std::move(thawed), {}});
        FreezeUntil([this] { return IsFreezeKept(); });
    };
    // The stack must name this test's own function, which shows that it belongs to the frozen
    // thread and not to the one that watches.
    const auto is_ours = AllOf(HasSubstr("AFreezeIsTold"), EndsWith("last words\n"));

    freeze([&](std::string stack) { told.set_value(stack); });
    // Away, there is no second freeze however slow this machine is.
    world.SetFocus(false);
    EXPECT_THAT(told.get_future().get(), is_ours);
    watcher.reset();
    EXPECT_EQ(Earlier(), "");

    // Without focus the watchdog lets the game rest, so the next freeze would not be noticed.
    world.SetFocus(true);
    freeze([](auto) { ADD_FAILURE() << "it never came back"; });
    // The watcher goes while the freeze still lasts, so the report has to wait for the next start.
    watcher.reset();
    EXPECT_THAT(Earlier(), AllOf(StartsWith("freeze: "), is_ours));
}

TEST_F(NativeWatching, AFreezeThatEndsWithTheGameBeingClosedIsKeptForTheNextStart) {
    {
        NativeWatcher watcher(world);
        watcher.StartWatchdog(40, {[](auto) { ADD_FAILURE() << "no frame is left to report it in"; }, {}});
        FreezeUntil([this] { return IsFreezeKept(); });
        // Quitting ends the freeze without another frame. The pause after it leaves time for a
        // callback that should not come.
        world.Quit();
        std::this_thread::sleep_for(20ms);
    }
    EXPECT_THAT(Earlier(), StartsWith("freeze: "));
}

TEST_F(NativeWatching, AGameThatWaitsForItsPlayerIsNotFrozen) {
    world.SetFocus(false);
    NativeWatcher watcher(world);
    watcher.StartWatchdog(20, {});
    // Five times the limit passes without a frame, yet nothing is written while the game has no
    // focus.
    std::this_thread::sleep_for(100ms);
    EXPECT_FALSE(IsFreezeKept());
}

} // namespace
} // namespace stand_ins::native_watcher
