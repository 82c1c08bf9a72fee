#pragma once

namespace firebase {

// Ends the program, for testers who want to see that a crash reaches the reports.
struct CrashTester {
    enum class Kind { Abort, FatalError, AccessViolation };
    [[noreturn]] static void ForceCrash(Kind kind);
};

} // namespace firebase
