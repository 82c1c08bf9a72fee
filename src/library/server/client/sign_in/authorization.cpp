#include "library/server/client/sign_in/authorization.h"

#include "library/core/runtime/errors.h"
#include "library/server/client/manager.h"
#include "library/server/requests/request_info.h"

namespace server {
namespace {

using engine::Value;
using requests::RlvTypeRequest;

struct AuthorizeResponseModel : requests::BaseRlvResponse {
    std::string sid, device_uid, user_uid, user, profile_game_data_hash, recommended_version;
    // Null is something else than an empty text.
    Value email, profile_uid;
    std::shared_ptr<NetworksData> networks;

    static void Describe(auto& type) {
        type.template Base<BaseRlvResponse>();
        type.Field("sid", &AuthorizeResponseModel::sid);
        type.Field("device_uid", &AuthorizeResponseModel::device_uid);
        type.Field("email", &AuthorizeResponseModel::email);
        type.Field("user_uid", &AuthorizeResponseModel::user_uid);
        type.Field("user", &AuthorizeResponseModel::user);
        type.Field("profile_game_data_hash", &AuthorizeResponseModel::profile_game_data_hash);
        type.Field("profile_uid", &AuthorizeResponseModel::profile_uid);
        type.Field("recommended_version", &AuthorizeResponseModel::recommended_version);
        type.Field("networks", &AuthorizeResponseModel::networks);
    }
};

// ---- the request

struct Kind {
    RlvTypeRequest request;
    std::vector<std::pair<const char*, std::string (RequestParameters::*)() const>> credentials;
};

Kind KindOf(AuthType type) {
    using enum RlvTypeRequest;
    using Known = RequestParameters;
    switch (type) {
        case AuthType::Anonymous:
            return {anonymous_authorization};
        case AuthType::Facebook:
            return {facebook_authorization, {{"token", &Known::GetFacebookToken}}};
        case AuthType::Apple:
            return {apple_authorization, {{"apple_uid", &Known::GetAppleId}}};
        case AuthType::Google:
            return {google_authorization, {{"id_token", &Known::GetGoogleId}}};
        case AuthType::PlayGamesServices:
            return {google_play_games_services_authorization, {{"auth_code", &Known::GetPlayGamesServicesId}}};
        case AuthType::Email:
            return {email_authorization, {{"email", &Known::GetEmailLogin}, {"password", &Known::GetEmailPassword}}};
        default:
            throw core::runtime::NotImplementationSwitchCaseEnum(type);
    }
}

std::shared_ptr<http::IHttpRequest> CreateRequest(AuthType type, IRlvManager& client, DeviceProvider& device) {
    const Kind kind = KindOf(type);
    const RequestParameters& parameters = client.Parameters();
    const auto event = std::make_shared<requests::EventRequestModel>(engine::ToText(kind.request));
    if (type != AuthType::PlayGamesServices) event->AddParameter("user_data", false);
    event->AddParameter("device", [&device] { return ToParameter(device.GetDevice()); });
    for (const auto& [name, getter] : kind.credentials)
        event->AddParameter(name, [&parameters, getter] { return Value((parameters.*getter)()); });
    if (type == AuthType::Google) event->AddParameter("sandbox", parameters.SandBoxAuthorize());
    if (const auto is_first = parameters.IsFirstAuthorize()) event->AddParameter("is_first", *is_first);

    auto builder = client.RequestManager().CreateRequestBuilder(
        requests::RlvProtocols::CreateProtocolWithModelResponse<AuthorizeResponseModel>(event,
                                                                                        requests::SignIn::NotRequired));
    // A sign-in to a network must end soon, as a player is waiting for it.
    if (type == AuthType::Anonymous)
        builder.RepeatWhileAnyError(http::unlimited).WaitRestoreNetworkConnect().WaitRestoreServerConnect();
    else
        builder.RepeatWhileAnyError(3).SetGlobalTimeoutInSeconds(15);
    return builder.Build();
}

// ---- the answer

std::optional<std::string> TextOrNone(const Value& value) {
    return value.IsText() ? std::optional(value.As<std::string>()) : std::nullopt;
}

// Why the answer is of no use for a sign-in; empty when it is sound.
std::string WhatIsWrong(const std::optional<AuthorizeResponseModel>& model, const http::HttpResponse& response) {
    const auto answer = response.AsDictionary();
    if (!model || !model->IsValid() || !answer) return "Convert response to AuthorizeResponseModel not valid";
    std::string missing;
    if (!IsUsableSid(model->sid)) missing += "Sid,";
    if (model->device_uid.empty()) missing += "DeviceUid,";
    if (model->user_uid.empty()) missing += "UserUid,";
    if (!answer->Has("networks")) missing += "Networks,";
    if (missing.empty()) return "";
    return "WTF? Contact to admin for set on server actual version.\n Not exist or empty keys:" + missing;
}

AuthData ReadAuthData(AuthType type, const http::HttpResponse& response) {
    AuthData data{type, response.Info};
    if (response.IsError() && !requests::IsUnreadableAnswer(response)) {
        if (requests::IsRcAuthLowVersion(response)) data.error = TypeAuthError::LowVersion;
        return data;
    }
    const auto model = response.GetAs<AuthorizeResponseModel>();
    if (std::string wrong = WhatIsWrong(model, response); !wrong.empty()) {
        data.info.typeError = http::TypeRequestError::DataError;
        data.info.errorMessage = std::move(wrong);
        data.error = TypeAuthError::ParseResponse;
        return data;
    }
    data.is_authorized = true;
    data.user_id = model->user_uid;
    data.sid = model->sid;
    data.data_token = model->profile_game_data_hash;
    data.device_uid = model->device_uid;
    data.recommended_version = model->recommended_version;
    data.email = TextOrNone(model->email);
    data.profile_uid = TextOrNone(model->profile_uid);
    if (model->networks) data.link_auth_networks = *model->networks;
    return data;
}

} // namespace

Authorization::Authorization(AuthType type, IRlvManager& client, DeviceProvider& device)
    : type_(type), request_(CreateRequest(type, client, device)) {}

void Authorization::OnLoadData() {
    completed_ = request_->OnComplete.Subscribe([this](http::IHttpRequest& request) {
        data_ = ReadAuthData(type_, *request.Response());
        TaskSuccess();
    });
    request_->Send();
}

void Authorization::OnStopLoadData() {
    completed_ = {};
    request_->StopSend();
}

void Authorization::OnClear() {
    OnStopLoadData();
    data_ = {};
}

} // namespace server
