#include <zlib.h>

#include <semaphore>

#include "engine/graphics/resources/texture.h"
#include "library/server/http/sending/data_sources.h"
#include "library/server/http/sending/request_builder.h"
#include "tests/engine/graphics/jpeg_file.h"
#include "tests/engine/net/local_server.h"
#include "tests/library/bundles/bundle_file.h"
#include "tests/library/server/http/web_test.h"

namespace server::http {
namespace {

using testing::ElementsAre;
using testing::Pair;
using testing::StartsWith;

class HttpAttempt : public WebTest {
protected:
    HttpRequestBuilder& Get() { return builder.SetMethod("GET").SetUrl(address); }
    HttpResponse Download(HttpContentModel model) {
        return Finish(client->RequestManager().CreateContentRequestBehaviourBuilder(std::move(model)).Build());
    }
    HttpRequestBuilder builder;
};

TEST_F(HttpAttempt, SendsWhatItWasBuiltWithOnceAtATime) {
    Get()
        .SetProtocol("ask")
        .AddRequestParameter("a", "1")
        .AddRequestHeader("X-Mood", "Fine")
        .AddRequestHeader("sid", "");
    const auto request = builder.Build();
    request->Send();
    EXPECT_FALSE(Finish(request).IsError());
    ASSERT_EQ(requests.size(), 1u);
    EXPECT_EQ(requests[0].url, "https://server.invalid/ask?a=1");
    EXPECT_EQ(requests[0].body, "");
    EXPECT_THAT(requests[0].headers, ElementsAre(Pair("x-mood", "Fine")));

    Finish(builder.SetUrl(address).AddRequestParameter("b", "2").Build());
    EXPECT_EQ(requests.at(1).method + " " + requests.at(1).body, "POST b=2");
}

TEST_F(HttpAttempt, RefusesAnswersLargerThanAMegabyte) {
    AnswerWith({Reply::Of(200, std::string(500'000, '7')), Reply::Of(200, std::string(3'000'000, '7'))});
    EXPECT_FALSE(Finish(Get().Build()).IsError());
    EXPECT_TRUE(Finish(Get().Build()).IsError());
}

TEST_F(HttpAttempt, EndsAtTheFirstOfItsTimeouts) {
    const std::tuple<RequestTimeoutInfo, SubtypeRequestError, TypeTimeout, float> cases[] = {
        {{}, SubtypeRequestError::ProgressTimeout, TypeTimeout::Progress, 7},
        {{.TimeoutManual = 3}, SubtypeRequestError::ManualTimeout, TypeTimeout::Manual, 3},
        {{0, 7, 0, 40.9f}, SubtypeRequestError::NetworkError, TypeTimeout::Native, 40}};
    AnswerWith({Silence()});
    for (const auto& [limits, subtype, kind, seconds] : cases) {
        const float began = world->RealTime();
        const HttpResponseInfo info = Finish(Get().SetTimeout(limits).Build()).Info;
        EXPECT_EQ(info.subtypeError, subtype);
        EXPECT_EQ(info.typeTimeout, kind);
        EXPECT_EQ(info.responseCode, -1);
        EXPECT_NEAR(world->RealTime() - began, seconds, 0.1);
    }

    AnswerWith({{.response = Reply::Of(200).response, .seconds = 3}});
    EXPECT_FALSE(Finish(Get().SetTimeout({.TimeoutManual = 3}).Build()).IsError())
        << "an answer in the same frame wins";
}

TEST_F(HttpAttempt, ASlowDownloadGoesOnForAsLongAsBytesArrive) {
    std::counting_semaphore<> bytes(0);
    const net::LocalServer server([](const std::string&) { return net::LocalServer::Good("slow"); },
                                  [&] { bytes.acquire(); });
    const auto request = Get().SetUrl(server.Address("")).Build();
    request->Send();
    for (const float share : {0.25f, 0.5f, 0.75f, 1.f}) {
        Run(5);
        bytes.release();
        while (request->IsSending() && request->Progress() < share) world->Step(0);
    }
    while (request->IsSending()) world->Step(0);
    EXPECT_EQ(request->Response()->AsString(), "slow");
}

TEST_F(HttpAttempt, KeepsItselfAliveAndCanBeStoppedOrSentAgainByItsListeners) {
    std::weak_ptr<IHttpRequest> alive;
    std::vector<bool> were_canceled;
    engine::Subscription ends;
    {
        const auto request = Get().Build();
        alive = request;
        ends = request->OnComplete.Subscribe([&](IHttpRequest& ended) {
            were_canceled.push_back(ended.Response()->IsCanceled());
            if (were_canceled.size() < 3) ended.Send();
            if (were_canceled.size() == 2) ended.StopSend();
        });
        request->StopSend();
        request->Send();
    }
    Run(1);
    EXPECT_THAT(were_canceled, ElementsAre(false, false, true));
    EXPECT_TRUE(alive.expired());
}

TEST_F(HttpAttempt, TheCacheAnswersAsThePolicyAllows) {
    Connect();
    const auto ask = [&](CacheLevel level) { return Finish(Request().SetCachePolicy({level}).Build()); };
    EXPECT_EQ(ask(CacheLevel::CacheOnly).Info.subtypeError, SubtypeRequestError::CacheNotExist);

    const auto stopped = Request().SetCachePolicy({CacheLevel::CacheIfAvailable}).Build();
    stopped->Send();
    stopped->StopSend();
    AnswerWith({Reply::Of(500, "error"), Reply::Of(200, "first"), Reply::Of(200, "second")});
    EXPECT_TRUE(ask(CacheLevel::CacheIfAvailable).IsError()) << "a stopped request has left no empty answer behind";
    EXPECT_EQ(ask(CacheLevel::CacheIfAvailable).AsString(), "first");
    EXPECT_EQ(ask(CacheLevel::BypassCache).AsString(), "second");

    client = nullptr;
    Connect();
    const HttpResponse kept = ask(CacheLevel::CacheIfAvailable);
    EXPECT_TRUE(kept.Info.isCache);
    EXPECT_EQ(kept.AsString(), "first");
    EXPECT_EQ(requests.size(), 3u);

    client->CacheControl().Clear(Request().Build()->RequestData()->GetDataHash());
    EXPECT_FALSE(ask(CacheLevel::CacheIfAvailable).Info.isCache);
}

TEST_F(HttpAttempt, DownloadsFilesAlsoLocalOnesWithoutANetwork) {
    Connect();
    const std::filesystem::path file = device.path / "new folder" / "file";
    AnswerWith({Reply::Of(404, "error page"), Reply::Of(200, "petals")});
    EXPECT_EQ(Download(FileRequestModel(address, file)).AsString(), "");
    EXPECT_FALSE(std::filesystem::exists(file));
    EXPECT_EQ(Download(FileRequestModel(address, file)).AsString(), "petals");
    std::filesystem::rename(file, device.path / "local");

    engine::device::SetReachability(Reachability::None);
    Run(2);
    EXPECT_EQ(Download(FileRequestModel(address)).MessageError(), "Network disable");
    engine::Waits::SetJobs(engine::Waits::Jobs::Inline);
    EXPECT_EQ(Download(FileRequestModel({{"file://" + (device.path / "local").string(), true}})).AsString(), "petals");
    engine::Waits::SetJobs(engine::Waits::Jobs::OnThreads);
}

TEST_F(HttpAttempt, DecodesTexturesAndBundlesAndFailsForAnythingElse) {
    engine::LogCapture nothing_is_packaged;
    engine::assets::Assets assets(device.path);
    Connect(Builder().SetAssets(assets));
    const auto png =
        engine::graphics::WritePng({2, 1, engine::graphics::PixelFormat::Color, std::vector<std::uint8_t>(8)});
    const std::string bundle = bundles::MakeBundleFile("winter");
    AnswerWith({Reply::Of(200, {png.begin(), png.end()}), Reply::Of(200, engine::graphics::RedOverBlueJpeg()),
                Reply::Of(200, bundle)});

    const HttpContentModel picture{{address}, ContentType::Texture};
    for (const int width : {2, 16})
        EXPECT_EQ(
            std::any_cast<std::shared_ptr<engine::graphics::Texture>>(Download(picture).Data.Body.Object())->Width(),
            width);
    EXPECT_EQ(Download(picture).Info.subtypeError, SubtypeRequestError::DataReceiveError);

    const auto load = [&](std::uint32_t crc) {
        return Download(AssetBundleRequestModel({{address}}, crc, "../ab", AssetBundleRequestModel::Purpose::Load));
    };
    EXPECT_EQ(load(1).Info.subtypeError, SubtypeRequestError::DataReceiveError);
    const HttpResponse loaded = load(std::uint32_t(crc32(0, (const Bytef*)bundle.data(), uInt(bundle.size()))));
    EXPECT_EQ(std::any_cast<std::shared_ptr<engine::assets::Bundle>>(loaded.Data.Body.Object())->Name(), "winter");

    requests.clear();
    for (const char* const hash : {"../ab", "cd", "cd"})
        Download(AssetBundleRequestModel({{address}}, 0, hash, AssetBundleRequestModel::Purpose::Preload));
    EXPECT_EQ(requests.size(), 1u) << "a bundle that is on the device is not fetched again";
}

TEST_F(HttpAttempt, CanBeAwaitedAsADataSource) {
    engine::LogCapture console;
    AnswerWith({Reply::Of(200, "[1,2]")});
    const auto request = Get().SetType("numbers").Build();
    ResultRequestDataSource<std::vector<int>> numbers(request);
    numbers.Start();
    Run(0.1f);
    EXPECT_TRUE(numbers.IsSuccess());
    EXPECT_THAT(numbers.GetData(), ElementsAre(1, 2));

    ResultRequestDataSource<int> clumsy(request, [](std::string_view) -> int { throw engine::FormatError("no"); });
    clumsy.GetData();
    EXPECT_THAT(clumsy.GetReason().As<std::string>(), StartsWith("Request thrown exception when convert to("));
    EXPECT_EQ(requests.size(), 1u);

    const auto other = Get().SetType("other").Build();
    HttpResponseRequestDataSource stopped(other);
    stopped.Start();
    stopped.Stop();
    EXPECT_TRUE(stopped.IsStopped());
    EXPECT_EQ(other->Failure(), "Request(other) was stopped");
}

class HttpTimeouts : public WebTest {
protected:
    // The manual time-out after an attempt that has ended so, so many seconds from now.
    float After(float seconds, TypeTimeout timeout, TypeRequestError error) {
        world->Step(seconds);
        HttpResponseInfo outcome;
        outcome.typeTimeout = timeout;
        outcome.typeError = error;
        manager.GetRequestTimeoutControl("thing").SetTimeout(outcome);
        return manager.GetRequestTimeoutControl("thing").GetTimeoutInfo().TimeoutManual;
    }
    float TimeoutAfter(float seconds) { return After(seconds, TypeTimeout::Manual, TypeRequestError::Timeout); }
    float AnswerAfter(float seconds) { return After(seconds, TypeTimeout::None, TypeRequestError::None); }
    TimeoutRequestManager manager;
};

TEST_F(HttpTimeouts, GrowAfterTimeoutsAndSlowlyShrinkAfterAnswers) {
    EXPECT_EQ(TimeoutAfter(28), 30);
    EXPECT_EQ(TimeoutAfter(2), 60);
    EXPECT_EQ(TimeoutAfter(5), 60);
    EXPECT_EQ(manager.GetRequestTimeoutControl("other").GetTimeoutInfo().TimeoutManual, 30);
    EXPECT_EQ(AnswerAfter(60), 60);
    EXPECT_EQ(After(2, TypeTimeout::None, TypeRequestError::ServerError), 60);
    EXPECT_EQ(AnswerAfter(0), 30);
    EXPECT_EQ(AnswerAfter(100), 30);
}

TEST_F(HttpTimeouts, OneLadderLearnsFromAnyResponse) {
    TimeoutRequestData ladder({.timeouts = {30, 60}});
    const auto after = [&](TypeRequestError error) {
        world->Step(100);
        HttpResponseInfo outcome;
        outcome.typeError = error;
        ladder.Handle(outcome);
        return ladder.GetTimeout();
    };
    EXPECT_EQ(after(TypeRequestError::Timeout), 60);
    EXPECT_EQ(after(TypeRequestError::WebError), 60);
    EXPECT_EQ(after(TypeRequestError::ServerError), 30);
}

TEST_F(HttpTimeouts, EachTypeOfRequestHasItsOwnTimeouts) {
    const auto settings = engine::FromValue<RequestSettings>(engine::ReadJson(R"({"_pingIntervalServer": -1,
        "DynamicTimeouts": [{"Type": "thing", "ProgressTimeout": {"current": 1, "timeouts": [1, 2, 4]}}]})"));
    EXPECT_EQ(settings.PingIntervalServer(), 30);
    Connect(Builder().SetConfig(settings));
    AnswerWith({Silence()});
    Finish(Request().RepeatWhileTimeout(3).SetDelayBetweenFailRequest({1}).Build());
    EXPECT_THAT(Pauses(), ElementsAre(2 + 1, 4 + 1, 4 + 1));

    EXPECT_THROW(engine::FromValue<TimeoutRequestInfo>(engine::ReadJson(R"({"ManualTimeout": {"timeouts": []}})")),
                 engine::FormatError);
}

} // namespace
} // namespace server::http
