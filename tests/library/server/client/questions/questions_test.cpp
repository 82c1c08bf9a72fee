#include "library/server/client/questions/data_provider.h"
#include "library/server/client/questions/models.h"
#include "library/server/client/questions/request_kinds.h"
#include "library/server/client/time/time_request.h"
#include "tests/library/server/client/test_client.h"

namespace server {
namespace {

using engine::Dictionary;
using engine::List;

TEST(ClientQuestions, EveryQuestionHasItsRequestAndRunsOnceAtATime) {
    TestClient device;
    device.SignIn();
    RlvDataProvider& questions = device->DataProvider();
    const std::tuple<RlvDataProvider::Question*, std::string, std::string> cases[]{
        {&questions.ask.server_variables, "server_variables", R"({"grove":"server_variables"})"},
        {&questions.ask.store, "store", R"({"grove":{"store":"googleplay"}})"},
        {&questions.payable, "payable", R"({"device_id":")" + device->UserInfo().GetDeviceUid() + "\"}"},
        {&questions.offers, "in.get_typed_store_offers", R"({"type":"in.get_typed_store_offers"})"},
        {&questions.game_events, "in.get_typed_ingame_events", R"({"type":"in.get_typed_ingame_events"})"},
    };
    for (const auto& [question, name, sent] : cases) {
        device.ChangeAnswers(name, {{"news", true}});
        question->Send();
        question->Send();
        EXPECT_TRUE(device.Await(question).Has("news")) << name;
        EXPECT_EQ(device.Sent(name), sent);

        device.ChangeAnswers(name, {{"rc", 3}});
        question->Send();
        EXPECT_TRUE(device.Await(question).empty() && question->IsFailed()) << name;
        EXPECT_EQ(device.backend.Count(name), 2);
    }
    EXPECT_THROW(RlvRequestProvider(device.Client()).Run(requests::RlvTypeRequest::remove_profile),
                 engine::ArgumentError);
}

TEST(ClientQuestions, AnUpdateIsCriticalWhenASkippedVersionWas) {
    TestClient device(
        [](RlvClientBuilder& builder) { builder.Parameters().SetAppVersionCode(120).SetAppVersionCode(0); });
    const std::tuple<int, engine::Value, bool, bool> cases[]{{120, List{120}, false, false},
                                                             {125, List{110, 123}, true, true},
                                                             {125, List{120, 126}, true, false},
                                                             {125, nullptr, true, false}};
    for (const auto& [live, critical, is_available, is_critical] : cases) {
        device.ChangeAnswers("application_updates",
                             {{"answer", Dictionary{{"live_version", live}, {"is_critical", critical}}}});
        auto& question = device->DataProvider().ask.application_updates;
        question.Send();
        const ApplicationUpdates updates = device.Await(&question);
        EXPECT_EQ(std::pair(updates.NewVersionAvailable(), updates.NewVersionIsCritical()),
                  std::pair(is_available, is_critical))
            << live;
    }
}

TEST(ClientQuestions, ARunnerKeepsTheResultOfItsRequest) {
    TestClient device;
    ConcreteRlvRequest<std::int64_t> runner(
        device->RequestManager(), TimeProtocol(),
        [](const http::HttpResponse& response) { return response.GetAs<TimeResponseModel>()->server_time; });
    for (const Fault fault : {Fault::None, Fault::NotFound}) {
        device.backend.SetTrouble({.fault = fault});
        runner.Run();
        device.Run(1);
        EXPECT_EQ(runner.Result().value() > 0, fault == Fault::None);
    }
}

TEST(ClientQuestions, AFolderIsNamedWithoutItsLastSlashes) {
    http::RequestHttpDataBuilder builder;
    DirRequestModel("maps//", DirRequestModel::Depth::Recursive).ApplyTo(builder);
    EXPECT_EQ(builder.SetUrl(Backend::address).Build().Body.Data, "path=maps&recursive=true");
}

} // namespace
} // namespace server
