#include "library/server/requests/protocols.h"

#include "library/server/http/messages/secrets.h"
#include "library/server/http/sending/later.h"

namespace server::requests {

using core::logging::LogBuilder;
using core::logging::StaticLogger;
using core::logging::TypeLog;
using engine::Dictionary;
using engine::Value;
using http::SubtypeRequestError;
using http::TypeRequestError;

// --- from the HTTP layer's response to the caller's ---

static std::optional<RlvResponseModel> Read(const http::HttpResponse& response, const RlvProtocol::Reader& reader) {
    const std::optional<Value> answer = http::ReadAnswer(response.AsString());
    if (!answer || !answer->IsDictionary()) return std::nullopt;
    try {
        return reader(*answer);
    } catch (const std::exception&) {
        // A refusal need not have the shape of a success, and its code still counts.
        RlvResponseModel refusal;
        refusal.status.InitFromDictionary(answer->As<Dictionary>());
        return refusal.status.rc > 0 ? std::optional(refusal) : std::nullopt;
    }
}

static void TakeStatus(const BaseRlvResponse& status, http::HttpResponseInfo& info) {
    // Masked, because callers write it to their logs.
    const std::string message = http::MaskedEmails(status.MessageError());
    // A refusal is one even though what was asked for is missing in it.
    if (status.rc < 0 || (status.rc == 0 && !status.ResponseError.empty())) {
        info.typeError = TypeRequestError::DataError;
        info.errorMessage = status.rc < 0 ? message : status.ResponseError;
        return;
    }
    info.responseCode = status.rc;
    info.errorMessage = message;
    if (status.rc != 0) info.typeError = TypeRequestError::ServerError;
}

http::HttpResponse RlvProtocol::CreateResponse(const http::HttpResponse& response,
                                               core::logging::ILogging* logger) const {
    http::HttpResponse converted = response;
    converted.Info.timeReceiveResponse = http::Now();
    if (response.IsCanceled() || response.IsError()) {
        LogBuilder(IsDebug(logger, this))
            .AddNode("Fail convert")
            .AddNode("IsCanceled", response.IsCanceled())
            .AddNode("IsError", response.IsError())
            .AddNode("TypeError", response.GetTypeError())
            .Build();
    } else if (std::optional<RlvResponseModel> model = Read(response, ResponseModel)) {
        TakeStatus(model->status, converted.Info);
        converted.Data.Body = response.Data.Body.WithObject(std::move(model->ModelObject));
    } else {
        LogBuilder(IsTrace(logger, this)).AddNode("IsExistResponse", false).Build();
        converted.Info.SetError(TypeRequestError::DataError, SubtypeRequestError::DataReceiveError,
                                BaseRlvResponse().MessageError());
    }
    return converted;
}

bool IsUnreadableAnswer(const http::HttpResponse& response) {
    return response.GetTypeError() == TypeRequestError::DataError &&
           response.Info.subtypeError == SubtypeRequestError::DataReceiveError;
}

// --- the ways to read an answer ---

RlvProtocol RlvProtocols::CreateProtocolWithDictResponse(Model request, std::string nested_key, SignIn sign_in) {
    return CreateProtocolWithModelResponse<Dictionary>(std::move(request), std::move(nested_key), sign_in);
}

RlvProtocol RlvProtocols::CreateProtocolWithArrayResponse(Model request, std::string nested_key, SignIn sign_in) {
    if (nested_key.empty()) throw engine::ArgumentError("an answer is an object: a list in it needs a key");
    return CreateProtocolWithModelResponse<engine::List>(std::move(request), std::move(nested_key), sign_in);
}

RlvProtocol::Reader RlvProtocols::NestedReader(std::string key, Converter convert, const std::type_info& wanted) {
    return [key = std::move(key), convert, &wanted](const Value& answer) {
        RlvResponseModel model;
        model.status.InitFromDictionary(answer.As<Dictionary>());
        const Value* const value = key.empty() ? &answer : answer.As<Dictionary>().Find(key);
        if (!value) {
            model.status.ResponseError = "Key(" + key + ") not exist";
            return model;
        }
        try {
            model.ModelObject = convert(*value);
        } catch (const std::exception&) {
            model.status.ResponseError =
                "Cannot convert from (" + std::string(NameOf(value->Kind())) + ") to (" + engine::NameOf(wanted) + ")";
            StaticLogger::Log(TypeLog::Exception, {}, "Response", "[RlvResponseModel] " + model.status.ResponseError);
        }
        return model;
    };
}

RlvProtocol::Reader RlvProtocols::PayloadReader(std::string key, Converter convert) {
    return [key = std::move(key), convert](const Value& answer) {
        const Value* const payload = answer.As<Dictionary>().Find(key);
        return RlvResponseModel{engine::FromValue<BaseRlvResponse>(WithSoundStatus(answer)),
                                convert(payload ? *payload : answer)};
    };
}

Value RlvProtocols::WithSoundStatus(const Value& answer) {
    Dictionary sound = answer.As<Dictionary>();
    BaseRlvResponse status;
    status.InitFromDictionary(sound);
    sound["rc"] = status.rc;
    sound["last_rc"] = status.last_rc;
    for (const char* const key : {"msg", "message", "error", "Message", "Error"})
        if (const Value* text = sound.Find(key); text && !text->IsText()) sound.Remove(key);
    return sound;
}

} // namespace server::requests
