#include <gmock/gmock.h>

#include "engine/files/files.h"
#include "library/server/http/messages/request_models.h"
#include "library/server/http/messages/response.h"
#include "library/server/http/messages/secrets.h"
#include "library/server/http/messages/urls.h"
#include "tests/engine/files/temporary_folder.h"

namespace server::http {
namespace {

using engine::LogChannel;
using testing::HasSubstr;
using testing::Not;

TEST(HttpOutcome, IsClassifiedByTheFirstRuleThatFits) {
    const std::pair<RequestErrorData, std::string> cases[] = {
        {{.ResponseCode = 200}, ""},
        {{.ResponseCode = 404, .IsNetworkError = true}, "'ServerError'.'NotFound' error rc(404)"},
        {{.ResponseCode = 204, .IsBadResponseCode = true}, "'ServerError'.'BadResponseCode' error rc(204)"},
        {{.ResponseCode = 429, .IsHttpError = true}, "'ServerError'.'HttpError' error rc(429)"},
        {{.IsBadResponseCode = true}, "'ServerError'.'Unknown' error rc(0)"},
        {{.ResponseCode = 200, .IsDataReceiveError = true}, "'WebError'.'DataReceiveError' error rc(200)"},
        {{.TimeoutType = TypeTimeout::Manual}, "'Timeout'.'ManualTimeout' error rc(0)"},
        {{.IsNetworkError = true, .TimeoutType = TypeTimeout::Native}, "'WebError'.'NetworkError' error rc(0)"}};
    for (const auto& [data, message] : cases) EXPECT_EQ(data.GetError().message, message);
    const RequestErrorData with_a_text{.ErrorMessage = "odd", .ResponseCode = 200};
    EXPECT_EQ(with_a_text.GetError().type, TypeRequestError::Unknown);
}

TEST(HttpData, ParametersAreEncodedAsMethodAndContentTypeWant) {
    struct Case {
        std::string method, content_type;
        Fields parameters;
        std::string body, sent_type;
    };
    const Case cases[] = {
        {"POST", json_content, {{"event", R"({"a":1})"}}, R"({"a":1})", json_content},
        {"POST", json_content, {{"a", "1"}, {"b", "\"x\""}}, R"({"a":"1","b":"\"x\""})", json_content},
        {"POST", "", {{"a b", "1&2=ä"}, {"c", ""}}, "a+b=1%262%3D%C3%A4&c=", form_content},
        {"POST", "", {}, "", ""},
        {"GET", json_content, {{"event", "{}"}}, "event=%7B%7D", json_content},
        {"PUT", "", {{"a", "1"}}, "", ""}};
    RequestHttpDataBuilder builder;
    for (const Case& wanted : cases) {
        builder.SetUrl("http://host/").SetProtocol("/event/").SetMethod(wanted.method);
        if (!wanted.content_type.empty()) builder.AddRequestHeader("content-type", wanted.content_type);
        for (const auto& [name, value] : wanted.parameters) builder.AddRequestParameter(name, value);
        const HttpRequestData data = builder.Build();
        EXPECT_EQ(data.Url, "http://host/event");
        EXPECT_EQ(data.Body.AsString(), wanted.body);
        EXPECT_EQ(data.Headers.Get("content-type"), wanted.sent_type) << wanted.body;
    }
}

TEST(HttpData, MissingParametersAreLoggedAndLeftOut) {
    engine::LogCapture log;
    RequestHttpDataBuilder builder;
    builder.SetProtocol("ask").AddRequestHeader("Content-Type", "text/plain");
    builder.AddRequestParameter("", "1").AddRequestParameter("none", std::nullopt).AddRequestParameter("a", "1");
    const HttpRequestData data = builder.Build();
    EXPECT_EQ(data.Url, "http://<EMPTY>/ask");
    EXPECT_EQ(data.Body.AsString(), "a=1");
    EXPECT_EQ(log.Count(LogChannel::Error, "Key is null or empty"), 1);
    EXPECT_EQ(log.Count(LogChannel::Error, "for content-type(text/plain)"), 1);
    EXPECT_EQ(log.Count(LogChannel::Exception, "Request(ask) url is null or empty"), 1);
}

TEST(HttpData, ContentModelsTellTheTransportWhatItMustKnow) {
    engine::LogCapture log;
    const FileRequestModel mixed({{"a"}, {"b", true}});
    EXPECT_EQ(mixed.AdditionalParameters, (Fields{{"uwr_is_local_file", "true"}}));
    EXPECT_EQ(log.Count(LogChannel::Warning, "'is_local_file' states"), 1);
    EXPECT_THROW(AssetBundleRequestModel({}, 1, "", AssetBundleRequestModel::Purpose::Load, {{"Content-Type", "x"}}),
                 engine::KeyError);
}

TEST(HttpUrls, NameRequestsThatHaveNoType) {
    const std::pair<const char*, const char*> protocols[] = {{"https://host/event", "event"},
                                                             {"HTTP://host/a/b/", "a/b"},
                                                             {"https://host/a/event?x=/y", "event"},
                                                             {"https://host/a/b/?x", "host/a/b"},
                                                             {"https://host/", "host"},
                                                             {"https://", ""},
                                                             {"/jar:http://host/a/?x", "jar:http://host/a/"},
                                                             {"", ""}};
    for (const auto& [url, protocol] : protocols) EXPECT_EQ(GetProtocolIfExist(url), protocol) << url;
    EXPECT_EQ(RequestTypeFromUrl("https://host/application_updates"), "applicat");
    EXPECT_EQ(RequestTypeFromUrl("https://host/application_updates?a=/b"), "application_updates");
}

TEST(HttpAnswer, IsReadAsWhatTheCallerWants) {
    engine::LogCapture log;
    HttpResponse response{{}, {ResponseData(R"({"data": {"items": [1, 2]}})"), {}, "event"}};
    const std::vector<std::string> items{"data", "items"}, nothing{"data", "none", "deeper"};
    EXPECT_EQ(response.GetAs<std::vector<int>>(items), (std::vector{1, 2}));
    EXPECT_FALSE(response.GetAs<std::vector<int>>(nothing));
    EXPECT_TRUE(log.Lines().empty());

    EXPECT_FALSE(response.GetAs<std::vector<int>>());
    EXPECT_FALSE(ResponseData(R"({"cut": tr)").GetAs<engine::Dictionary>());
    EXPECT_EQ(log.Count(LogChannel::Exception, "Can't convert to("), 2);

    response.Info.typeError = TypeRequestError::ServerError;
    EXPECT_FALSE(response.AsDictionary());
    EXPECT_TRUE(response.Data.Body.GetAs<engine::Dictionary>());
}

TEST(HttpAnswer, AFileKeepsItsOwnBytes) {
    const TemporaryFolder folder;
    const std::string bytes("\xEF\xBB\xBF\xFF\0\x80", 6);
    engine::files::WriteFile(folder.path / "picture", bytes);
    EXPECT_EQ(ResponseData::OfFile(folder.path / "picture").AsBytes(), bytes);
}

TEST(HttpSecrets, AreMaskedInJsonFormsAndLinks) {
    const std::pair<const char*, const char*> cases[] = {
        {R"({"sid" : "a\"b","rc":0,"code":1234})", R"({"sid":"***","rc":0,"code":"***"})"},
        {R"({"email":"","networks":{"email":true},"a":"key"})", R"({"email":"","networks":{"email":true},"a":"key"})"},
        {R"({"event":"{\"password\":\"p\"}"})", R"({"event":"{\"password\":\"***\"}"})"},
        {R"({"rc":0,"sid":"cut of)", R"({"rc":0,"sid":"***")"},
        {R"({"device":"{\"uid\":\"a\",\"tokens\":[ \"a]\", [\"b\"]],\"x\":[1]}"})",
         R"({"device":"{\"uid\":\"***\",\"tokens\":\"***\",\"x\":[1]}"})"},
        {R"({"tokens":[],"device_id":"a","tokens":["cut of)", R"({"tokens":[],"device_id":"***","tokens":"***")"},
        {R"({"message":"anna.b+c@grove.org is taken @ 3"})", R"({"message":"*** is taken @ 3"})"},
        {"login=anna%40grove.org", "login=***"},
        {"https://host/anna%40grove.org", "https://host/***"},
        {R"({"link":"https://host/?day=3&token=abc","why":"a+b?"})",
         R"({"link":"https://host/?day=3&token=***","why":"a+b?"})"},
        {"token=abc&day=3", "token=***&day=3"},
        {"https://host/event?event=%7B%22key%22%3A%22k%22%7D", R"(https://host/event?event={"key":"***"})"},
        {"\"", "\""}};
    for (const auto& [text, masked] : cases) EXPECT_EQ(Masked(text), masked);

    HttpRequestData request;
    request.Headers = {{"sid", "hush"}};
    request.Body = {HttpBodyData::Kind::Text, R"({"password":"hush","day":3})"};
    HttpResponse response{{}, {ResponseData(R"({"sid":"hush"})"), {{"set-cookie", "hush"}}, "event"}};
    response.Info.platformPath = "https://host/?token=hush";
    EXPECT_THAT(request.ToString() + response.Info.ToString() + response.Data.ToString(), Not(HasSubstr("hush")));
    EXPECT_THAT(request.ToString(), HasSubstr(R"("day":3)"));
    EXPECT_THAT(ResponseHttpData(ResponseData("bytes"), {}, "AssetBundle").ToString(), Not(HasSubstr("bytes")));
}

} // namespace
} // namespace server::http
