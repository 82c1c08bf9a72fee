#include "library/server/client/email/email_service.h"

#include "engine/base/text.h"
#include "library/core/tasks/data_source.h"
#include "library/server/client/email/password_check.h"
#include "library/server/client/manager.h"

namespace server {
namespace {

using engine::Lowered;
using enum requests::RlvTypeRequest;

template <class Data>
class DataSourceResponseWrapper final : public core::tasks::TemplateDataSource<Data> {
public:
    explicit DataSourceResponseWrapper(std::shared_ptr<http::IHttpRequest> request) : request_(std::move(request)) {}
    Data GetData() const override { return data_; }

private:
    void OnLoadData() override {
        completed_ = request_->OnComplete.Subscribe([this](http::IHttpRequest& request) { Take(*request.Response()); });
        request_->Send();
    }
    void OnStopLoadData() override {
        completed_ = {};
        request_->StopSend();
    }
    void Take(const http::HttpResponse& response) {
        if (response.IsCanceled()) return this->Stop();
        if (response.IsError() && !response.IsServerError()) return this->TaskFail();
        // The error page of a web server is no record.
        if (http::ReadAnswer(response.AsString())) data_ = response.Data.Body.GetAs<Data>().value_or(Data());
        this->TaskSuccess();
    }

    const std::shared_ptr<http::IHttpRequest> request_;
    engine::Subscription completed_;
    Data data_;
};

} // namespace

template <class Data>
auto EmailAuthorizeService::CreateTask(const Question& question) -> Flow<Data> {
    const auto refusals = requests::ResponseCodeHelper::GetMoreThan<decltype(Data().Status())>(0);
    const auto flow = std::make_shared<DataSourceResponseWrapper<Data>>(RequestFor(question, refusals));
    flow->Start();
    return flow;
}

template <class Data>
auto EmailAuthorizeService::CreateTaskIfAllowed(std::string_view password, const Question& question) -> Flow<Data> {
    const Restriction* const failed = restrictions_ ? FindFailedRestriction(password, *restrictions_) : nullptr;
    if (!failed) return CreateTask<Data>(question);
    Data refusal;
    refusal.validate_password_fail = *failed;
    return std::make_shared<core::tasks::DataSourceMock<Data>>(false, std::move(refusal));
}

std::shared_ptr<http::IHttpRequest> EmailAuthorizeService::RequestFor(const Question& question,
                                                                      std::vector<int> refusals) {
    const auto event = std::make_shared<requests::EventRequestModel>(engine::ToText(question.name));
    std::string key;
    for (const auto& [name, value] : question.parameters) {
        event->AddParameter(name, value);
        key += core::runtime::ToText(value) + "::";
    }
    key += event->Type();
    if (const auto same = under_way_.find(key); same != under_way_.end()) return same->second;

    auto builder = client_.RequestManager().CreateRequestBuilder(
        requests::RlvProtocols::CreateProtocolWithModelResponse<requests::BaseRlvResponse>(event, question.sign_in));
    builder.Parameters.ExcludeResponseCodes = std::move(refusals);
    builder.RepeatWhileAnyError(3).OnRequestComplete(
        [this, key, name = question.name](const http::HttpResponse& response) {
            under_way_.erase(key);
            if (name == get_password_restrictions) TakeRestrictions(response);
        });
    return under_way_[key] = builder.Build();
}

void EmailAuthorizeService::TakeRestrictions(const http::HttpResponse& response) {
    const std::string key[]{"restrictions"};
    if (auto received = response.GetAs<std::vector<Restriction>>(key)) restrictions_ = std::move(received);
}

auto EmailAuthorizeService::EmailRegistration(std::string_view email, std::string_view password)
    -> Flow<RegistrationEmailData> {
    return CreateTask<RegistrationEmailData>(
        {email_registration,
         {{"email", Lowered(email)}, {"password", password}, {"device", ToParameter(device_.GetDevice())}}});
}

auto EmailAuthorizeService::EmailRegistration(std::string_view email) -> Flow<RegistrationEmailData> {
    return CreateTask<RegistrationEmailData>(
        {email_registration, {{"email", Lowered(email)}, {"device", ToParameter(device_.GetDevice())}}});
}

auto EmailAuthorizeService::ResendEmail(std::string_view email) -> Flow<ResendEmailData> {
    return CreateTask<ResendEmailData>(
        {resend_confirmation_link, {{"email", Lowered(email)}, {"device", ToParameter(device_.GetDevice())}}});
}

auto EmailAuthorizeService::ResetPassword(std::string_view email) -> Flow<ResetPasswordData> {
    return CreateTask<ResetPasswordData>({reset_password, {{"email", Lowered(email)}}});
}

auto EmailAuthorizeService::ChangePassword(std::string_view old_password, std::string_view new_password)
    -> Flow<ChangePasswordData> {
    return CreateTaskIfAllowed<ChangePasswordData>(new_password,
                                                   {change_password,
                                                    {{"old_password", old_password}, {"new_password", new_password}},
                                                    requests::SignIn::Required});
}

auto EmailAuthorizeService::ConfirmResetPassword(std::string_view email, std::string_view password,
                                                 std::string_view code) -> Flow<ConfirmResetPasswordData> {
    return CreateTaskIfAllowed<ConfirmResetPasswordData>(
        password, {confirm_password_reset, {{"email", Lowered(email)}, {"password", password}, {"code", code}}});
}

auto EmailAuthorizeService::GetPasswordRestrictions() -> Flow<GetPasswordRestrictionsData> {
    return CreateTask<GetPasswordRestrictionsData>({get_password_restrictions});
}

} // namespace server
