/*
 * Checks the snapshots that a running session keeps as files in its info directory. Each test
 * changes something on the device, lets time pass and reads the file back through the session's
 * own file control, so the scrambling and encoding match.
 */
#include <gmock/gmock.h>

#include "tests/library/diagnostics/reports/reporting_device.h"

namespace diagnostics::reports {
namespace {

using namespace testing;

struct Snapshots : Test, ReportingDevice {
    using ReportingDevice::Run;
    template <class T>
    T Stored() {
        SessionManager& session = center->Sessions();
        return session.FileControl()->Read<T>(session.InfoDirectory() / Paths::InfoFile(T::item_name)).value();
    }
};

TEST_F(Snapshots, AreKeptUpToDateOnTheDisk) {
    // With no waiting time, a snapshot is already up to date after a short Run().
    config.time_to_update_app_state = 0;
    Start();
    EXPECT_EQ(Stored<AppInfo>().pause_app, "");
    EXPECT_EQ(Stored<AppInfo>().time_startup, ".000");
    EXPECT_FALSE(Stored<AppInfo>().is_empty_info);
    EXPECT_EQ(Stored<DeviceInfo>().internet_reachability, "");
    EXPECT_GT(Stored<DeviceInfo>().processor_count, 0);

    Run(1.5f);
    EXPECT_THAT(Stored<AppInfo>().time_startup, StartsWith("1.0"));
    EXPECT_EQ(Stored<DeviceInfo>().internet_reachability, "LocalNetwork");
    world->SetPaused(true);
    // A step of no length lets the pause be noticed without moving the clock, so it is stored with
    // the time 1.500.
    world->Step(0);
    const auto pause = Converter::FromJson<StateInfo<bool>>(Stored<AppInfo>().pause_app).value();
    EXPECT_THAT(pause, FieldsAre(true, "1.500", Ge(24)));
}

TEST_F(Snapshots, CustomKeysKeepTheirOrderAndCanBeSwitchedOff) {
    Start();
    Keys().Set({{"level", 1}, {"gone", true}, {"mode", nullptr}, {"", "no key"}});
    Keys().Set("level", 12);
    Keys().Delete("gone");
    Run(11);
    // "level" keeps its first place with its new value, null becomes an empty text, and the entry
    // without a key is dropped.
    EXPECT_THAT(Stored<CustomStates>().GetNodes(), ElementsAre("level:: 12", "mode:: "));

    center->Configuration().SetConfig(
        std::make_shared<ConfigController>(engine::Dictionary{{"customKeysProviderEnable", false}}));
    Keys().Set("level", 13);
    EXPECT_THAT(Keys().Nodes(), IsEmpty());
}

} // namespace
} // namespace diagnostics::reports
