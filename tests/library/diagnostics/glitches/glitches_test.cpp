#include "library/diagnostics/glitches/glitches_module.h"
#include "library/diagnostics/glitches/stored_crashes.h"
#include "tests/library/diagnostics/built_center.h"

namespace diagnostics::glitches {
namespace {

using namespace testing;

struct Watcher final : engine::outside::INativeWatcher {
    void StartWatchdog(std::int64_t milliseconds, FreezeListener listener) override {
        timeout = milliseconds;
        freezes = std::move(listener);
    }
    void CheckCrashes(Callback callback) override { crashed = std::move(callback); }
    void Remember(std::string_view) override {}

    std::int64_t timeout = 0;
    FreezeListener freezes;
    Callback crashed;
};

using Glitches = BuiltCenter;

TEST_F(Glitches, AreReportedOnTheMainThreadAndNotAfterTheEnd) {
    Watcher watcher;
    config.time_to_anr = 3;
    Start([&](DiagnosticCenterBuilder& builder) { builder.Node<GlitchesBuilder>().SetNativeWatcher(watcher); });
    Step(0.25f, 3);
    EXPECT_EQ(watcher.timeout, 0);
    Step(0.25f, 2);
    EXPECT_EQ(watcher.timeout, 5000);

    std::vector<std::string> heard;
    const auto freezes = center->Glitches->AnrCaught.Subscribe([&](auto& stack, GlitchSession session) {
        heard.push_back(stack + (session == GlitchSession::Current ? " now" : " earlier"));
    });
    const auto crashes = center->Glitches->CrashCaught.Subscribe([&](auto& tag, auto&) { heard.push_back(tag); });
    std::thread([&] {
        watcher.freezes.on_app_not_responding("a");
        watcher.freezes.on_check_previous_anr("b");
        watcher.crashed("");
        watcher.crashed("c");
    }).join();
    EXPECT_THAT(heard, IsEmpty());
    Step(0.25f);
    // A module that outlives the center must not reach for it.
    const auto held = center->Glitches;
    Kill();
    watcher.crashed("d");
    EXPECT_THAT(heard, ElementsAre("a now", "b earlier", "ANDROID_CRASH"));
}

TEST_F(Glitches, CrashesStoredBeforeTheFirstRunAreIgnored) {
    engine::files::Preferences preferences(folder.path / "preferences");
    std::string heard;
    const IosGlitchesController controller([&](auto, const std::string& text) { heard += text; });
    for (std::vector<StoredCrash> stored : {std::vector<StoredCrash>{{now, "a"}}, {{now, "b"}, {now, "c"}}}) {
        controller.Run(stored, preferences);
        EXPECT_THAT(stored, IsEmpty());
    }
    EXPECT_EQ(heard, "bc");
}

} // namespace
} // namespace diagnostics::glitches
