// A protocol describes one kind of request: what is sent, how the answer is read, and whether it needs the session.
// Whichever way it is read, callers get the result by `response.GetAs<T>()`.
#pragma once

#include "library/server/http/messages/response.h"
#include "library/server/requests/answers.h"
#include "library/server/requests/event_models.h"

namespace server::requests {

enum class SignIn { NotRequired, Required };

// An answer that could be read.
struct RlvResponseModel {
    BaseRlvResponse status;
    std::any ModelObject;
};

struct RlvProtocol {
    // May throw when the answer is not what it expects.
    using Reader = std::function<RlvResponseModel(const engine::Value& answer)>;

    std::shared_ptr<http::IHttpRequestModel> RequestModel;
    Reader ResponseModel;
    SignIn sign_in = SignIn::NotRequired;

    bool IsAuthorizeRequired() const { return sign_in == SignIn::Required; }
    // The response as callers see it: its code is the answer's "rc", and any but 0 is a server error. An answer without
    // one, and one that can't be read, is a data error. Errors of the HTTP layer stay as they are.
    http::HttpResponse CreateResponse(const http::HttpResponse& response, core::logging::ILogging* logger) const;
};

// Whether an answer has come that is no JSON object, or that does not fit the model: a login page, say.
bool IsUnreadableAnswer(const http::HttpResponse& response);

class RlvProtocols {
public:
    using Model = std::shared_ptr<http::IHttpRequestModel>;

    // The paths of the backend.
    static constexpr const char *Ask = "ask", *AskAndCompare = "ask_and_compare", *Link = "link", *Dir = "dir",
                                *Event = "event", *Payable = "payable", *Profile = "profile", *Time = "time";

    // The whole answer is a T, which derives from `BaseRlvResponse`.
    template <std::derived_from<BaseRlvResponse> T>
    static RlvProtocol CreateProtocolWithModelResponse(Model request, SignIn sign_in) {
        const auto read = [](const engine::Value& answer) {
            T model = engine::FromValue<T>(WithSoundStatus(answer));
            return RlvResponseModel{model, std::move(model)};
        };
        return {std::move(request), read, sign_in};
    }
    // What stands under the key is a T; without a key the whole answer is. A missing key is a data error.
    template <class T>
    static RlvProtocol CreateProtocolWithModelResponse(Model request, std::string nested_key, SignIn sign_in) {
        return {std::move(request), NestedReader(std::move(nested_key), &Convert<T>, typeid(T)), sign_in};
    }
    // As the template above, with an `engine::Dictionary` for T.
    static RlvProtocol CreateProtocolWithDictResponse(Model request, std::string nested_key, SignIn sign_in);
    // As the template above, with an `engine::List` for T. Throws `ArgumentError` without a key.
    static RlvProtocol CreateProtocolWithArrayResponse(Model request, std::string nested_key, SignIn sign_in);

    // The T stands under "answer", or under "data". Where that key is missing, the whole answer is read as T.
    template <class T>
    static RlvProtocol CreateAnswerModelProtocol(Model request, SignIn sign_in) {
        return {std::move(request), PayloadReader("answer", &Convert<T>), sign_in};
    }
    template <class T>
    static RlvProtocol CreateDataModelProtocol(Model request, SignIn sign_in) {
        return {std::move(request), PayloadReader("data", &Convert<T>), sign_in};
    }

private:
    using Converter = std::any (*)(const engine::Value&);
    template <class T>
    static std::any Convert(const engine::Value& value) {
        std::optional<T> model = core::serialize::detail::ConvertValue<T>(value);
        return model ? std::any(std::move(*model)) : std::any();
    }

    static RlvProtocol::Reader NestedReader(std::string key, Converter convert, const std::type_info& wanted);
    static RlvProtocol::Reader PayloadReader(std::string key, Converter convert);
    // Without codes that are no whole numbers and errors that are no texts.
    static engine::Value WithSoundStatus(const engine::Value& answer);
};

} // namespace server::requests
