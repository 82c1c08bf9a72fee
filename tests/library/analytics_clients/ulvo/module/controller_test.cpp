/*
 * Starts the controller in a playtest program from values in a shared parameter set and reads the
 * posts that reach the live host. The fixture's constructor fills in everything but the ids; Begin
 * builds a controller on a fresh start, SignIn adds the device uid and user id, and Sent logs one
 * event and reads the last package. SignIn may come before or after Begin, but Sent needs a Begin
 * first, because the send method it fetches is not among the parameters the fixture sets.
 */
#include "library/analytics_clients/ulvo/module/controller.h"

#include "tests/library/analytics_clients/ulvo/test_device.h"

namespace ulvo {
namespace {

namespace keys = core::modules::keys;
using engine::Value;

struct UlvoModule : testing::Test, TestSurroundings {
    UlvoModule() {
        shared.SetParameter(keys::project_uid, "project");
        shared.SetParameter(keys::application_version, "3.0");
        shared.SetParameter(keys::server_platform, "store");
        shared.SetParameter(keys::static_device_id, "phone");
        shared.SetParameter(keys::logger, log);
    }
    bool Begin() {
        // Let go before the restart, so that a second Begin in one test does not carry the old
        // controller into the new program.
        controller = nullptr;
        device.Start();
        controller = std::make_shared<UlvoClientController>(shared);
        controller->AddPostBuildCallback([this](UlvoClientBuilder& builder) {
            builder.SetSettings(Settings()).SetPreferences(device.Program().preferences);
        });
        return controller->Initialize()->IsSuccess();
    }
    void SignIn() {
        shared.SetParameter(keys::rlv_device_uid, "device");
        shared.SetParameter(keys::rlv_user_id, "user");
    }
    // Of the package that takes an event logged now.
    std::string Sent(std::initializer_list<const char*> wanted) {
        // Emptied first, so that the last post is one made after this event. Each value gets a
        // space behind it, which is why the expected texts end in one.
        posts.clear();
        shared.GetParameter(keys::ulvo_send_method)("report", {{"kind", "lag"}});
        device.Run(3);
        if (posts.empty()) return "nothing";
        std::string text;
        for (const char* const key : wanted) text += posts.back().Body()[key].As<std::string>() + " ";
        return text;
    }
    std::string SentIds() { return Sent({"user_id", "global_id", "appsflyer_id"}); }

    engine::application::Playtest device{[](auto&) {}};
    std::shared_ptr<UlvoClientController> controller;
};

TEST_F(UlvoModule, EventsLeaveOnceAllThreeIdsAreThere) {
    shared.SetParameter("AppsFlyer", true);
    ASSERT_TRUE(Begin());
    SignIn();
    EXPECT_EQ(SentIds(), "nothing");
    shared.SetParameter(keys::appsflyer_id, "flyer");
    EXPECT_EQ(SentIds(), "device user flyer ");
    EXPECT_EQ(Sent({"app_id", "version", "platform", "device_id"}), "project 3.0 store phone ");

    // The device uid keeps its first value, while the other two ids follow later changes. Removing
    // the user id does not empty it: "other user" stays in use.
    shared.SetParameter(keys::rlv_device_uid, "other device");
    shared.SetParameter(keys::rlv_user_id, "other user");
    shared.SetParameter(keys::appsflyer_id, "other flyer");
    shared.RemoveParameter(keys::rlv_user_id);
    EXPECT_EQ(SentIds(), "device other user other flyer ");
    EXPECT_EQ(collector.RefusedCount(), 0);
}

TEST_F(UlvoModule, WithoutTheAttributionModuleTheLastKnownIdIsUsed) {
    SignIn();
    ASSERT_TRUE(Begin());
    EXPECT_EQ(SentIds(), "nothing");

    shared.SetParameter("AppsFlyer", true);
    shared.SetParameter(keys::appsflyer_id, "flyer");
    ASSERT_TRUE(Begin());
    // An id that was there at the start stays for the whole run, unlike one that arrives later, as
    // in the test above.
    shared.SetParameter(keys::appsflyer_id, "too late");
    EXPECT_EQ(SentIds(), "device user flyer ");

    // The shared set still says "too late", yet the id used in the run before comes back. The app
    // id of its own goes before the project uid.
    shared.RemoveParameter("AppsFlyer");
    shared.SetParameter(keys::ulvo_app_id, "own");
    ASSERT_TRUE(Begin());
    EXPECT_EQ(Sent({"app_id", "appsflyer_id"}), "own flyer ");
}

TEST_F(UlvoModule, ATestBuildSendsToTheTestAddress) {
    Collector for_tests(secret);
    const engine::net::InProcessHost test_host(Collector::test_host, std::bind_front(&Collector::Answer, &for_tests));
    shared.SetParameter(keys::is_release, false);
    shared.SetParameter("AppsFlyer", true);
    shared.SetParameter(keys::appsflyer_id, "flyer");
    SignIn();
    ASSERT_TRUE(Begin());
    // Only the live host fills the list of posts, so "nothing" means that the live address was
    // spared.
    EXPECT_EQ(SentIds(), "nothing");
    EXPECT_EQ(for_tests.Events("report").size(), 1u);
}

TEST_F(UlvoModule, ItIsNotBuiltWithoutAnAppId) {
    const engine::LogCapture console;
    shared.RemoveParameter(keys::project_uid);
    shared.RemoveParameter(keys::application_version);
    EXPECT_FALSE(Begin());
    EXPECT_GT(console.Count(engine::LogChannel::Exception, "UlVOClient AppId is null or empty"), 0);
    EXPECT_THROW(UMD::Instance(), engine::StateError);
}

} // namespace
} // namespace ulvo
