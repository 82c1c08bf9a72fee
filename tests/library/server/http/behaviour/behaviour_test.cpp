#include "tests/library/server/http/web_test.h"

namespace server::http {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using Decision = RequestBehaviourParameters::Decision;

class HttpBehaviour : public WebTest {
protected:
    HttpBehaviour() { Connect(); }
};

TEST_F(HttpBehaviour, EachErrorIsRepeatedAsItsOwnOptionSays) {
    struct Case {
        const char* what;
        Reply reply;
        std::optional<int> web, timeout, server, code, any;
        std::size_t attempts;
    };
    const Case cases[] = {
        {.what = "no option", .reply = Reply::Refusal(), .attempts = 1},
        {.what = "success", .reply = Reply::Of(200), .any = 2, .attempts = 1},
        {.what = "web", .reply = Reply::Refusal(), .web = 2, .any = 5, .attempts = 3},
        {.what = "a time-out is a web error", .reply = Silence(), .web = 1, .attempts = 2},
        {.what = "unless it has its own", .reply = Silence(), .web = 3, .timeout = 1, .any = 3, .attempts = 2},
        {.what = "server, then any", .reply = Reply::Of(500), .web = 5, .server = 1, .any = 2, .attempts = 4},
        {.what = "server, then code", .reply = Reply::Of(500), .server = 1, .code = 1, .any = 5, .attempts = 3},
        {.what = "excluded", .reply = Reply::Of(404), .code = 3, .any = 3, .attempts = 1},
        {.what = "in a range", .reply = Reply::Of(429), .code = 3, .attempts = 1},
        {.what = "only 200 is good", .reply = Reply::Of(204), .server = 1, .attempts = 2}};
    for (const Case& wanted : cases) {
        auto builder = Request();
        RequestBehaviourParameters& options = builder.Parameters;
        options.RepeatWhileWebError = wanted.web;
        options.RepeatWhileTimeout = wanted.timeout;
        options.RepeatWhileServerError = wanted.server;
        options.RepeatWhileServerResponseCode = wanted.code;
        options.RepeatWhileAnyError = wanted.any;
        options.ExcludeResponseCodes = {404};
        options.ExcludeResponseCodesRanges = {{420, 429}};
        requests.clear();
        AnswerWith({wanted.reply});
        Finish(builder.Build());
        EXPECT_EQ(requests.size(), wanted.attempts) << wanted.what;
    }
}

TEST_F(HttpBehaviour, PausesGrowAndBeginAnewWithEverySend) {
    AnswerWith({Reply::Refusal()});
    int answers = 0, ends = 0;
    auto builder = Request();
    builder.RepeatWhileWebError(4).AddHandler([&](const HttpResponse&) { ++answers; });
    const auto request = builder.OnRequestComplete([&](const HttpResponse&) { ++ends; }).Build();
    EXPECT_TRUE(Finish(request).IsWebError());
    Finish(request);
    EXPECT_THAT(Pauses(), ElementsAre(1, 1, 3, 10, 0, 1, 1, 3, 10));
    EXPECT_THAT(log->text, HasSubstr("SetBehaviourAction WebError Delay=(9)"));

    Finish(builder.Build());
    EXPECT_EQ(requests.size(), 11u) << "options do not leak into the next build";
    EXPECT_EQ(answers, 10);
    EXPECT_EQ(ends, 2);
}

TEST_F(HttpBehaviour, APauseEndsWhenTheServerIsBack) {
    client = nullptr;
    has_server = false;
    Connect();
    AnswerWith({Reply::Of(502), Reply::Of(200)});
    const auto pausing = Request().RepeatWhileAnyError(1).SetDelayBetweenFailRequest({500}).Build();
    pausing->Send();
    Request("waiting").WaitRestoreServerConnect().Build()->Send();
    Run(20);
    EXPECT_EQ(requests.size(), 1u);
    has_server = true;
    Run(11);
    EXPECT_EQ(requests.size(), 3u);
    EXPECT_EQ(pausing->Failure(), std::nullopt);
}

TEST_F(HttpBehaviour, WaitsForTheNetworkUntilItsTimeIsUp) {
    engine::device::SetReachability(Reachability::None);
    Run(2);
    const auto patient = Request().RepeatWhileWebError(unlimited).Build();
    patient->Send();
    const HttpResponse late = Finish(Request().WaitRestoreNetworkConnect().SetGlobalTimeoutInSeconds(5).Build());
    EXPECT_EQ(late.Info.subtypeError, SubtypeRequestError::GlobalTimeout);

    engine::device::SetReachability(Reachability::CarrierNetwork);
    EXPECT_FALSE(Finish(patient).IsError());
    Run(5);
    EXPECT_EQ(requests.size(), 1u);
}

TEST_F(HttpBehaviour, AConditionRepeatsOnceASecond) {
    const auto always = [](const HttpResponse&) { return true; };
    EXPECT_TRUE(Finish(Request().RepeatWhileCondition(always).SetGlobalTimeoutInSeconds(4).Build()).IsTimeoutError());
    EXPECT_THAT(Pauses(), ElementsAre(1, 1, 1));

    engine::LogCapture console;
    const auto clumsy = [](const HttpResponse&) -> bool { throw engine::StateError("stumbled"); };
    EXPECT_FALSE(Finish(Request().RepeatWhileCondition(clumsy).Build()).IsError());
    EXPECT_EQ(console.Count(engine::LogChannel::Exception, "stumbled"), 1);
}

TEST_F(HttpBehaviour, ALateOrSecondAnswerOfTheRepeatConditionIsIgnored) {
    std::vector<Decision> decisions;
    auto request = Request()
                       .RepeatWhileCondition([&](const HttpResponse&, Decision decide) { decisions.push_back(decide); })
                       .Build();
    request->Send();
    Run(2);
    request->StopSend();
    request->Send();
    Run(2);
    ASSERT_EQ(decisions.size(), 2u);
    decisions[0](false);
    decisions[1](true);
    decisions[1](false);
    EXPECT_TRUE(request->IsSending());
    Run(2);
    request->StopSend();
    request = nullptr;
    decisions.at(2)(true);
    Run(2);
    EXPECT_EQ(requests.size(), 3u);
}

TEST_F(HttpBehaviour, AHandlerMayStopItsRequest) {
    AnswerWith({Reply::Refusal()});
    std::shared_ptr<IHttpRequest> request;
    int ends = 0;
    request = Request()
                  .RepeatWhileAnyError(unlimited)
                  .AddHandler([&](const HttpResponse&) { std::exchange(request, nullptr)->StopSend(); })
                  .OnRequestComplete([&](const HttpResponse& response) { ends += response.IsCanceled(); })
                  .Build();
    request->Send();
    Run(5);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(requests.size(), 1u);
}

TEST_F(HttpBehaviour, ADownloadGivesEveryMirrorItsTurn) {
    AnswerWith({Reply::Of(404)});
    const auto download = [&](const std::vector<std::string>& urls) {
        const FileRequestModel model(FileRequestModel::ConvertUrls(urls));
        return Finish(client->RequestManager().CreateContentRequestBehaviourBuilder(model).Build());
    };
    download({"http://server.invalid/a", "http://server.invalid/b", "http://server.invalid/c"});
    download({"http://server.invalid/z"});
    std::string order;
    for (const net::Request& request : requests) order += request.url.back();
    EXPECT_EQ(order, "abcaz");

    engine::LogCapture console;
    EXPECT_TRUE(download({}).IsError());
}

TEST_F(HttpBehaviour, RequestsCeaseWithTheirClientAndWithTheWorld) {
    for (const bool does_world_end : {false, true}) {
        Connect();
        AnswerWith({Reply::Refusal(), Silence()});
        const auto nobody = [](const HttpResponse&) { ADD_FAILURE() << "its owner is gone"; };
        const auto pausing = Request().RepeatWhileAnyError(unlimited).OnRequestComplete(nobody).Build();
        pausing->Send();
        std::weak_ptr<IHttpRequest> under_way;
        if (const auto request = Request().OnRequestComplete(nobody).Build()) (under_way = request).lock()->Send();
        Run(0.5f);

        if (does_world_end) {
            world = nullptr;
            world = std::make_unique<engine::scene::World>();
        } else {
            client = nullptr;
        }
        EXPECT_TRUE(under_way.expired());
        pausing->StopSend();
        pausing->Send();
        requests.clear();
        Run(20);
        EXPECT_TRUE(requests.empty());
    }
}

TEST_F(HttpBehaviour, MocksHaveTheLastWordAndABuilderNeedsAddressAndPing) {
    const auto mock = [](HttpResponseInfo, ResponseHttpData) {
        return HttpResponse{{}, {ResponseData("mock"), {}, ""}};
    };
    Connect(Builder().SetMocks({mock}));
    AnswerWith({Reply::Refusal()});
    EXPECT_EQ(Finish(Request().Build()).AsString(), "mock");

    EXPECT_THROW(Builder().SetServerUrl("").Build(), engine::StateError);
    EXPECT_THROW(WebBuilder::New().SetServerUrl(address).Build(), engine::StateError);
}

} // namespace
} // namespace server::http
