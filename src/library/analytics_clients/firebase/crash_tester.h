#pragma once

#include <string_view>

namespace firebase {

// For testers who want to see that a failure reaches the crash reports. All but the first end the program.
struct CrashTester {
    enum class Kind { Abort, FatalError, AccessViolation };

    static void NonFatalError();
    [[noreturn]] static void ExhaustMemory() noexcept;
    [[noreturn]] static void ForceCrash(Kind kind);
    // Logs the message as the program's last line.
    [[noreturn]] static void NativeError(std::string_view message);
};

} // namespace firebase
