/*
 * Checks the feeds that send email addresses, push tokens and conversion data to the collector
 * beside the ordinary events. A feed remembers what was accepted, across restarts too, and sends
 * again when the value changes, a send fails or, for tokens, a week has passed. Tests set values
 * on the device, let it deliver and count the records at the collector. The last test searches all
 * log output for secrets.
 */
#include "engine/base/text.h"
#include "library/core/modules/shared_keys.h"
#include "tests/library/analytics_clients/ulvo/test_device.h"

namespace ulvo {
namespace {

namespace keys = core::modules::keys;
using engine::Value;
using testing::ElementsAre;

// Keeps the record's own order, so the comparisons with ElementsAre check the order of the fields
// as well as their names.
Texts KeysOf(const Dictionary& record) {
    Texts names;
    for (const auto& [key, value] : record) names.push_back(key);
    return names;
}

TEST(UlvoFeeds, AnEmailAddressIsSentOncePerChange) {
    TestDevice device;
    device.Deliver();
    device->SetEmail("ada@example.org");
    device.Deliver();
    EXPECT_EQ(device.ParametersOf("UpdateAttributes"), R"({"email":"ada@example.org"})");
    ASSERT_EQ(device.collector.Emails().size(), 1u);
    EXPECT_THAT(KeysOf(device.collector.Emails()[0]), ElementsAre("app_id", "platform", "email", "user_id",
                                                                  "appsflyer_id", "locale", "timezone", "signature"));
    device.Start();
    device.Deliver();
    // Differs from the accepted address in letter case alone and so counts as unchanged, even
    // after another start.
    device->SetEmail("ADA@example.org");
    EXPECT_TRUE(device.HasLogged("No updates from previous email"));
    // An event of this name that holds an email feeds the address just as SetEmail does.
    device->LogEvent("UpdateAttributes", {{"email", "bea@example.org"}});
    device.Deliver();
    ASSERT_EQ(device.collector.Emails().size(), 2u);
    EXPECT_EQ(device.collector.Emails()[1]["email"], Value("bea@example.org"));
}

TEST(UlvoFeeds, AnEmailAddressWaitsForIdsAndNetworkAndARefusedOneIsNotRemembered) {
    TestDevice device(TestDevice::WithoutIds);
    device.Deliver();
    device->SetEmail("ada@example.org");
    device->SetSharingDeviceId("shared");
    device.Run(20);
    // The network goes before the last id arrives, so during the next 60 seconds it alone holds
    // the address back.
    SetReachability(Reachability::None);
    device->UpdateAppsFlyerId("flyer");
    device.Run(60);
    EXPECT_TRUE(device.collector.Emails().empty());
    SetReachability(Reachability::LocalNetwork);
    device.Run(10);
    EXPECT_EQ(device.collector.Emails().size(), 1u);

    device.collector.SetTrouble({.status = 400});
    device->SetEmail("bea@example.org");
    device.Deliver();
    EXPECT_TRUE(device.HasLogged("Email request error: "));
    device.collector.SetTrouble({});
    // The same address again: had the refused one been remembered, this call would be skipped as
    // no update.
    device->SetEmail("bea@example.org");
    device.Deliver();
    EXPECT_EQ(device.collector.Emails().size(), 2u);
}

TEST(UlvoFeeds, AnEmailAddressIsSentAgainUntilTheCollectorAnswers) {
    TestDevice device;
    device.Deliver();
    {
        const engine::net::InProcessHost absent(Collector::live_host,
                                                [](auto&) { return engine::net::Reply::Refusal(); });
        device->SetEmail("ada@example.org");
        device.Run(100);
    }
    // The address is not set a second time, so the feed has to repeat the send by itself within
    // the 300 seconds.
    EXPECT_TRUE(device.RunUntil([&] { return device.collector.Emails().size() == 1; }, 300));
}

TEST(UlvoFeeds, APushTokenIsSentWhenItChangesOrIsAWeekOld) {
    TestDevice device;
    const auto posted_after = [&](TimeSpan time, const char* token) {
        device.Kill();
        // The clock is moved while the app is down, so the token's age is judged from what was
        // saved before.
        device.SetTime(engine::Clock::UtcNow() + time);
        device.shared.SetParameter(keys::push_token, token);
        device.Start();
        device.Deliver();
        return device.collector.PushTokens().size();
    };
    EXPECT_EQ(posted_after({}, "one"), 1u);
    EXPECT_THAT(KeysOf(device.collector.PushTokens().at(0)),
                ElementsAre("app_id", "platform", "push_token", "user_id", "appsflyer_id", "device_id", "locale",
                            "signature", "timezone"));
    // Six days on, the token in other letter case is neither new nor old enough. One more day
    // makes seven and brings the second post.
    EXPECT_EQ(posted_after(TimeSpan::Days(6), "ONE"), 1u);
    EXPECT_EQ(posted_after(TimeSpan::Days(1), "one"), 2u);
    // A clock set back makes the saved time lie in the future, and the token is posted again.
    EXPECT_EQ(posted_after(TimeSpan::Hours(-1), "one"), 3u);

    // Neither an unreadable save nor a token that is a number stops the feed: one post is added
    // for "two".
    device.Preferences().Set(UMDConstant::TokensSaveKey, "{broken");
    device.shared.SetParameter("push_token", 5);
    device.shared.SetParameter(keys::push_token, "two");
    device.Deliver();
    EXPECT_EQ(device.collector.PushTokens().size(), 4u);
}

TEST(UlvoFeeds, ConversionDataBecomesAttributesAndCorrectsTheInstallTime) {
    TestDevice device;
    const auto attributes_of = [&](Value data) {
        device.shared.SetParameter("conversion_data", std::move(data));
        device.Deliver();
        return device.ParametersOf("UpdateAttributes");
    };
    const auto install_time = [&] { return device.posts.back().Body()["install_time"].ToInt64(); };
    EXPECT_EQ(attributes_of("no dictionary"), "{}");
    // Without a prefix the name starts with a bare underscore. The install time is a text, not a
    // date object, so it is not sent and the known install time stays.
    EXPECT_EQ(attributes_of(Dictionary{{"campaign", "c"}, {"install_time", "2024"}}), R"({"_campaign":"c"})");
    EXPECT_EQ(install_time(), 1'780'308'000'000);

    const auto time = std::make_shared<engine::DateTime>(*engine::DateTime::From(2024, 1, 2, 3, 4, 5));
    // The prefix is put before each name, "af" and "media_source" giving "af_media_source", and is
    // not sent itself.
    EXPECT_EQ(attributes_of(Dictionary{{"prefix", "af"}, {"media_source", "m"}, {"install_time", time}}),
              R"({"af_media_source":"m","af_install_time":"2024-01-02 03:04:05"})");
    device.shared.RemoveParameter(keys::conversion_data);
    device.Start();
    device.Deliver();
    // The corrected time outlives both the removal of the data and a new start: 2024-01-02
    // 03:04:05 UTC in milliseconds.
    EXPECT_EQ(install_time(), 1'704'164'645'000);
}

TEST(UlvoFeeds, NoLogLineHoldsAnAddressATokenOrASecret) {
    const engine::LogCapture console;
    TestDevice device([](UlvoClientBuilder& builder) {
        Config config;
        // Lets the log through in full, so that a secret cannot be missed because its line was
        // filtered out.
        config.logger_filter_state = core::logging::FilterState::Full;
        builder.SetConfig(config);
    });
    const auto tell = [&] {
        device->SetEmail("o'hidden@hidden.org");
        device->LogEvent("mail", {{"to", "Write to hidden@example.org"}, {"push_token", "hidden:token"}});
        device.shared.SetParameter(keys::push_token, "hidden:token");
        device.Run(15);
    };
    // Covers a server error and a refusal, both of which may lead to the answer being logged.
    for (const int status : {500, 400}) {
        // The worst of servers: it quotes everything.
        const engine::net::InProcessHost parrot(Collector::live_host, [&](const engine::net::Request& request) {
            return engine::net::Reply::Of(status, request.body);
        });
        tell();
    }
    {
        // In words of its own, where no name tells what is secret.
        const engine::net::InProcessHost grumbler(Collector::live_host, [](const engine::net::Request& request) {
            return engine::net::Reply::Of(400, request.url.ends_with("token") ? "What is hidden:token?" : "No.");
        });
        tell();
    }
    // With both hosts gone the collector accepts the first round; the second then meets remembered
    // values and logs that there are no updates.
    tell();
    tell();
    // These lines must have been written, or finding no secret in the log would prove nothing.
    for (const char* const line :
         {"Event package added", "Packet send failed", "Packet send succeded", "Response is", "Email package prepared",
          "Email request error", "Email updated successfully", "No updates from previous email",
          "Push token package prepared", "Push token updated successfully", "No updates from previous tokens"})
        EXPECT_TRUE(device.HasLogged(line)) << line;

    std::string all = engine::Joined(device.log->lines, "\n");
    for (const engine::LogLine& line : console.Lines()) all += line.text;
    for (const std::string& secret :
         {std::string("hidden"), device.secret, device.Settings().signing_secret[0], device.Settings().queue_key[0]})
        if (const std::size_t place = all.find(secret); place != all.npos)
            ADD_FAILURE() << all.substr(place - std::min<std::size_t>(place, 600), 700);
}

} // namespace
} // namespace ulvo
