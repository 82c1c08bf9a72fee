/*
 * Follows sessions from start to end: when they close, and with which id, time and duration. The
 * fixture lets the first start arrive and keeps the time of its SessionStart, from which later
 * times are reckoned. Tests then leave, restart, move the clock or overwrite stored values, and
 * read the results at the collector. Sessions and Duration deliver waiting events first; Last does
 * not, so one event of its name must already have arrived.
 */
#include "tests/library/analytics_clients/ulvo/test_device.h"

namespace ulvo {
namespace {

using testing::ElementsAre;

struct UlvoSessions : testing::Test {
    UlvoSessions() {
        device.Deliver();
        start = Last("SessionStart")["event_time"].ToInt64();
    }

    Texts Sessions() {
        device.Deliver();
        Texts names = device.Arrived();
        std::erase_if(names, [](const std::string& name) { return !name.starts_with("Session"); });
        return names;
    }
    Dictionary Last(std::string_view name) { return device.collector.Events(name).back().event; }
    std::string Duration() {
        device.Deliver();
        return device.collector.Events("SessionEnd").back().Parameters()["duration"].As<std::string>();
    }
    // As the next start will find it.
    void Store(const char* key, const std::string& text) {
        device.Preferences().Set(key, text);
        device.Preferences().Save();
    }

    TestDevice device{[](UlvoClientBuilder& builder) {
        builder.SetEndSessionParameters(std::make_shared<Dictionary>(Dictionary{{"mood", "calm"}}));
    }};
    // In milliseconds since 1970, like every event_time.
    std::int64_t start = 0;
};

TEST_F(UlvoSessions, ASessionEndsWhenThePlayerStaysAwayTooLong) {
    // The id is the session's start in whole seconds.
    const engine::Value id = Last("SessionStart")["session_id"];
    EXPECT_EQ(id, engine::Value("1780308000"));
    EXPECT_EQ(device.ParametersOf("SessionStart"), R"({"network_state":"Ok"})");
    device.LeaveFor(TimeSpan::Seconds(599));
    EXPECT_THAT(Sessions(), ElementsAre("SessionStart"));

    // Milliseconds become ticks of 100 nanoseconds, 10,000 to each. The session lasts until the
    // player leaves, 712.345 seconds, without the time away. The next id is 712.345 + 601, so 1313
    // whole seconds, higher.
    device.SetTime(engine::DateTime::FromUnixSeconds(0) + TimeSpan((start + 712'345) * 10'000));
    device.LeaveFor(TimeSpan::Seconds(601));
    EXPECT_THAT(Sessions(), ElementsAre("SessionStart", "SessionEnd", "SessionStart"));
    EXPECT_EQ(device.ParametersOf("SessionEnd"),
              R"({"mood":"calm","network_state":"Ok","reason":"Timeout","duration":"712.345"})");
    EXPECT_EQ(Last("SessionEnd")["session_id"], id);
    EXPECT_EQ(Last("SessionEnd")["event_time"].ToInt64(), start + 712'345);
    EXPECT_EQ(Last("SessionStart")["session_id"], engine::Value("1780309313"));
}

TEST_F(UlvoSessions, ASessionGoesOnAcrossAStartWithinTheTimeOut) {
    device.Close();
    device.Start();
    device->LogEvent("again");
    EXPECT_THAT(Sessions(), ElementsAre("SessionStart"));
    EXPECT_EQ(Last("again")["session_id"], Last("SessionStart")["session_id"]);
    EXPECT_EQ(device.collector.Events("first_session").size(), 1u);
}

TEST_F(UlvoSessions, TheSessionOfAKilledProgramEndsAtItsLastSignOfLife) {
    // Started again without closing, as after a kill. With the fixture's 2.5 seconds, 72.5 have
    // passed, but only the sign of life at 60 was stored.
    device.Run(70);
    device.Start();
    EXPECT_THAT(Sessions(), ElementsAre("SessionStart", "SessionEnd", "SessionStart"));
    EXPECT_EQ(device.ParametersOf("SessionEnd"),
              R"({"reason":"UnexpectedAppExit","duration":"60","network_state":"Ok"})");
    EXPECT_EQ(Last("SessionEnd")["event_time"].ToInt64(), start + 60'000);
}

TEST_F(UlvoSessions, AClockThatWasSetBackGivesNoAbsurdDuration) {
    // A sign of life 50 seconds before the session began would give a negative duration.
    Store(UMDConstant::SessionTick, engine::ToText(start - 50'000));
    device.Start();
    EXPECT_EQ(Duration(), "0");

    device.SetTime(engine::Clock::UtcNow() - TimeSpan::Hours(1));
    device.LeaveFor(TimeSpan::Seconds(601));
    EXPECT_EQ(Duration(), "0");

    // Coming back five seconds before leaving ends the session as well. The three ends each bring
    // a new start, and with the first start that makes seven.
    device.Program().SetPaused(true);
    device.SetTime(engine::Clock::UtcNow() - TimeSpan::Seconds(5));
    device.Program().SetFocus(true);
    EXPECT_EQ(Sessions().size(), 7u) << "each of the three ends a session";
}

TEST_F(UlvoSessions, ALastSignOfLifeThatWasSavedInSecondsIsConverted) {
    // The division drops up to 999 milliseconds, so the duration lies between 89.001 and 90.
    Store(UMDConstant::SessionTick, engine::ToText(start / 1000 + 90));
    device.Start();
    EXPECT_NEAR(std::stod(Duration()), 90, 1);
}

TEST_F(UlvoSessions, DamagedPreferencesDoNotKeepTheClientFromStarting) {
    std::size_t starts = 1;
    for (const char* const nonsense : {"{broken", "-5", "[]", R"({"event_time":"x"})", "99999999999999999999999"}) {
        for (const char* const key :
             {UMDConstant::SessionId, UMDConstant::SessionTick, UMDConstant::NetworkState, UMDConstant::InstallTime,
              UMDConstant::FirstSessionFlagKey, UMDConstant::SessionStartProperties, UMDConstant::SessionEndProperties})
            Store(key, nonsense);
        device.Start();
        // Every start opens one new session, and no SessionEnd is made up from unreadable values.
        EXPECT_EQ(Sessions(), Texts(++starts, "SessionStart")) << nonsense;
    }
}

} // namespace
} // namespace ulvo
