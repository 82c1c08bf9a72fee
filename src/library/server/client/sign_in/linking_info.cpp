/*
 * Asks for the player's kind of login and turns the answer's text into an `AuthType`. Starting the
 * source runs a request that repeats on errors and waits for the connection, and the end of that
 * request makes the source succeed or fail. Stopping, disposing and completing share one clean-up.
 */
#include "library/server/client/sign_in/linking_info.h"

#include "library/server/client/manager.h"

namespace server {
namespace {

struct LinkingInfoResponseModel : requests::BaseRlvResponse {
    bool linked = false;
    std::string link_type;

    static void Describe(auto& type) {
        type.template Base<BaseRlvResponse>();
        type.Field("linked", &LinkingInfoResponseModel::linked);
        type.Field("link_type", &LinkingInfoResponseModel::link_type);
    }
};

requests::RlvProtocol LinkInfoProtocol() {
    return requests::RlvProtocols::CreateProtocolWithModelResponse<LinkingInfoResponseModel>(
        std::make_shared<requests::EmptyEventRequestModel>("get_linking_info"), requests::SignIn::Required);
}

// The match is exact and minds upper case: "google" gives `Google`, "GOOGLE" gives nothing. A kind
// without an entry in the table makes the whole source fail.
std::optional<AuthType> ReadLinkType(std::string_view text) {
    using enum AuthType;
    constexpr std::pair<std::string_view, AuthType> known[]{
        {"", Anonymous}, {"facebook", Facebook}, {"apple", Apple}, {"google", Google}, {"email", Email}};
    for (const auto& [name, type] : known)
        if (name == text) return type;
    return std::nullopt;
}

} // namespace

void LinkingInfoRequest::OnStart() {
    request_ = client_.RequestManager()
                   .CreateRequestBuilder(LinkInfoProtocol())
                   .RepeatWhileWebError(http::unlimited)
                   .RepeatWhileAnyError(http::unlimited)
                   .WaitRestoreNetworkConnect()
                   .WaitRestoreServerConnect()
                   .RunRequest();
    completed_ = request_->OnComplete.Subscribe(this, &LinkingInfoRequest::OnRequestComplete);
    OnEndStart();
}

void LinkingInfoRequest::OnStop() {
    StopRequest();
    OnEndStop();
}

void LinkingInfoRequest::OnDispose() {
    StopRequest();
    OnEndDispose();
}

// Unsubscribes first, so that stopping the request can't lead back into `OnRequestComplete`.
// `request_` is emptied before `StopSend`, which makes a second call harmless.
void LinkingInfoRequest::StopRequest() {
    completed_ = {};
    if (const auto request = std::exchange(request_, nullptr)) request->StopSend();
}

void LinkingInfoRequest::OnRequestComplete(http::IHttpRequest& request) {
    const auto model = request.Response()->GetAs<LinkingInfoResponseModel>();
    StopRequest();
    // A missing or invalid model still ends in success, with `None`. Only a valid model can leave
    // `type` empty, so `model` is there when the message below reads it.
    const auto type = model && model->IsValid() ? ReadLinkType(model->link_type) : AuthType::None;
    if (type) {
        link_type = *type;
        return TaskSuccess();
    }
    const std::string problem =
        "[LinkingInfoRequest][OnRequestComplete] LinkType contains unknown type(" + model->link_type + "). Need fix.";
    engine::LogError("server.LinkingInfoRequest", problem);
    TaskFail(problem);
}

} // namespace server
