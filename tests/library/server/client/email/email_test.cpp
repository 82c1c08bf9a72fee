#include "library/server/client/email/email_service.h"
#include "library/server/client/email/password_check.h"
#include "tests/library/server/client/test_client.h"

namespace server {
namespace {

using engine::Dictionary;

TEST(ClientEmail, AnAccountIsMadeUsedAndGetsNewPasswords) {
    TestClient device;
    device.SignIn();
    EmailAuthorizeService& email = device->AuthorizeService().EmailServices();
    const auto first = email.EmailRegistration("Anna@Grove", "one"),
               same = email.EmailRegistration("anna@grove", "one");
    EXPECT_EQ(device.Await(first).Status(), RegistrationEmailStatus::Ok);
    EXPECT_EQ(same->GetData().Status(), RegistrationEmailStatus::Ok);
    EXPECT_EQ(device.backend.Count("in.email_registration"), 1);
    EXPECT_EQ(device.Await(email.EmailRegistration("anna@grove", "one")).Status(),
              RegistrationEmailStatus::UserRegistered);
    EXPECT_EQ(device.Await(email.ResendEmail("bert@grove")).Status(), ResendEmailStatus::UserNotFound);

    EXPECT_EQ(device.Await(email.ResetPassword("anna@grove")).Status(), ResetPasswordStatus::Ok);
    const std::string code = stand_ins::backend::TextIn(device.backend.GetState().Find("logins", "anna@grove"), "code");
    EXPECT_EQ(device.Await(email.ConfirmResetPassword("anna@grove", "two", "guess")).Status(),
              ConfirmResetPasswordStatus::CodeWrong);
    EXPECT_EQ(device.Await(email.ConfirmResetPassword("anna@grove", "two", code)).Status(),
              ConfirmResetPasswordStatus::Ok);

    device->Parameters().SetEmailLogin("anna@grove");
    device->Parameters().SetEmailPassword("two");
    EXPECT_TRUE(device.Await(device->AuthorizeService().EmailAuthorize()).is_authorized);
    EXPECT_EQ(device->UserInfo().GetEmail(), "anna@grove");
    EXPECT_EQ(device.Await(email.ChangePassword("one", "three")).Status(), ChangePasswordStatus::PasswordWrong);
    EXPECT_EQ(device.Await(email.ChangePassword("two", "three")).Status(), ChangePasswordStatus::Ok);
}

TEST(ClientEmail, AFlowWithoutAnAnswerNeverReadsAsDone) {
    const struct {
        Fault fault;
        int rc;
        ResetPasswordStatus status;
        bool succeeds;
        int attempts;
    } cases[]{
        {Fault::None, 429, ResetPasswordStatus::TooManyRequest, true, 1},
        {Fault::None, 7, ResetPasswordStatus::Unknown, true, 1},
        {Fault::Absent, 0, ResetPasswordStatus::Fail, false, 4},
        {Fault::InternalError, 0, ResetPasswordStatus::Fail, true, 4},
        {Fault::LoginPage, 0, ResetPasswordStatus::Fail, false, 1},
    };
    for (const auto& [fault, rc, status, succeeds, attempts] : cases) {
        TestClient device;
        device.backend.SetTrouble({.fault = fault, .only = "in.reset_password"});
        device.ChangeAnswers("in.reset_password", {{"rc", rc}, {"countdown", 60}});
        const auto flow = device->AuthorizeService().EmailServices().ResetPassword("anna@grove");
        EXPECT_EQ(device.Await(flow).Status(), status) << engine::ToText(fault);
        EXPECT_EQ(flow->GetData().countdown, fault == Fault::None ? 60 : 0);
        EXPECT_EQ(flow->IsSuccess(), succeeds);
        EXPECT_EQ(device.backend.Count("in.reset_password"), attempts);
    }
}

TEST(ClientEmail, AForbiddenPasswordIsNotSent) {
    TestClient device;
    EmailAuthorizeService& email = device->AuthorizeService().EmailServices();
    device.ChangeAnswers(
        "in.get_password_restrictions",
        {{"restrictions", engine::List{Dictionary{{"pattern", "^.{0,5}$"}, {"description", "short"}}}}});
    email.GetPasswordRestrictions();
    device.Run(1);
    device.ChangeAnswers("in.get_password_restrictions", {{"restrictions", nullptr}});
    device.Await(email.GetPasswordRestrictions());

    const auto refused = email.ChangePassword("long enough", "äöüäö");
    EXPECT_TRUE(refused->IsFailed());
    EXPECT_EQ(refused->GetData().Status(), ChangePasswordStatus::Fail);
    EXPECT_EQ(refused->GetData().validate_password_fail.description, "short");
    device.Await(email.ChangePassword("short", "long enough"));
    EXPECT_EQ(device.backend.Count("in.change_password"), 1);
}

TEST(ClientEmail, NoPatternOfTheServerBreaksTheCheck) {
    engine::LogCapture console;
    const std::vector<Restriction> restrictions{
        {"([", "broken"}, {"^(a*)*(a*)*b$", "endless"}, {"^(?!.*\\d)", "no digit"}};
    EXPECT_EQ(FindFailedRestriction(std::string(100, 'a'), restrictions), &restrictions[2]);
    EXPECT_EQ(FindFailedRestriction("a1", restrictions), nullptr);
    EXPECT_EQ(console.Count(engine::LogChannel::Warning, "is skipped"), 2);
}

} // namespace
} // namespace server
