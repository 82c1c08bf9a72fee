/*
 * Checks how log lines reach Crashlytics through a queue that waits for Firebase, and how the
 * Firebase app id gets into the Android resources. A provider raises each line as an event, and
 * the output subscribed to it holds the line back until Firebase is ready and the main thread can
 * write. The queue tests decide themselves when Firebase finishes and when a frame begins.
 */
#include <gmock/gmock.h>

#include "engine/files/files.h"
#include "game/app/logger/crash_log/app_id_updater.h"
#include "game/app/logger/crash_log/firebase_log_output.h"
#include "game/app/logger/provider.h"
#include "stand_ins/telemetry/crashlytics.h"
#include "tests/engine/files/temporary_folder.h"

namespace app::logger {
namespace {

using namespace testing;

// Its Init stays pending until a test calls TaskSuccess, and repeated calls return the same task.
// It remembers the thread it was built on and fails the test if Init is called from another.
struct SlowFirebase final : firebase::IFirebaseWrapper {
    const engine::outside::FirebaseApp* App() const override { return nullptr; }
    core::tasks::ITaskSourceState& Init() override {
        EXPECT_EQ(std::this_thread::get_id(), main_thread);
        if (start.IsDisposed()) start.Start();
        return start;
    }
    core::tasks::TaskSource start;
    const std::thread::id main_thread = std::this_thread::get_id();
};

struct CrashLog : Test {
    void Log(int first, int last) {
        for (int number = first; number <= last; ++number)
            provider.OnGenerateEvent(core::logging::TypeLog::Info, {}, std::to_string(number));
    }
    const std::shared_ptr<SlowFirebase> firebase = std::make_shared<SlowFirebase>();
    stand_ins::telemetry::Crashlytics crashlytics;
    FirebaseLogOutput output{firebase, crashlytics};
    ProjectLoggerDiagnosticCenterProvider provider;
    // Declared last, so the subscription is gone before the output it calls is destroyed.
    const engine::Subscription records = provider.GenerateEvent.Subscribe(&output, &FirebaseLogOutput::OutputLog);
};

TEST_F(CrashLog, QueuesAHundredLinesAndWritesTenInAFrame) {
    Log(1, 105);
    EXPECT_THAT(crashlytics.lines, IsEmpty());
    firebase->start.TaskSuccess();
    Log(106, 108);
    EXPECT_THAT(crashlytics.lines, ElementsAre("6", "7", "8", "9", "10", "11", "12", "13", "14", "15"));
    output.BeginFrame();
    EXPECT_EQ(crashlytics.lines.size(), 10u);
    Log(109, 109);
    EXPECT_EQ(crashlytics.lines.back(), "25");
}

TEST_F(CrashLog, WritesLinesOfOtherThreadsOnTheMainThreadInOrder) {
    // Started here because the first lines come from another thread, where Init must not be
    // called.
    firebase->Init();
    firebase->start.TaskSuccess();
    std::thread([this] { Log(1, 2); }).join();
    EXPECT_THAT(crashlytics.lines, IsEmpty());
    Log(3, 3);
    std::thread([this] { Log(4, 4); }).join();
    output.BeginFrame();
    output.OnUpdateParameters(*diagnostics::ConfigController({{"firebaseLogEnabled", false}}).GetParameters());
    Log(5, 5);
    EXPECT_THAT(crashlytics.lines, ElementsAre("1", "2", "3", "4"));
}

TEST(FirebaseAppId, IsCopiedForTheRightPackageAlone) {
    const engine::LogCapture log;
    const TemporaryFolder folder;
    const auto values = folder.path / "Plugins/Android/FirebaseApp.androidlib/res/values";
    for (const auto& each : {values, folder.path / "Firebase", folder.path / "Files"}) create_directories(each);
    // The first client has neither an id nor a package and must be passed over. Just the text of
    // google_app_id changes; its attribute and the other entry stay as they are.
    engine::files::WriteFile(folder.path / "Firebase/google-services.json", R"({"client": [{"client_info": {}},
        {"client_info": {"mobilesdk_app_id": "1:2", "android_client_info": {"package_name": "grove"}}}]})");
    engine::files::WriteFile(values / "google-services.xml",
                             R"(<resources><s name="key">k</s><s name="google_app_id" t="no">old</s></resources>)");
    UpdateGoogleServicesXml(folder.path / "Files", "grove");
    UpdateGoogleServicesXml(folder.path / "Files", "other");
    EXPECT_EQ(engine::files::ReadFile(values / "google-services.xml"),
              R"(<resources><s name="key">k</s><s name="google_app_id" t="no">1:2</s></resources>)");
    EXPECT_EQ(log.Count(engine::LogChannel::Warning, "Unable to find app id for other"), 1);
}

} // namespace
} // namespace app::logger
