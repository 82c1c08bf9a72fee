/*
 * Ends the process by `std::terminate`, by raising SIGSEGV or by `std::abort`, depending on the
 * kind.
 */
#include "library/analytics_clients/firebase/crash_tester.h"

#include <csignal>
#include <exception>

namespace firebase {

void CrashTester::ForceCrash(Kind kind) {
    if (kind == Kind::FatalError) std::terminate();
    if (kind == Kind::AccessViolation) std::raise(SIGSEGV);
    // Also reached when a SIGSEGV handler returns, which keeps the promise of `[[noreturn]]`.
    std::abort();
}

} // namespace firebase
