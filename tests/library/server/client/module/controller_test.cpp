#include "library/server/client/module/controller.h"

#include <gmock/gmock.h>

#include "tests/library/server/client/test_client.h"

namespace server {
namespace {

using namespace core::modules;
using testing::HasSubstr;
using testing::ThrowsMessage;

const std::string sign_in = "in.anonymous_authorization";

TEST(ClientModule, FollowsTheIdsOfTheDeviceAndPublishesThoseOfThePlayer) {
    Backend backend;
    const auto host = backend.Listen();
    engine::application::Playtest device([](auto&) {});
    DynamicParametersObserver shared;
    shared.SetParameter(keys::server_url, Backend::address);
    shared.SetParameter(keys::static_device_id, "phone");
    const auto controller = std::make_shared<RlvClientController>(shared);
    ASSERT_TRUE(controller->Initialize()->IsSuccess());
    IRlvManager& client = *controller->GetModule();
    EXPECT_EQ(client.Parameters().GetServerDomain(), Backend::address);
    const auto sign_ins = [&] {
        device.Run(3);
        return backend.Count(sign_in);
    };

    shared.SetParameter(keys::sharing_device_ids, {"shared"});
    EXPECT_EQ(sign_ins(), 0);
    EXPECT_FALSE(shared.IsExistParameter(keys::rlv_user_id));
    shared.SetParameter(keys::appsflyer_id, "attributed");
    EXPECT_EQ(sign_ins(), 1);
    const std::string player = client.UserInfo().GetGlobalUserId();
    EXPECT_EQ(shared.GetParameter(keys::rlv_user_id), player);
    EXPECT_EQ(shared.GetParameter(keys::rlv_device_uid), client.UserInfo().GetDeviceUid());
    EXPECT_FALSE(shared.IsExistParameter(keys::rlv_email));

    for (int time = 0; time < 2; ++time) {
        shared.SetParameter(keys::adjust_id, "adjusted");
        EXPECT_EQ(sign_ins(), 2);
    }
    client.UserInfo().ClearAll();
    EXPECT_EQ(shared.GetParameter(keys::rlv_user_id), player);
}

TEST(ClientModule, IsNotBuiltWithoutWhatItNeeds) {
    engine::LogCapture console;
    RlvClientBuilder builder;
    const auto build = [&] { builder.Build(); };
    EXPECT_THAT(build, ThrowsMessage<engine::Error>(HasSubstr("Call Parameters before build")));

    Config config;
    config.platform = "";
    config.app_version_code = 0;
    builder.SetConfig(config).SetAppServerDomainName("grove").Parameters();
    EXPECT_THAT(build, ThrowsMessage<engine::Error>(testing::EndsWith(
                           ":\nKorvu.RlvClient.Config.ServerUrl Korvu.RlvClient.Config.AppVersionCode")));
}

} // namespace
} // namespace server
