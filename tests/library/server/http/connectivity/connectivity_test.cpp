#include "library/server/http/connectivity/network_observer.h"
#include "library/server/http/connectivity/waiting_list.h"
#include "tests/library/server/http/web_test.h"

namespace server::http {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class Connectivity : public WebTest {
protected:
    INetworkObserver& Observer() { return client->NetworkObserver(); }
    void Listen() {
        const auto note = [this](std::string what) { return [this, what](auto...) { news.push_back(what); }; };
        subscriptions += Observer().Internet().LostConnection.Subscribe(note("internet lost"));
        subscriptions += Observer().Internet().RestoreConnection.Subscribe(note("internet back"));
        subscriptions += Observer().Server().LostConnection.Subscribe(note("server lost"));
        subscriptions += Observer().Server().RestoreConnection.Subscribe(note("server back"));
        subscriptions += Observer().ChangeNetworkConnect.Subscribe(note("network"));
        for (auto* problems : {&Observer().InternetConnectionProblem(), &Observer().ServerConnectionProblem()}) {
            subscriptions += problems->ConnectionProblemStarted.Subscribe([this](const NetworkProblemInfo& info) {
                news.push_back(info.type_connection + " " + info.error + " by " + info.type_connection_problem);
            });
            subscriptions +=
                problems->ConnectionProblemEnded.Subscribe(note(problems->TypeNetwork() + " problem ended"));
        }
    }
    std::vector<std::string> NewsOf(float seconds) {
        Run(seconds);
        return std::exchange(news, {});
    }

    std::vector<std::string> news;
    engine::Subscriptions subscriptions;
};

TEST_F(Connectivity, AWorkingServerIsNotPingedAgain) {
    Connect();
    EXPECT_TRUE(Observer().IsNetwork() && Observer().IsInternet() && Observer().IsServer());
    Listen();
    internet_pings = 0;
    EXPECT_THAT(NewsOf(62), IsEmpty());
    EXPECT_EQ(internet_pings, 4);
    EXPECT_EQ(server_pings, 1);

    for (int i = 0; i < 4; ++i) {
        Observer().Server().Ping();
        Run(0.6f);
    }
    EXPECT_EQ(server_pings, 3) << "once a second at most";
}

TEST_F(Connectivity, ASecondFailureInARowIsAProblem) {
    has_server = false;
    client = Builder().Build();
    Listen();
    EXPECT_THAT(NewsOf(1), ElementsAre("server lost", "internet back", "server ping_fail by server"));
    EXPECT_THAT(NewsOf(28), IsEmpty());
    EXPECT_EQ(server_pings, 2);
    has_server = true;
    EXPECT_THAT(NewsOf(2), ElementsAre("server back", "server problem ended"));
}

TEST_F(Connectivity, AnAnswerOfTheServerProvesTheInternetConnection) {
    Connect();
    Listen();
    has_internet = false;
    Run(15.5f);
    EXPECT_THAT(news, testing::IsSupersetOf({"internet lost", "server lost", "internet back", "server back"}));
    EXPECT_TRUE(Observer().IsInternet() && Observer().IsServer());
}

TEST_F(Connectivity, ALostNetworkIsReportedAtOnceAndANewOneOnceItIsStable) {
    Connect();
    Listen();
    engine::device::SetReachability(Reachability::None);
    EXPECT_THAT(NewsOf(1),
                ElementsAre("internet disabled_network by internet", "server lost", "internet lost", "network"));
    internet_pings = server_pings = 0;

    engine::device::SetReachability(Reachability::LocalNetwork);
    Run(2);
    engine::device::SetReachability(Reachability::None);
    EXPECT_THAT(NewsOf(60), IsEmpty());
    EXPECT_EQ(internet_pings + server_pings, 0);

    engine::device::SetReachability(Reachability::LocalNetwork);
    EXPECT_THAT(NewsOf(3), IsEmpty());
    EXPECT_THAT(NewsOf(2),
                testing::UnorderedElementsAre("network", "internet back", "server back", "internet problem ended"));
}

TEST_F(Connectivity, APingSucceedsWithTheFirstGoodSiteAndFailsWithTheLastBadOne) {
    float seconds_of_slow_site = 2;
    const net::InProcessHost slow(
        "slow.invalid", [&](const net::Request&) { return Reply{Reply::Of(200).response, seconds_of_slow_site}; });
    PingService pinger({"https://nobody.invalid", "https://slow.invalid", address});
    std::vector<std::string> results;
    subscriptions += pinger.Complete.Subscribe([&](bool is_success, const HttpResponseInfo* answer) {
        results.push_back(is_success ? answer->url : "failed");
    });
    const auto test = [&] {
        pinger.PingAll();
        pinger.PingAll();
        Run(10);
        return std::exchange(results, {});
    };
    EXPECT_THAT(test(), ElementsAre(address));
    has_internet = false;
    EXPECT_THAT(test(), ElementsAre("https://slow.invalid"));
    seconds_of_slow_site = Reply::never;
    EXPECT_THAT(test(), ElementsAre("failed"));

    pinger.Ping();
    pinger.StopPing();
    Run(10);
    EXPECT_THAT(results, IsEmpty());

    engine::device::SetReachability(Reachability::None);
    EXPECT_THAT(test(), ElementsAre("failed", "failed"));
    pinger.SetSites({});
    EXPECT_THAT(test(), ElementsAre("failed", "failed"));
}

TEST(HttpWaitingList, CallsEveryWaiterOnceEvenWhenOneThrows) {
    engine::LogCapture log;
    WaitingList list;
    std::string calls;
    Waiter leaving = MakeWaiter([&] { calls += "leaving "; }), returning;
    const Waiter clumsy = MakeWaiter([&] {
        leaving = nullptr;
        throw engine::StateError("stumbled");
    });
    returning = MakeWaiter([&] {
        calls += "returning ";
        list.Add(returning);
    });
    for (const Waiter* waiter : std::initializer_list<const Waiter*>{&clumsy, &leaving, &returning, &returning})
        list.Add(*waiter);
    list.Release("test");
    EXPECT_EQ(calls, "returning ");
    EXPECT_EQ(list.Count(), 1);
    EXPECT_EQ(log.Count(engine::LogChannel::Exception, "stumbled"), 1);
}

} // namespace
} // namespace server::http
