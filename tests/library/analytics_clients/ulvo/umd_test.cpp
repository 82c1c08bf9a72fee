/*
 * Looks at the client as a whole: the events of a first start and their order, starts under poor
 * conditions, user attributes, and senders used before a client exists. BadDays then plays random
 * mishaps on one device and keeps its own list of the events that must not get lost, which is
 * compared with what the collector received in the end. The last test fills the file beyond its
 * limit over several starts without a network.
 */
#include "library/analytics_clients/ulvo/early_senders.h"
#include "library/server/http/connectivity/pingers.h"
#include "tests/first_seed.h"
#include "tests/library/analytics_clients/ulvo/test_device.h"

namespace ulvo {
namespace {

using testing::ElementsAre;

TEST(Ulvo, EventsLoggedBeforeTheStartFollowTheClientsOwnEvents) {
    TestDevice device;
    const auto parameters = std::make_shared<Dictionary>(Dictionary{{"stars", 1}});
    // Logged before the client has started, the event keeps a hold on the shared parameters rather
    // than a copy: the 3 set afterwards arrives, not the 1. Numbers arrive as text.
    device->LogEvent("early", parameters, UMDEventType::Ad);
    (*parameters)["stars"] = 3;
    device.Deliver();
    EXPECT_THAT(device.Arrived(),
                ElementsAre("SessionStart", "first_session", "SystemInfo", "Infrastructure_Client_Modules",
                            "External_Engine_Packages", "External_Client_Modules", "UpdateAttributes", "early"));
    EXPECT_EQ(device.ParametersOf("early"), R"({"stars":"3"})");
    EXPECT_EQ(device.ParametersOf("Infrastructure_Client_Modules"), R"({"Engine Version":"3.2.30"})");
    Dictionary early = device.collector.Events("early").at(0).event;
    EXPECT_EQ(early["session_id"], engine::Value("1780308000"));
    EXPECT_EQ(early["ulvo_event_type"], engine::Value("ad"));
    // The client's own seven events took the ids 0 to 6.
    EXPECT_EQ(early["event_id"], engine::Value("7"));
    // With a client in place, this returns the existing one, even for empty options.
    EXPECT_EQ(UMD::InitInstance({}), UMD::Instance());
}

TEST(Ulvo, ItStartsWithoutANetworkAndWhenItsFirstInternetCheckIsCancelled) {
    TestDevice device;
    server::http::PingService::InternetPing()->StopPing();
    device.Run(3);
    EXPECT_EQ(device.Arrived().size(), first_events);

    SetReachability(Reachability::None);
    device.Start();
    // Just long enough for the start to create its events. SessionStart keeps the network state of
    // that moment, although it is sent once the network is back.
    device.Run(0.1f);
    SetReachability(Reachability::LocalNetwork);
    device.Deliver();
    EXPECT_EQ(device.ParametersOf("SessionStart"), R"({"network_state":"FullDisable"})");
}

TEST(Ulvo, AttributesThatEveryPackageContainsAreRemoved) {
    TestDevice device;
    const Dictionary given{{"app_id", "other"}, {"level", 4}, {"country", "NZ"}};
    const auto attributes = std::make_shared<Dictionary>(given);
    // The names are removed from the caller's own dictionary, which is why it is compared
    // afterwards.
    device->UpdateUserAttributes(attributes);
    // Null is ignored; otherwise the last UpdateAttributes would not be the one with the level.
    device->UpdateUserAttributes(nullptr);
    // Only the exact event name has its parameters filtered, so this one keeps all three.
    device->LogEvent("updateattributes", given);
    EXPECT_THROW(device->LogEvent(""), engine::ArgumentError);
    device.Deliver();
    EXPECT_EQ(*attributes, (Dictionary{{"level", 4}}));
    EXPECT_EQ(device.ParametersOf("UpdateAttributes"), R"({"level":"4"})");
    EXPECT_EQ(device.collector.Events("updateattributes").at(0).Parameters().size(), 3u);
}

TEST(Ulvo, OtherLibrariesMayLogEventsBeforeTheClientExists) {
    // Supplies the collector and the matching secrets, while the program itself starts without a
    // client.
    TestSurroundings outside;
    engine::application::Playtest device([](auto&) {});
    DataEventSender sender;
    // Only the newest 20 are kept for the client, so data0 to data4 are gone and data5 comes
    // first.
    for (int i = 0; i < 25; ++i) sender.SendData("data" + engine::ToText(i), nullptr);
    // Empty strings are not kept. The second call adds one event to the 20, hence the 21 beyond
    // the client's own.
    IabStringsSender::SendIabStrings(std::make_shared<Dictionary>());
    IabStringsSender::SendIabStrings(std::make_shared<Dictionary>(Dictionary{{"tcstring", "CP"}}));
    device.Run(3);

    const auto client = UlvoClientBuilder()
                            .SetAppId("grove")
                            .SetAppVersion("1")
                            .SetSettings(outside.Settings())
                            .SetPreferences(device.Program().preferences)
                            .Build();
    client->SetSharingDeviceId("shared");
    device.Run(2);
    const auto events = outside.collector.Events();
    ASSERT_EQ(events.size(), first_events + 21);
    EXPECT_EQ(events[first_events].Name(), "data5");
    EXPECT_EQ(events.back().Parameters(), (Dictionary{{"tcstring", "CP"}}));
}

// --- bad days ---

class BadDays {
public:
    // The same seed brings the same days again, which makes a failed run repeatable.
    explicit BadDays(unsigned seed) : random_(seed) {}

    void HaveOne() {
        // Four of ten days log an event and two let time pass; the other four each bring one kind
        // of mishap.
        switch (Below(10)) {
            case 0:
                return SetReachability(Reachability(Below(3)));
            case 1: {
                const stand_ins::collector::Trouble troubles[]{
                    {}, {.status = 500}, {.seconds = 12}, {.is_silent = true}};
                // The first entry is no trouble at all, so the collector also recovers now and
                // then.
                return device.collector.SetTrouble(troubles[Below(4)]);
            }
            case 2:
                return Kill();
            case 3:
                // Up to 999 seconds, so some absences end the session and others do not.
                return device.LeaveFor(TimeSpan::Seconds(Below(1000)));
            case 4:
            case 5:
                return Pass(float(Below(120)) / 10);
            default:
                device->LogEvent(unsaved_.emplace_back("event" + engine::ToText(logged_++)));
                return device.Run(float(Below(20)) / 64);
        }
    }
    void Kill() {
        device.Kill();
        // Read between the kill and the next start, while the file is still as the killed program
        // left it. The client's own events are passed over.
        for (const std::string& name : device.SavedNames())
            if (name.starts_with("event")) owed.insert(name);
        // What was not in the file may be lost with the program, so nothing is claimed for it.
        unsaved_.clear();
        device.Start();
    }

    TestDevice device{
        [](UlvoClientBuilder& builder) { builder.SetLoggerFilter(core::logging::FilterState::Critical); }};
    // What was seen in the file, or has had the time to get there.
    std::set<std::string> owed;

private:
    unsigned Below(unsigned limit) { return unsigned(random_() % limit); }
    void Pass(float seconds) {
        device.Run(seconds);
        // Saves come every ten seconds, so after more than 11 each event has been saved or sent.
        // Names already in the set do no harm.
        if (seconds > 11) owed.insert(unsaved_.begin(), unsaved_.end());
    }

    std::mt19937 random_;
    Texts unsaved_;
    int logged_ = 0;
};

TEST(Ulvo, EveryEventThatWasSavedArrivesInTheEnd) {
    const unsigned seed = FirstSeed();
    SCOPED_TRACE(seed);
    BadDays days(seed);
    for (int day = 0; day < (LONG_RUNS ? 3000 : 200); ++day) days.HaveOne();
    // Takes a last look at the file, so that everything in it is owed too.
    days.Kill();

    TestDevice& device = days.device;
    SetReachability(Reachability::LocalNetwork);
    device.collector.SetTrouble({});
    device.Run(LONG_RUNS ? 120 : 25);
    const Texts arrived = device.Arrived();
    const std::set<std::string> known(arrived.begin(), arrived.end());
    // Keeps the test from passing with almost nothing to check.
    EXPECT_GT(days.owed.size(), 5u);
    // An event may arrive more than once, so only its presence counts.
    for (const std::string& name : days.owed) EXPECT_TRUE(known.contains(name)) << name;
    EXPECT_TRUE(device.Records().empty());
    EXPECT_EQ(device.collector.RefusedCount(), 0);
    EXPECT_FALSE(device.HasLogged("Failed to"));
}

TEST(Ulvo, AfterALongTimeOfflineTheFileHoldsTheNewestEventsWithinItsLimit) {
    TestDevice device;
    SetReachability(Reachability::None);
    for (int run = 0; run < 4; ++run) {
        device.Start();
        for (int i = 0; i < 20; ++i)
            device->LogEvent("run" + engine::ToText(run), {{"text", std::string(100'000, 'x')}});
        // Leaves time for one save, since the next start comes without closing the program.
        device.Run(10.5f);
        std::size_t size = 0;
        for (const std::string& record : device.Records()) size += record.size();
        EXPECT_LE(size, 5u << 20);
    }
    SetReachability(Reachability::LocalNetwork);
    device.Run(3);
    // Of 80 events with 100,000 letters each, 52 fit into 5242880 bytes and a 53rd would not. The
    // oldest go first: all 20 of run0 and 8 of run1.
    for (const auto& [name, count] : {std::pair("run0", 0u), {"run1", 12u}, {"run2", 20u}, {"run3", 20u}})
        EXPECT_EQ(device.collector.Events(name).size(), count) << name;
}

} // namespace
} // namespace ulvo
