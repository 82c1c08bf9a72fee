#include "library/analytics_clients/firebase/crash_tester.h"

#include <csignal>
#include <limits>

#include "engine/base/log.h"

namespace firebase {

constexpr const char* sender = "firebase.CrashTester";

void CrashTester::NonFatalError() { engine::LogException(sender, "A failure to try the crash reports with"); }

void CrashTester::ExhaustMemory() noexcept {
    // One block that is larger than any device's memory: filling the memory step by step would end other programs
    // first.
    [[maybe_unused]] void* volatile block = operator new(std::numeric_limits<std::ptrdiff_t>::max());
    std::abort();
}

void CrashTester::ForceCrash(Kind kind) {
    if (kind == Kind::FatalError) std::terminate();
    if (kind == Kind::AccessViolation) std::raise(SIGSEGV);
    std::abort();
}

void CrashTester::NativeError(std::string_view message) {
    engine::LogError(sender, message);
    std::abort();
}

} // namespace firebase
