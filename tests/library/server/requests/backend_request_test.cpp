/*
 * Sends requests through an RlvRequestProvider and checks when they go out, under which session
 * id, how often they are repeated and how they end. Time passes only when a test steps the world.
 * The provider starts a sign-in on the Session, which stays open until the test calls End;
 * requests that need the session wait until then. The scripted answers then decide between
 * completion, a repeat and a new sign-in. The last test mixes all of this at random and checks
 * that the sends and their ends balance.
 */
#include <random>

#include "library/server/requests/request_provider.h"
#include "tests/first_seed.h"
#include "tests/library/server/http/web_test.h"

namespace server::requests {
namespace {

using engine::net::Reply;
using http::HttpResponse;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

// The HTTP status is 200 whatever the code, so a refusal made with this shows in the body alone,
// as in {"rc":5}.
Reply Code(int rc) { return Reply::Of(200, R"({"rc":)" + std::to_string(rc) + "}"); }

// Signing in just sets a flag and counts, so a test decides how long a sign-in lasts and whether
// it succeeds.
struct Session : ISession {
    std::string Sid() const override { return sid; }
    bool IsProcessAuthorize() const override { return is_signing_in; }
    void SignInAnonymously() override {
        is_signing_in = true;
        ++sign_ins;
    }
    // Without an id it fails.
    void End(const std::string& new_sid) {
        is_signing_in = false;
        if (!new_sid.empty()) sid = new_sid;
        // Raised last, so that a handler finds the new id and a closed sign-in, and may start the
        // next sign-in without its flag being cleared afterwards.
        SignInEnded.Raise(!new_sid.empty());
    }

    std::string sid = "first-sid";
    bool is_signing_in = false;
    int sign_ins = 0;
};

class BackendRequest : public http::WebTest {
protected:
    BackendRequest() {
        Connect(Builder().SetProviderForRequestLogger(RlvRequestProvider::LoggerOf));
        // The provider needs the request manager of a client that Connect has only just built,
        // which is why it is an optional filled in here.
        provider.emplace(client->RequestManager(), session, log);
        AnswerWith({Code(0)});
    }
    RlvRequestBuilder Ask(std::string name = "gift", SignIn sign_in = SignIn::Required) {
        const auto model = std::make_shared<EventRequestModel>(std::move(name));
        return provider->CreateRequestBuilder(RlvProtocols::CreateProtocolWithDictResponse(model, "", sign_in));
    }
    // "gift under first-sid"
    std::vector<std::string> Sent() const {
        // Cuts 12 characters off the front and 2 off the end: {"type":"in.gift"} has 18
        // characters, so 4 are left, "gift". A body with further parameters would not come out as
        // a plain name.
        std::vector<std::string> sent;
        for (const engine::net::Request& request : requests)
            sent.push_back(request.body.substr(12, request.body.size() - 14) + " under " +
                           http::Fields(request.headers).Get("sid", "none"));
        return sent;
    }

    Session session;
    std::optional<RlvRequestProvider> provider;
};

TEST_F(BackendRequest, RequestsThatNeedTheSessionShareOneSignInAndKeepTheirOrder) {
    session.sid = "";
    Ask("a").Run();
    // This one needs no session, so it overtakes "a" and goes out with no sid, while "a" and "b"
    // wait the whole minute for the one sign-in.
    Ask("open", SignIn::NotRequired).Run();
    Ask("b").Run();
    Run(60);
    EXPECT_EQ(session.sign_ins, 1);
    session.End("secret-sid");
    Run(1);
    EXPECT_THAT(Sent(), ElementsAre("open under none", "a under secret-sid", "b under secret-sid"));
    EXPECT_THAT(log->text, HasSubstr("Add sid"));
    // The log may say that an id was added, but must not contain the id itself.
    EXPECT_THAT(log->text, Not(HasSubstr("secret-sid")));
}

TEST_F(BackendRequest, AFailedSignInIsTriedAgainEverMoreSlowly) {
    session.sid = "";
    Ask().Run();
    std::vector<int> pauses;
    for (int failures = 0; failures < 4; ++failures) {
        session.End("");
        Ask().Run();
        // Counts the whole seconds until the provider starts the next sign-in, and gives up at
        // 100. The request added just before must not cut the wait short, or the count would be 0.
        for (pauses.push_back(0); !session.is_signing_in && pauses.back() < 100; Run(1)) ++pauses.back();
    }
    EXPECT_THAT(pauses, ElementsAre(1, 3, 5, 10));
    session.End("sid");
    Run(1);
    // The first request and the four added after failures are all still waiting, so a failed
    // sign-in drops none of them.
    EXPECT_EQ(requests.size(), 5u);
}

TEST_F(BackendRequest, ALostSessionIsRenewedOnceForAll) {
    // The session is refused in two ways: first by the code in the body, then by the HTTP status,
    // which arrives after 3 seconds. By then the session has been renewed, so "slow" must repeat
    // under the new id without starting a second sign-in.
    AnswerWith({Code(401), {Reply::Of(401).response, 3}, Code(0)});
    std::vector<int> codes;
    const auto quick =
        Ask("quick").AddHandler([&](const HttpResponse& r) { codes.push_back(r.ResponseCode()); }).RunRequest();
    const auto slow = Ask("slow").RunRequest();
    Run(1);
    session.End("second-sid");
    EXPECT_FALSE(Finish(slow).IsError()) << "refused under an older session, it just goes again";
    EXPECT_THAT(Sent(), ElementsAre("quick under first-sid", "slow under first-sid", "quick under second-sid",
                                    "slow under second-sid"));
    // The handler runs for each answer, so it sees the refusal as well as the success that
    // follows.
    EXPECT_THAT(codes, ElementsAre(401, 0));
    EXPECT_EQ(session.sign_ins, 1);

    AnswerWith({Code(401)});
    // A request that does not need the session hands the 401 to its caller and starts no sign-in.
    EXPECT_EQ(Finish(Ask("open", SignIn::NotRequired).Build()).ResponseCode(), 401);
    EXPECT_EQ(session.sign_ins, 1);
    // No End is called here, so the timeout of five seconds has to finish the request, which still
    // reports the 401 it received.
    EXPECT_EQ(Finish(Ask().SetGlobalTimeoutInSeconds(5).Build()).ResponseCode(), 401);
}

TEST_F(BackendRequest, OnlyRepeatWhileServerInnerCodeRepeatsForAnAnswerCode) {
    AnswerWith({Code(5)});
    // Neither of these two conditions covers a code in a readable answer, so one request is sent
    // despite the three repeats allowed to each.
    EXPECT_EQ(Finish(Ask().RepeatWhileAnyError(3).RepeatWhileServerError(3).Build()).ResponseCode(), 5);
    EXPECT_EQ(requests.size(), 1u);

    // Pauses reads `times` alone, so clearing that is enough to measure afresh.
    times.clear();
    // Six replies give five pauses. The fourth answer takes 4 seconds and is followed by a delay
    // of 1, hence 4 + 1, where the delay had already grown to 3. The 410 is among the codes given
    // as exceptions, so it ends repeats that are otherwise unlimited.
    AnswerWith({Code(5), Code(5), Code(5), {Code(5).response, 4}, Code(5), Code(410)});
    const auto request = Ask().RepeatWhileServerInnerCode({1}, {{400, 410}}, http::unlimited).Build();
    EXPECT_EQ(Finish(request).ResponseCode(), 410);
    EXPECT_THAT(Pauses(), ElementsAre(1, 1, 3, 4 + 1, 1)) << "behind a slow answer the delays begin anew";

    times.clear();
    AnswerWith({Reply::Of(500)});
    Finish(Ask().RepeatWhileServerInnerCode({}, {}, 3).Build());
    // Three repeats make four requests and so three pauses. An HTTP 500 carries no answer code and
    // is repeated at a different pace from the codes above.
    EXPECT_THAT(Pauses(), ElementsAre(60, 1, 60));
}

TEST_F(BackendRequest, TheCallersConditionSeesTheAnswerAsItWasRead) {
    AnswerWith({Code(7), Reply::Of(200, R"({"rc":0,"coins":3})")});
    std::optional<engine::Dictionary> gift;
    // The condition compares with 7, which stands in the body while the HTTP status is 200, so it
    // has to run after the protocol has read the answer. The first answer is repeated and the
    // second brings the coins.
    Finish(Ask()
               .RepeatWhileCondition([](const HttpResponse& response) { return response.ResponseCode() == 7; })
               .OnRequestComplete<engine::Dictionary>([&](std::optional<engine::Dictionary> got) { gift = got; })
               .Build());
    EXPECT_TRUE(gift && gift->Has("coins"));
}

TEST_F(BackendRequest, OneThatIsStoppedWhileItWaitsForTheSignInCompletes) {
    session.sid = "";
    int ends = 0;
    const auto request = Ask().OnRequestComplete([&](const HttpResponse& r) { ends += r.IsCanceled(); }).RunRequest();
    // The completion comes from within StopSend, as no time passes before the check. The sign-in
    // that ends later must not send the stopped request, yet the same object can be sent again
    // afterwards.
    request->StopSend();
    EXPECT_EQ(ends, 1);
    session.End("sid");
    Run(1);
    EXPECT_TRUE(requests.empty());
    EXPECT_FALSE(Finish(request).IsCanceled());
}

TEST_F(BackendRequest, WhateverHappensEverySendEndsOnceAndNothingIsLeft) {
    const unsigned seed = FirstSeed();
    // A failure prints the seed, without which the same run could not be repeated.
    SCOPED_TRACE("seed " + std::to_string(seed));
    std::mt19937 random(seed);
    const auto one_in = [&](unsigned count) { return random() % count == 0; };
    const Reply replies[] = {Code(0), Code(5), Code(401), Reply::Refusal(), Reply::Of(502), http::Silence()};
    // Refers to local variables, so it must be replaced before they go out of scope; AnswerWith
    // does that below.
    answer = [&](const engine::net::Request&) { return replies[random() % std::size(replies)]; };

    // Weak pointers, so that this list keeps no request alive and the check at the end can show
    // whether something else does.
    std::vector<std::weak_ptr<http::IHttpRequest>> all;
    int open_sends = 0;
    bool is_calm = false;
    // Runs inside handlers and completions, where it stops a random request or sends it again. A
    // further end is expected only if that request had completed, so its status is read before
    // Send can change it.
    const auto meddle = [&](const HttpResponse&) {
        const auto request = all[random() % all.size()].lock();
        if (!request || is_calm || one_in(2)) return;
        if (request->IsSending()) return request->StopSend();
        open_sends += request->Status() == http::RequestStatus::Completed;
        request->Send();
    };
    provider.emplace(client->RequestManager(), session, nullptr);
    for (int step = 0; step < 400; ++step) {
        auto builder = Ask("gift", one_in(4) ? SignIn::NotRequired : SignIn::Required);
        // The cast comes before the subtraction, so the counts are -1, 0 or 1 and an unsigned 0
        // cannot wrap around.
        builder.RepeatWhileAnyError(int(random() % 3) - 1).RepeatWhileServerInnerCode({}, {}, int(random() % 3));
        builder.SetGlobalTimeoutInSeconds(int(random() % 4)).AddHandler(meddle);
        builder.OnRequestComplete([&](const HttpResponse& response) {
            --open_sends;
            meddle(response);
        });
        const auto request = builder.Build();
        all.push_back(request);
        // Drops the oldest entry once it is gone and more than eight are listed, so that meddle
        // mostly picks requests that still exist.
        if (all.size() > 8 && all[0].expired()) all.erase(all.begin());
        ++open_sends;
        request->Send();
        // About one sign-in in three fails. A success gets the step number as its id, so ids do
        // not repeat.
        if (session.is_signing_in) session.End(one_in(3) ? "" : std::to_string(step));
        if (one_in(20)) engine::device::SetReachability(http::Reachability(random() % 3));
        Run(0.25f);
    }

    // From here on nothing interferes, answers succeed and the network is there, so the open sends
    // have to run out within 600 seconds.
    is_calm = true;
    AnswerWith({Code(0)});
    engine::device::SetReachability(http::Reachability::LocalNetwork);
    for (int second = 0; second < 600 && open_sends != 0; ++second) {
        // Called each second whether or not a sign-in is open, so one that starts late is ended
        // too.
        session.End("last");
        Run(1);
    }
    EXPECT_EQ(open_sends, 0);
    EXPECT_TRUE(std::ranges::all_of(all, [](const auto& request) { return request.expired(); }));
}

} // namespace
} // namespace server::requests
