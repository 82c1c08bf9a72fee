/*
 * Checks both halves of a protocol without a network. On the way out, RlvProtocolBuilder gathers a
 * type and parameters into a request model, and OnTheWire renders that as method, URL and body. On
 * the way in, Read passes an answer body to the protocol's CreateResponse, and the tests look at
 * the kind of error, the code, the message and the model that come out. The builder is reused
 * between builds and starts empty after each one.
 */
#include <gmock/gmock.h>

#include "library/server/requests/protocol_builder.h"
#include "library/server/requests/request_info.h"

namespace server::requests {
namespace {

using http::TypeRequestError;
using Kind = RlvProtocolBuilder::TypeRequestModel;

// The version and the uid are plain fields, so a test can change them after a protocol is built
// and see whether the protocol asks again.
struct Standard : IStandardParameters {
    std::string GetPlatform() const override { return "googleplay"; }
    std::string GetAppVersion() const override { return version; }
    std::string GetDeviceId() const override { return "id"; }
    std::string GetDeviceUid() const override { return uid; }
    std::string version = "1.0", uid = "old";
};

class BackendProtocol : public testing::Test {
protected:
    // Applies the model afresh on each call, so one call stands for one send, getters included.
    static std::string OnTheWire(const RlvProtocol& protocol) {
        http::RequestHttpDataBuilder data_builder;
        protocol.RequestModel->ApplyTo(data_builder.SetUrl("/"));
        const http::HttpRequestData data = data_builder.Build();
        return data.Method + " " + data.Url + " " + data.Body.AsString();
    }
    // Has to be declared before the builder, which is constructed with it.
    Standard standard;
    RlvProtocolBuilder builder{standard, RlvProtocols::CreateProtocolWithDictResponse,
                               RlvProtocolBuilder::AfterBuild::Reset};
};

TEST_F(BackendProtocol, EachKindHasItsOwnWireFormat) {
    // The same type and parameters in each format. The event kinds put the type into the body with
    // "in." in front and keep false as a JSON value. The others put the type into the path and
    // write "False" as text. In the encoded form %7B is an opening brace and + is a space.
    const std::pair<Kind, const char*> cases[] = {
        {Kind::EventPost, R"(POST /event {"uid":"a b","force":false,"type":"in.move"})"},
        {Kind::EventGet,
         "GET /event event=%7B%22uid%22%3A%22a+b%22%2C%22force%22%3Afalse%2C%22type%22%3A%22in.move%22%7D"},
        {Kind::LegacyPost, "POST /move uid=a+b&force=False"},
        {Kind::LegacyGet, "GET /move uid=a+b&force=False"},
        {Kind::JsonPost, R"(POST /move {"uid":"a b","force":"False"})"}};
    for (const auto& [kind, wire] : cases) {
        builder.SetTypeRequest("move").SetRequestModel(kind).AddParameter("uid", "a b").AddParameter("force", false);
        EXPECT_EQ(OnTheWire(builder.Build()), wire);
    }
    // "Index" gets no "in." in front. The last case of the loop was JsonPost, so the /event format
    // here also shows that Build resets the kind.
    EXPECT_EQ(OnTheWire(builder.SetTypeRequest("Index").Build()), R"(POST /event {"type":"Index"})");
    // The Build just above has cleared the type, and a request without one is refused.
    EXPECT_THROW(builder.Build(), engine::ArgumentError);
}

TEST_F(BackendProtocol, GettersAreAskedAtEverySendAndTheTypeKeepsItsPlace) {
    // The id and the uid share the key "device_id": the later call replaces the value, "id" by
    // "old", but keeps the first place. The type is added by Build, so it follows these
    // parameters.
    const RlvProtocol protocol = builder.SetTypeRequest("in.a").AddDeviceId().AddAppVersion("v").AddDeviceUid().Build();
    EXPECT_EQ(OnTheWire(protocol), R"(POST /event {"device_id":"old","v":"1.0","type":"in.a"})");
    standard.version = standard.uid = "new";
    // The cast holds because no kind was chosen and the default is an event model. A parameter
    // added after Build lands behind the type.
    static_cast<EventRequestModel&>(*protocol.RequestModel).AddParameter("later", 1);
    EXPECT_EQ(OnTheWire(protocol), R"(POST /event {"device_id":"new","v":"1.0","type":"in.a","later":1})");
}

struct Gift : BaseRlvResponse {
    int coins = 0;
    static void Describe(auto& type) {
        // Without the base, rc and the other common fields would not be read together with the
        // coins.
        type.template Base<BaseRlvResponse>();
        type.Field("coins", &Gift::coins);
    }
};

// These two get an empty request model, as they are used just to read answers.
const RlvProtocol typed = RlvProtocols::CreateProtocolWithModelResponse<Gift>({}, SignIn::Required);
const RlvProtocol offers = RlvProtocols::CreateProtocolWithArrayResponse({}, "offers", SignIn::Required);

http::HttpResponse Read(const RlvProtocol& protocol, std::string answer) {
    http::HttpResponse response{{}, {http::ResponseData(std::move(answer)), {}, "event"}};
    // The code of the transport, which the protocol replaces with the rc when it can read one.
    // That is why the table below has 200 only in its DataError rows.
    response.Info.responseCode = 200;
    return protocol.CreateResponse(response, nullptr);
}

TEST(BackendAnswer, TheAnswerCodeDecidesTheOutcome) {
    using enum TypeRequestError;
    engine::LogCapture log;
    // The columns are protocol, answer, kind of error, code and message. An rc written as text
    // still counts, so "3" gives 3, and an error that is an object gives way to msg. For an array,
    // a missing key is an error but a null is accepted. The array protocol leaves the message of a
    // refusal empty.
    const std::tuple<const RlvProtocol&, const char*, TypeRequestError, int, const char*> cases[] = {
        {typed, R"({"rc":0,"type":"out.x"})", None, 0, ""},
        {typed, R"({"rc":5,"error":"bad"})", ServerError, 5, "bad rc(5)"},
        {typed, R"({"rc":"3","msg":"m","error":{"a":1}})", ServerError, 3, "m rc(3)"},
        {typed, R"({"coins":1})", DataError, 200, "NOT_EXIST_RESPONSE rc(-1)"},
        {offers, R"({"rc":3,"msg":"m","offers":[]})", ServerError, 3, ""},
        {offers, R"({"rc":0})", DataError, 200, "Key(offers) not exist"},
        {offers, R"({"rc":0,"offers":null})", None, 0, ""}};
    for (const auto& [protocol, answer, error, code, message] : cases) {
        const http::HttpResponse response = Read(protocol, answer);
        EXPECT_EQ(response.GetTypeError(), error) << answer;
        EXPECT_EQ(response.ResponseCode(), code) << answer;
        EXPECT_EQ(response.MessageError(), message) << answer;
        // A field that is missing from well-formed JSON is a different matter from an answer that
        // cannot be read.
        EXPECT_FALSE(IsUnreadableAnswer(response)) << answer;
    }
    EXPECT_THAT(Read(offers, R"({"rc":0,"offers":7})").MessageError(), testing::StartsWith("Cannot convert from ("));
}

TEST(BackendAnswer, AnUnreadableAnswerIsAnError) {
    // A web page, nothing at all, JSON that is not an object, and JSON that was cut off.
    for (const RlvProtocol* protocol : {&typed, &offers})
        for (const char* answer : {"<html>Log in</html>", "", "[]", R"({"rc":0,"offers":[],"coi)"})
            EXPECT_TRUE(Read(*protocol, answer).IsError() && IsUnreadableAnswer(Read(*protocol, answer))) << answer;
    // A field of the wrong type makes the answer unreadable as well, although its rc says success.
    EXPECT_TRUE(IsUnreadableAnswer(Read(typed, R"({"rc":0,"coins":"many"})")));
}

TEST(BackendAnswer, ALostSessionIsRecognisedWithoutThePayload) {
    EXPECT_TRUE(IsRcAuthError(Read(offers, R"({"rc":401})")));
    // The same bad coins as in the test above, but with an rc of 401: the code has to win over the
    // payload, or a lost session would pass for a data error.
    EXPECT_TRUE(IsRcAuthError(Read(typed, R"({"rc":401,"coins":"none"})")));
}

TEST(BackendAnswer, CallersGetTheModelThatTheProtocolNames) {
    EXPECT_EQ(Read(typed, R"({"rc":0,"coins":7})").GetAs<Gift>()->coins, 7);
    EXPECT_EQ(Read(offers, R"({"rc":0,"offers":[1,2]})").GetAs<engine::List>()->size(), 2u);
    const RlvProtocol wrapped = RlvProtocols::CreateAnswerModelProtocol<Gift>({}, SignIn::NotRequired);
    // The model is taken from "answer" if it is there, so 2 wins over the 1 beside it; otherwise
    // it is read from the top level.
    EXPECT_EQ(Read(wrapped, R"({"rc":0,"coins":1,"answer":{"coins":2}})").GetAs<Gift>()->coins, 2);
    EXPECT_EQ(Read(wrapped, R"({"rc":0,"coins":1})").GetAs<Gift>()->coins, 1);

    const http::HttpResponse refusal = Read(typed, R"({"type":"out.gift","rc":9,"coins":7})");
    // A refusal gives no Gift even though coins were sent. The base fields stay available, so
    // callers can still reach the rc and the type.
    EXPECT_FALSE(refusal.GetAs<Gift>());
    EXPECT_EQ(refusal.Data.Body.GetAs<BaseRlvResponse>()->rc, 9);
    EXPECT_EQ(ResponseEventType(refusal), "out.gift");
}

// The values are deliberately neither in order nor without gaps, which matters for the list in the
// test below.
NAMED_ENUM(Code, int, Fail = -1, Ok, Gone = 404, Late = 2)

TEST(BackendAnswer, CodesAsValuesOfAnEnumeration) {
    EXPECT_EQ(ResponseCodeHelper::GetResponseCode(404, Code::Fail), Code::Gone);
    // 3 names no value, so the second argument is returned as the fallback.
    EXPECT_EQ(ResponseCodeHelper::GetResponseCode(3, Code::Fail), Code::Fail);
    // The result is in neither declared nor signed order: -1 comes last, behind 404.
    EXPECT_THAT(ResponseCodeHelper::GetMoreThan<Code>(-2), testing::ElementsAre(0, 2, 404, -1));
}

} // namespace
} // namespace server::requests
