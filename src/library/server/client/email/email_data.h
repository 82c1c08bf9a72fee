// What the backend answers about e-mail accounts. `Status` is `Fail` when there was no answer.
#pragma once

#include "library/server/requests/answers.h"

namespace server {

NAMED_ENUM(RegistrationEmailStatus, std::int32_t, Fail = -1, Ok = 0, Unknown = -3, InvalidEmailFormat = 8,
           UserRegistered = 9, PasswordNotSafe = 10, TooManyRequest = 429)
NAMED_ENUM(ResendEmailStatus, std::int32_t, Fail = -1, Ok = 0, Unknown = -3, UserRegistered = 9, UserNotFound = 404,
           TooManyRequest = 429)
NAMED_ENUM(GetPasswordRestrictionsDataStatus, std::int32_t, Fail = -1, Ok = 0, Unknown = -3)
NAMED_ENUM(ConfirmResetPasswordStatus, std::int32_t, Fail = -1, Ok = 0, Unknown = -3, PasswordNotSafe = 10,
           CodeWrong = 14, TooManyRequest = 429)
NAMED_ENUM(ChangePasswordStatus, std::int32_t, Fail = -1, Ok = 0, Unknown = -3, PasswordNotSafe = 10,
           PasswordWrong = 13, Unauthorized = 401, TooManyRequest = 429)
NAMED_ENUM(ResetPasswordStatus, std::int32_t, Fail = -1, Ok = 0, Unknown = -3, UserNotFound = 404, TooManyRequest = 429)

struct Restriction {
    // A regular expression that finds something in passwords which the backend does not take.
    std::string pattern;
    std::string description;

    static void Describe(auto& type) {
        type.Field("pattern", &Restriction::pattern);
        type.Field("description", &Restriction::description);
    }
};

template <class TStatus>
struct EmailAnswer {
    std::string message;
    std::int32_t rc = -1;

    TStatus Status() const { return requests::ResponseCodeHelper::GetResponseCode(rc, TStatus::Unknown); }
    static void Describe(auto& type) {
        type.Field("message", &EmailAnswer::message);
        type.Field("rc", &EmailAnswer::rc);
    }
};

// The answer to a request that may not be made too often.
template <class TStatus>
struct LimitedEmailAnswer : EmailAnswer<TStatus> {
    std::int32_t last_requested = 0;
    std::int64_t countdown = 0;

    static void Describe(auto& type) {
        type.Field("last_requested", &LimitedEmailAnswer::last_requested);
        type.Field("countdown", &LimitedEmailAnswer::countdown);
        type.template Base<EmailAnswer<TStatus>>();
    }
};

// The answer to a request that sets a password.
template <class Answer>
struct PasswordAnswer : Answer {
    // The restriction that the password has failed.
    Restriction validate_password_fail;

    static void Describe(auto& type) {
        type.Field("validatePasswordFail", &PasswordAnswer::validate_password_fail);
        type.template Base<Answer>();
    }
};

using RegistrationEmailData = LimitedEmailAnswer<RegistrationEmailStatus>;
using ResendEmailData = LimitedEmailAnswer<ResendEmailStatus>;
using ResetPasswordData = LimitedEmailAnswer<ResetPasswordStatus>;
using ConfirmResetPasswordData = PasswordAnswer<EmailAnswer<ConfirmResetPasswordStatus>>;
using ChangePasswordData = PasswordAnswer<LimitedEmailAnswer<ChangePasswordStatus>>;

struct GetPasswordRestrictionsData : EmailAnswer<GetPasswordRestrictionsDataStatus> {
    std::vector<Restriction> restrictions;

    static void Describe(auto& type) {
        type.Field("restrictions", &GetPasswordRestrictionsData::restrictions);
        type.template Base<EmailAnswer>();
    }
};

} // namespace server
