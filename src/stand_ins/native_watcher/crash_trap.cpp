/*
 * Writes a raw record of a crash while the program dies, and turns it into text in a later run.
 * The constructor opens the file and prepares all that the handlers need, since little may be done
 * inside a signal handler. An uncaught exception passes through `OnTerminate`, which notes its
 * description, and then through the signal that follows. `Describe` reads the bytes back and moves
 * the stack addresses to where the program lies now.
 */
#include "stand_ins/native_watcher/crash_trap.h"

#include <execinfo.h>
#include <fcntl.h>
#include <fmt/format.h>
#include <sys/stat.h>
#include <unistd.h>

#include <csignal>
#include <cstring>

#include "engine/base/log.h"
#include "engine/base/stack.h"

// The linker's marks around the program's own code.
extern "C" const char __executable_start, etext;

namespace stand_ins::native_watcher {
namespace {

constexpr std::array fatal_signals{SIGSEGV, SIGABRT, SIGBUS, SIGFPE, SIGILL, SIGTRAP};

// The file holds this, and then the last lines.
struct Crash {
    // Places mean nothing to another edition of the program.
    std::array<std::int64_t, 2> edition;
    // Where the program was loaded in that run. Frames are kept as absolute addresses and mean
    // nothing without it.
    std::uintptr_t program_address;
    int signal, frame_count;
    std::array<void*, 128> frames;
    std::array<char, 512> exception;
};

// Global, because a signal handler is given no pointer to an object. So there can be one
// `CrashTrap` at a time.
struct Trap {
    int file = -1;
    const LastLines* lines = nullptr;
    Crash crash{};
    std::atomic_flag is_sprung;
    std::array<struct sigaction, fatal_signals.size()> earlier_actions;
    std::terminate_handler earlier_terminate = nullptr;
} trap;

std::array<std::int64_t, 2> Edition() {
    struct stat program{};
    stat("/proc/self/exe", &program);
    return {program.st_size, program.st_mtime};
}

void RestoreActions() {
    for (std::size_t i = 0; i < fatal_signals.size(); ++i)
        sigaction(fatal_signals[i], &trap.earlier_actions[i], nullptr);
}

void OnSignal(int signal) {
    if (!trap.is_sprung.test_and_set()) {
        trap.crash.signal = signal;
        trap.crash.frame_count = backtrace(trap.crash.frames.data(), int(trap.crash.frames.size()));
        // Plain bytes through `write`, as a handler must neither allocate nor format.
        [[maybe_unused]] const bool is_written =
            write(trap.file, &trap.crash, sizeof(Crash)) > 0 && write(trap.file, trap.lines, sizeof(LastLines)) > 0;
    } else {
        // Another thread is writing, and will end us all.
        sleep(2);
    }
    // Restored first, so that the raised signal meets the earlier action and not this handler
    // again. It is blocked until the handler returns, and takes effect then.
    RestoreActions();
    raise(signal);
}

// Nothing has been unwound: the signal that follows finds the stack of the throw.
void OnTerminate() {
    if (const auto exception = std::current_exception())
        engine::Describe(exception).copy(trap.crash.exception.data(), trap.crash.exception.size() - 1);
    trap.earlier_terminate();
}

std::string StackOf(const Crash& crash) {
    const bool is_this_edition = crash.edition == Edition();
    const std::uintptr_t address = engine::ProgramAddress();
    std::vector<void*> own_frames;
    std::string bare_places;
    // The first is that of the trap.
    for (int i = 1; i < std::min(crash.frame_count, int(crash.frames.size())); ++i) {
        // A frame at 0x5010 in a program loaded at 0x5000 has the offset 0x10; if the program now
        // lies at 0x9000, the place is 0x9010.
        const std::uintptr_t offset = std::uintptr_t(crash.frames[std::size_t(i)]) - crash.program_address;
        const auto* const place = reinterpret_cast<const char*>(address + offset);
        // Leaves out frames in libraries, which are loaded elsewhere.
        if (place < &__executable_start || place > &etext) continue;
        own_frames.push_back(const_cast<char*>(place));
        bare_places += fmt::format("  at <{:#x} of an earlier edition>\n", offset);
    }
    return is_this_edition ? engine::StackText(own_frames) : bare_places;
}

} // namespace

CrashTrap::CrashTrap(const std::filesystem::path& file, const LastLines& lines) {
    // Empties the file, so the record of an earlier crash must be read before this.
    trap.file = open(file.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    trap.lines = &lines;
    trap.crash = {Edition(), engine::ProgramAddress()};
    // The first walk along a stack loads a library, which a handler must not.
    backtrace(trap.crash.frames.data(), 1);

    struct sigaction action{};
    action.sa_handler = OnSignal;
    // Uses a thread's alternate stack if it has one; after a stack overflow the normal one has no
    // room.
    action.sa_flags = SA_ONSTACK;
    for (std::size_t i = 0; i < fatal_signals.size(); ++i)
        sigaction(fatal_signals[i], &action, &trap.earlier_actions[i]);
    trap.earlier_terminate = std::set_terminate(OnTerminate);
}

CrashTrap::~CrashTrap() {
    // The handlers go before the file is closed, so that none writes to a closed descriptor.
    std::set_terminate(trap.earlier_terminate);
    RestoreActions();
    if (trap.file >= 0) close(trap.file);
}

std::string CrashTrap::Describe(std::string_view bytes) {
    // An empty file, as after a run without a crash, gives empty text.
    if (bytes.size() < sizeof(Crash)) return {};
    Crash crash;
    std::memcpy(&crash, bytes.data(), sizeof crash);
    crash.exception.back() = '\0';
    std::string text = fmt::format("Signal {} ({})\n", crash.signal, strsignal(crash.signal));
    if (crash.exception[0]) text += fmt::format("Uncaught exception: {}\n", crash.exception.data());
    text += StackOf(crash);

    // If the last lines were cut off, the report does without them.
    if (bytes.size() != sizeof(Crash) + sizeof(LastLines)) return text;
    LastLines lines;
    std::memcpy(&lines, bytes.data() + sizeof crash, sizeof lines);
    return text + "Last lines:\n" + lines.Text();
}

} // namespace stand_ins::native_watcher
