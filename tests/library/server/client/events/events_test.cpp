#include "library/server/client/module/rlv_manager.h"
#include "tests/library/server/client/test_client.h"

namespace server {
namespace {

using engine::device::Reachability;
using engine::device::SetReachability;

TEST(ClientEvents, AProblemLastsUntilInternetAndServerAreBack) {
    TestClient device;
    device.backend.SetTrouble({.fault = Fault::InternalError, .only = "time"});
    device.Run(3);
    EventManager& events = dynamic_cast<RlvManager&>(device.Client()).EventManager();
    ConnectProblemHandler& problems = *events.NetworkEvents();
    std::string told;
    engine::Subscriptions listening;
    listening += problems.InternetConnectionProblemStarted.Subscribe([&] { told += "started "; });
    listening += problems.InternetConnectionProblemReceived.Subscribe([&] { told += "received "; });
    listening += problems.InternetConnectionProblemFinished.Subscribe([&] { told += "finished "; });
    listening += events.Events.Subscribe([&](const EventData&) { told += "event"; });

    const std::pair<EventData, const char*> steps[]{
        {OfflineEvents::ProfileUnknownServerResponseError, "event"},
        {OfflineEvents::InternetNeedConnect, "started received event"},
        {OfflineEvents::RlvServerNeedConnect, "received event"},
        {OfflineEvents::InternetRestoreConnect, "received event"},
        {OfflineEvents::RlvServerRestoreConnect, "finished event"},
    };
    for (const auto& [event, expected] : steps) {
        events.SetEvent(event);
        EXPECT_EQ(std::exchange(told, ""), expected) << event.ToString();
    }
}

TEST(ClientEvents, PlayWithoutInternetHasALimit) {
    Config config;
    config.request_settings.limit_offline = 60;
    TestClient device({}, config);
    device.SignIn();
    LimitOfflineGameService& limit = dynamic_cast<RlvManager&>(device.Client()).CreateLimitOffline();
    int demands = 0;
    const auto listening = device->EventManager().Events.Subscribe(
        [&](const EventData& event) { demands += event == OfflineEvents::InternetNeedConnect; });
    const auto spend = [&](Reachability network, float seconds) {
        SetReachability(network);
        device.Run(seconds);
    };
    limit.Active(true);

    spend(Reachability::None, 55);
    EXPECT_NEAR(limit.TimeLeftInSeconds(), 6, 2);
    spend(Reachability::LocalNetwork, 30);
    EXPECT_EQ(limit.TimeLeftInSeconds(), 0);
    spend(Reachability::None, 55);
    EXPECT_EQ(demands, 0);
    spend(Reachability::None, 100);
    EXPECT_EQ(demands, 1);

    spend(Reachability::LocalNetwork, 30);
    spend(Reachability::None, 5);
    device.LeaveFor(engine::TimeSpan::Seconds(1));
    EXPECT_EQ(demands, 2);

    limit.Active(false);
    limit.Active(true);
    EXPECT_EQ(limit.TimeLeftInSeconds(), 60);
    limit.Active(false);
    device.Run(100);
    EXPECT_EQ(demands, 2);
}

} // namespace
} // namespace server
