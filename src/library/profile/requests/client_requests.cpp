#include "library/profile/requests/client_requests.h"

#include "library/server/client/manager.h"
#include "library/server/client/questions/models.h"
#include "library/server/client/services/migration.h"
#include "library/server/http/connectivity/observers.h"
#include "library/server/http/messages/secrets.h"
#include "library/server/requests/request_info.h"

namespace profile {
namespace {

using server::http::HttpResponse;
using server::http::IHttpRequest;
using server::http::Masked;
using server::http::unlimited;
using namespace server::requests;

RlvRequestBuilder Patiently(server::IRlvManager& client, RlvProtocol protocol) {
    RlvRequestBuilder request = client.RequestManager().CreateRequestBuilder(std::move(protocol));
    request.WaitRestoreNetworkConnect().WaitRestoreServerConnect().RepeatWhileWebError(unlimited);
    return request;
}

// Puts the id of the present session before the request. One that waits for its sign-in by itself could leave under the
// session of another player.
class ModelOfThisSession final : public server::http::IHttpRequestModel {
public:
    ModelOfThisSession(std::shared_ptr<IHttpRequestModel> model, std::string sid)
        : model_(std::move(model)), sid_(std::move(sid)) {}

    std::string Type() const override { return model_->Type(); }
    void ApplyTo(server::http::RequestHttpDataBuilder& builder) override {
        builder.AddRequestHeader("sid", sid_);
        model_->ApplyTo(builder);
    }
    bool IsChanged() override { return model_->IsChanged(); }

private:
    const std::shared_ptr<IHttpRequestModel> model_;
    const std::string sid_;
};

ServerAnswer::Kind KindOf(const HttpResponse& response) {
    if (response.IsCanceled() || response.IsWebError()) return ServerAnswer::Kind::Cancelled;
    if (IsRcAuthError(response)) return ServerAnswer::Kind::SignInLost;
    return response.IsError() ? ServerAnswer::Kind::Failed : ServerAnswer::Kind::Answered;
}

engine::Task<ServerAnswer> AnswerTo(std::shared_ptr<IHttpRequest> request) {
    const HttpResponse response = co_await request->SendAsTask();
    const auto describe = [request, response] {
        using core::logging::LogStringFactory;
        return Masked(request->RequestAsString()) + '\n' +
               LogStringFactory::CreateString(core::logging::TypeLog::Exception, response.Info) + '\n' +
               Masked(response.AsString());
    };
    co_return ServerAnswer{KindOf(response), response.AsDictionary().value_or(Dictionary()), describe};
}

engine::Task<std::optional<Dictionary>> GetProfile(server::IRlvManager& client, RlvTypeRequest type,
                                                   std::string parameter, std::function<Value()> account) {
    const RlvProtocol protocol = client.CreateBuilderProtocolWithDictionaryResponse()
                                     .SetTypeRequest(type)
                                     .AddParameter(std::move(parameter), std::move(account))
                                     .Build();
    co_return (co_await Patiently(client, protocol).Build()->SendAsTask()).AsDictionary();
}

} // namespace

ClientProfileServer::ClientProfileServer(std::shared_ptr<server::IRlvManager> client)
    : client_(std::move(client)),
      sign_ins_(client_->AuthorizeService().OnAuthorizeComplete.Subscribe([this](const server::AuthInfo& info) {
          if (info.IsAuthorized()) SignedIn.RaiseSafely();
      })),
      reconnections_(
          client_->NetworkObserver().Server().RestoreConnection.Subscribe([this] { Reconnected.RaiseSafely(); })) {}

std::string ClientProfileServer::GetUserDataToken() { return client_->UserInfo().GetUserDataToken(); }
std::string ClientProfileServer::GetGlobalUserId() { return client_->UserInfo().GetGlobalUserId(); }
bool ClientProfileServer::HasAccount() {
    return client_->AuthorizeService().Info().LinkInfo().value_or(server::NetworksData()).IsAny();
}

IProfileServer::Exchange ClientProfileServer::SendOperations(const Operations& operations) {
    const bool is_patient = HasOnlyReads(operations);
    RlvProtocol protocol = client_->CreateBuilderProtocolWithDictionaryResponse()
                               .SetTypeRequest(RlvTypeRequest::profile_game_data)
                               .SetAuthorizeRequire(is_patient)
                               .AddParameter("operations", ToList(operations))
                               .AddParameter("profile_game_data_hash", GetUserDataToken())
                               .AddParameter("signature", Value())
                               .Build();
    if (!is_patient)
        protocol.RequestModel =
            std::make_shared<ModelOfThisSession>(protocol.RequestModel, client_->AuthorizeService().Info().Sid());
    const auto request = is_patient ? Patiently(*client_, protocol).Build()
                                    : client_->RequestManager().CreateRequestBuilder(protocol).Build();
    return {AnswerTo(request), [request] { request->StopSend(); }};
}

engine::Task<std::optional<UserInfo>> ClientProfileServer::GetUserInfo() {
    using Model = server::GetUserInfoResponseModel;
    const RlvProtocol protocol = RlvProtocols::CreateProtocolWithModelResponse<Model>(
        std::make_shared<EmptyEventRequestModel>(engine::ToText(RlvTypeRequest::get_user_info)), SignIn::Required);
    const HttpResponse response =
        co_await Patiently(*client_, protocol).RepeatWhileAnyError(unlimited).Build()->SendAsTask();
    const std::optional<Model> user = response.GetAs<Model>();
    if (!user || !user->IsValid()) co_return std::nullopt;
    co_return UserInfo{user->user_uid, user->profile_server_changed, user->profile_game_data_hash};
}

bool ClientProfileServer::IsMigrated(const std::string& old_uid) {
    return client_->GetMigrationService(old_uid)->IsMigration();
}

engine::Task<std::string> ClientProfileServer::Migrate(std::string old_uid) {
    server::MigrationService& service = *client_->GetMigrationService(old_uid);
    const auto migration = service.Migration(false);
    co_await engine::Until([migration] { return !migration->IsProcess(); });
    co_return engine::ToText(service.GetMigrationResult());
}

engine::Task<std::optional<Dictionary>> ConcreteProfileRequest::GetFacebookProfile() {
    return GetProfile(client_, RlvTypeRequest::get_facebook_profile, "token",
                      [&client = client_] { return client.Parameters().GetFacebookToken(); });
}

engine::Task<std::optional<Dictionary>> ConcreteProfileRequest::GetAppleProfile() {
    return GetProfile(client_, RlvTypeRequest::get_apple_profile, "apple_uid",
                      [&client = client_] { return client.Parameters().GetAppleId(); });
}

} // namespace profile
