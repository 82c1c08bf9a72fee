#include "library/core/io/hash_utils.h"
#include "tests/library/analytics_clients/ulvo/test_device.h"

namespace ulvo {
namespace {

using testing::ElementsAre;

// Of each post so far.
std::vector<int> Each(const TestDevice& device, const char* key) {
    std::vector<int> numbers;
    for (const auto& post : device.posts) {
        engine::Value value = post.Body()[key];
        // A list counts as its length, so "events" gives the size of each package, while
        // "repeat_num" gives its value.
        numbers.push_back(int(value.IsList() ? std::int64_t(value.Items().size()) : value.ToInt64()));
    }
    return numbers;
}

std::vector<int> SecondsBetweenPosts(const TestDevice& device) {
    std::vector<int> seconds;
    // Starts at the second post: eight posts give seven pauses, and one or none gives an empty
    // list.
    for (std::size_t i = 1; i < device.posts.size(); ++i)
        seconds.push_back(int(std::lround((device.posts[i].time - device.posts[i - 1].time).TotalSeconds())));
    return seconds;
}

void Rest(TestDevice& device) {
    device.Deliver();
    device.posts.clear();
}

TEST(UlvoSender, APackageSaysWhoSendsAndSignsEveryEvent) {
    TestDevice device([](UlvoClientBuilder& builder) { builder.SetIsTest(true); });
    device.Run(20);
    ASSERT_EQ(device.posts.size(), 1u);
    const engine::net::Request& request = device.posts[0].request;
    EXPECT_EQ(request.url, "https://collector.numbergrove.invalid/collect/game_events");
    EXPECT_THAT(request.headers, ElementsAre(testing::Pair("Content-Type", "application/json")));

    Dictionary package = device.posts[0].Body();
    Dictionary event = package["events"].Items().at(1).As<Dictionary>();
    EXPECT_EQ(package["send_time"].ToInt64() - event["event_time"].ToInt64(), 1000);
    package["events"] = package["send_time"] = 0;
    EXPECT_EQ(engine::WriteJson(package),
              R"({"is_test":1,"app_id":"grove","platform":"googleplay","version":"1.2","lib_version":"1.36.3",)"
              R"("os_version":"","appsflyer_id":"flyer","device_id":"phone","global_id":"player","user_id":"shared",)"
              R"("send_time":0,"repeat_num":1,"install_time":1780308000000,"events":0})");
    // The signed text is these values without separators, then the event's time, then the secret
    // at the very end. Another order gives another hash.
    const std::string text = "grovegoogleplay1.2flyerphone1first_session" + engine::WriteJson(event["event_time"]);
    EXPECT_EQ(event["signature"], engine::Value(core::io::ComputeMD5Hash(text + device.secret)));
    // Events that were accepted have left the file too.
    EXPECT_TRUE(device.Records().empty());
}

TEST(UlvoSender, PausesGrowWithEveryFailureAndShrinkWithOneSuccess) {
    TestDevice device;
    device.collector.SetTrouble({.status = 503});
    device.Run(120);
    // A pause is chosen before the answer to the last package is known.
    EXPECT_THAT(SecondsBetweenPosts(device), ElementsAre(1, 2, 3, 5, 9, 31, 61));
    EXPECT_THAT(Each(device, "repeat_num"), ElementsAre(1, 2, 3, 4, 5, 6, 7, 8));

    device.collector.SetTrouble({});
    // The pause chosen during the failures still has to run out before a package can leave.
    device.Run(120);
    EXPECT_EQ(device.Arrived().size(), first_events);
    device.posts.clear();
    device->LogEvent("later");
    // One success is enough: the next package leaves within about a second and counts its attempts
    // from 1 again.
    device.Run(1.1f);
    EXPECT_THAT(Each(device, "repeat_num"), ElementsAre(1));
}

TEST(UlvoSender, TheConfiguredPauseIsAddedToEveryPause) {
    TestDevice device([](UlvoClientBuilder& builder) { builder.SetMinPauseBetweenSendRequests(5); });
    // A redirect counts as a failure, just as a 503 does. The growth of 0, 1, 2, 4 seconds is the
    // same as above, but on top of 5 instead of 1.
    device.collector.SetTrouble({.status = 302});
    device.Run(33);
    EXPECT_THAT(SecondsBetweenPosts(device), ElementsAre(5, 6, 7, 9));
}

TEST(UlvoSender, TheKindOfNetworkLimitsTheEventsInFlight) {
    TestDevice device;
    Rest(device);
    // Nothing leaves while there is no network. Afterwards the 125 events go as 100 on the local
    // network, then 10, 10 and 5 on the carrier's.
    SetReachability(Reachability::None);
    for (int i = 0; i < 125; ++i) device->LogEvent("many");
    device.Run(30);
    SetReachability(Reachability::LocalNetwork);
    device.Run(1);
    SetReachability(Reachability::CarrierNetwork);
    device.Run(10);
    EXPECT_THAT(Each(device, "events"), ElementsAre(100, 10, 10, 5));
}

TEST(UlvoSender, ASlowAnswerBringsEventsTwiceAndTakesOnlyItsOwnOutOfTheQueue) {
    TestDevice device;
    Rest(device);
    device.collector.SetTrouble({.seconds = 1.5f});
    device->LogEvent("first");
    device.Run(1.2f);
    // The first package is still unanswered, so the next one contains "first" again beside
    // "second".
    device->LogEvent("second");
    // The second package gets no answer. The late answer to the first one may therefore remove
    // only "first".
    device.collector.SetTrouble({.is_silent = true});
    device.Run(1.6f);
    // The file shows the queue as it was last saved, so it has to be saved now.
    device->ForceSaveEvents();
    EXPECT_THAT(Each(device, "events"), ElementsAre(1, 2));
    EXPECT_THAT(device.SavedNames(), ElementsAre("second"));
}

TEST(UlvoSender, ClosingEventsWithParametersAreSentAtOnce) {
    TestDevice device;
    Rest(device);
    // Empty parameters do not count as parameters, and the lower-case name is a different one.
    // Both events wait, and only the last leaves within a tenth of a second.
    device->LogEvent("AppPausedEvent", Dictionary());
    device->LogEvent("anr_error", {{"seconds", 6}});
    device->LogEvent("ANR_ERROR", {{"seconds", 6}});
    device.Run(0.1f);
    EXPECT_THAT(device.Arrived(first_events), ElementsAre("ANR_ERROR"));
}

TEST(UlvoSender, NothingIsSentWithoutASharedDeviceIdAndOnlyTheFirstIdCounts) {
    TestDevice device(TestDevice::WithoutIds);
    // An empty id is not taken, so it does not use up the one chance to set it.
    device->SetSharingDeviceId("");
    device.Run(30);
    EXPECT_TRUE(device.posts.empty());
    EXPECT_TRUE(device->IsCanSetSharingDeviceId());

    device->SetSharingDeviceId("one");
    device->SetSharingDeviceId("two");
    device.Step();
    EXPECT_EQ(device.Arrived().size(), first_events);
    device->LogEvent("later");
    device.Deliver();
    EXPECT_EQ(device.posts.back().Body()["user_id"], engine::Value("one"));
}

} // namespace
} // namespace ulvo
