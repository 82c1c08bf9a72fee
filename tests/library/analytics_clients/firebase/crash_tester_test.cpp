#include "library/analytics_clients/firebase/crash_tester.h"

#include <gtest/gtest.h>
#include <sys/resource.h>

namespace firebase {
namespace {

void LeaveNoCoreFile() {
    const rlimit none{};
    setrlimit(RLIMIT_CORE, &none);
}

// The debug menu's tests press the buttons of the forced crashes.
TEST(CrashTesterDeathTest, EndsTheProgramAndSaysWhy) {
    EXPECT_DEATH((LeaveNoCoreFile(), CrashTester::ExhaustMemory()), "alloc");
    EXPECT_DEATH((LeaveNoCoreFile(), CrashTester::NativeError("on purpose")), "on purpose");
}

} // namespace
} // namespace firebase
