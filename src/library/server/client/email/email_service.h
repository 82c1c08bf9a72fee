// What there is to an e-mail account besides signing in with it.
//
// Every flow has started when it is returned. It fails when no answer comes; a refusal is a success whose data tells
// the reason. The same call twice at a time is one request.
#pragma once

#include <map>

#include "library/core/tasks/task_source.h"
#include "library/server/client/email/email_data.h"
#include "library/server/http/sending/request.h"
#include "library/server/requests/protocols.h"

namespace server {

class DeviceProvider;
class IRlvManager;

class EmailAuthorizeService {
public:
    template <class Data>
    using Flow = std::shared_ptr<core::tasks::IDataSourceReadonly<Data>>;

    EmailAuthorizeService(IRlvManager& client, DeviceProvider& device) : client_(client), device_(device) {}

    Flow<RegistrationEmailData> EmailRegistration(std::string_view email, std::string_view password);
    Flow<RegistrationEmailData> EmailRegistration(std::string_view email);
    Flow<ResendEmailData> ResendEmail(std::string_view email);
    Flow<ResetPasswordData> ResetPassword(std::string_view email);

    // `ChangePassword` and `ConfirmResetPassword` fail at once for a password that the restrictions forbid, once those
    // are known.
    Flow<ChangePasswordData> ChangePassword(std::string_view old_password, std::string_view new_password);
    Flow<ConfirmResetPasswordData> ConfirmResetPassword(std::string_view email, std::string_view password,
                                                        std::string_view code);

    Flow<GetPasswordRestrictionsData> GetPasswordRestrictions();
    // The restrictions that were received last in this run.
    const std::optional<std::vector<Restriction>>& GetRestrictionsPassword() const { return restrictions_; }

private:
    struct Question {
        requests::RlvTypeRequest name;
        engine::Dictionary parameters;
        requests::SignIn sign_in = requests::SignIn::NotRequired;
    };
    template <class Data>
    Flow<Data> CreateTask(const Question& question);
    template <class Data>
    Flow<Data> CreateTaskIfAllowed(std::string_view password, const Question& question);
    std::shared_ptr<http::IHttpRequest> RequestFor(const Question& question, std::vector<int> refusals);
    void TakeRestrictions(const http::HttpResponse& response);

    IRlvManager& client_;
    DeviceProvider& device_;
    // Requests that are being sent, by their parameters and their name.
    std::map<std::string, std::shared_ptr<http::IHttpRequest>> under_way_;
    std::optional<std::vector<Restriction>> restrictions_;
};

} // namespace server
