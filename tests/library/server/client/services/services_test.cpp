#include <gmock/gmock.h>

#include "library/core/device_info/device_info.h"
#include "library/core/io/hash_utils.h"
#include "library/server/client/module/rlv_manager.h"
#include "library/server/client/services/crash_reports.h"
#include "library/server/client/services/locale.h"
#include "library/server/client/services/migration.h"
#include "library/server/client/services/outside_rewards.h"
#include "library/server/client/services/removal.h"
#include "tests/library/server/client/test_client.h"

namespace server {
namespace {

using engine::Dictionary;
using engine::List;

TEST(ClientLocale, TheLastLocaleIsSentUntilItArrivesAndIsKept) {
    TestClient device;
    device.SignIn();
    LocaleServiceImpl& locale = device->LocaleService();
    int failures = 0;
    const auto listening = locale.FailAttempt.Subscribe([&](const http::HttpResponse&) { ++failures; });
    device.backend.SetTrouble({.fault = Fault::Absent, .only = "in.set_locale", .times = 2});

    const auto first = locale.SetLocale({"de"}), second = locale.SetLocale({"fr"});
    EXPECT_TRUE(first->IsStopped());
    EXPECT_EQ(locale.SetLocale({"fr"}), second);
    EXPECT_FALSE(locale.IsSyncStatuses());
    device.Await(second);
    EXPECT_EQ(failures, 2);
    EXPECT_EQ(device.Sent("in.set_locale"), R"({"locale":"fr","type":"in.set_locale"})");

    device.Start();
    EXPECT_EQ(device->LocaleService().RemoteStatus().Id, "fr");
    EXPECT_TRUE(device->LocaleService().IsSyncStatuses());
}

TEST(ClientMigration, AsksUntilTheAnswerIsDefinite) {
    TestClient device;
    EXPECT_EQ(device->GetMigrationService(""), nullptr);
    MigrationService& service = *device->GetMigrationService("old");
    int failures = 0;
    const auto listening = service.MigrationFailEvent.Subscribe([&](const std::string&) { ++failures; });

    for (const MigrationResult result : {MigrationResult::Ok, MigrationResult::NoDiff, MigrationResult::NoExist}) {
        device.ChangeAnswers("in.start_migration", {{"rc", 5}});
        device.backend.SetTrouble({.fault = Fault::Absent, .only = "in.start_migration", .times = 1});
        const auto migration = service.Migration(false);
        EXPECT_EQ(device->GetMigrationService("old")->Migration(true), migration);
        failures = 0;
        device.RunUntil([&] { return failures == 2; });
        device.ChangeAnswers("in.start_migration", {{"rc", int(result)}});
        EXPECT_EQ(device.Await(migration), result);
        EXPECT_TRUE(migration->IsSuccess() && service.IsMigration());
        EXPECT_EQ(failures, 2);
    }
    EXPECT_EQ(device.Sent("in.start_migration"), R"({"uid":"old","force":false,"type":"in.start_migration"})");

    device.backend.SetTrouble({.fault = Fault::LoginPage, .only = "in.start_migration"});
    const auto failed = service.Migration(false);
    device.Await(failed);
    EXPECT_TRUE(failed->IsFailed() && !service.IsMigration());
}

Config WithSecret() {
    Config config;
    config.remove_profile_secret = "0123456789abcdef0123456789abcdef";
    return config;
}

TEST(ClientRemoval, CarriesItsKeyAndForgetsThePlayer) {
    using namespace core::io;
    TestClient device({}, WithSecret());
    device.SignIn();
    const std::string key = HexDigest(
        Digest::Sha512, device->UserInfo().GetGlobalUserId() + device.config.remove_profile_secret, Letters::Lower);
    const std::string token = device->UserInfo().GetUserDataToken();
    device.ChangeAnswers("in.remove_profile", {{"time_of_death", 86400}});
    const auto removal = device->RemoveUser().RemoveUser(-5);
    device->RemoveUser().RemoveUser(7);
    EXPECT_EQ(device.Await(removal).ToString(), "Result=Success Message= TimeOfDelete=1970-01-02 00:00:00");
    EXPECT_EQ(device.Sent("in.remove_profile"),
              R"({"key":")" + key + R"(","death_delay":0,"type":"in.remove_profile"})");
    EXPECT_FALSE(device->AuthorizeService().Info().IsAuthorized());
    EXPECT_EQ(device->UserInfo().GetGlobalUserId(), "");
    EXPECT_EQ(device->UserInfo().GetUserDataToken(), token);

    EXPECT_EQ(device->RemoveUser().RemoveUser(1)->GetData().message,
              "UserId was null. Need authorize before remove profile");
    device.ResponseTo(device.RequestWithSession().RunRequest());
    device.ChangeAnswers("in.remove_profile", {{"rc", 222}});
    EXPECT_EQ(device.Await(device->RemoveUser().RemoveUser(1)).result, TypeRemoveProfileResult::Duplicate);
}

TEST(ClientRemoval, IsNotSentWithoutTheSharedSecret) {
    TestClient device;
    device.SignIn();
    EXPECT_EQ(device.Await(device->RemoveUser().RemoveUser(1)).result, TypeRemoveProfileResult::Fail);
    EXPECT_EQ(device.backend.Count("in.remove_profile"), 0);
}

TEST(ClientRemoval, IsCalledOffAutomaticallyOnce) {
    TestClient device([](RlvClientBuilder& builder) { builder.AutoCancelRemoveUser(true); }, WithSecret());
    const auto cancels_after_start = [&] {
        device.Start();
        device.Run(2);
        return device.backend.Count("in.abort_profile_removal");
    };
    EXPECT_EQ(cancels_after_start(), 1);
    EXPECT_EQ(cancels_after_start(), 1);
    device.Await(device->RemoveUser().RemoveUser(24));
    EXPECT_EQ(cancels_after_start(), 2);
}

TEST(ClientCrashReports, AreSentOneAtATimeWithoutDuplicates) {
    TestClient device;
    std::string arrived;
    const auto listening =
        device.backend.Answering.Subscribe([&](const Call& call, Dictionary&) { arrived += call.Text("message"); });
    device.backend.SetTrouble({.fault = Fault::Absent, .only = "in.submit_crash_reports", .times = 2});
    ReportsManager& reports = static_cast<RlvManager&>(device.Client()).CreateReportsManager();
    for (const auto& [message, trace] : {std::pair("a", ""), {"a", ""}, {"a", "x"}, {"b", "y"}, {"c", "y"}, {"d", ""}})
        reports.SendCrashReport(message, trace, "");
    device.Run(20);
    EXPECT_EQ(std::exchange(arrived, ""), "aabd");
    const std::string device_id = core::device_info::PublicDeviceId("phone");
    EXPECT_EQ(device.Sent("in.submit_crash_reports"),
              R"({"type":"in.submit_crash_reports","platform":"googleplay","is_automatic":true,"version":"3.2.30",)"
              R"("log_data":"RW1wdHk=","stacktrace":"","additional_data":{"device_id":")" +
                  device_id +
                  R"("},"log_name":"log",)"
                  R"("auto_compression":true,"message":"d"})");

    for (char letter = 'a'; letter <= 'l'; ++letter) reports.SendCrashReport({letter}, "", "log");
    device.Run(2);
    EXPECT_EQ(arrived, "acdefghijkl");
}

TEST(ClientOutsideRewards, AnIncompleteAnswerIsAFailure) {
    TestClient device;
    MiscServices& services = device->MiscServices();
    const Dictionary certificate{{"app_id", "grove"}, {"impact_qty", 3}, {"trees", "oaks"}};
    const std::pair<engine::Value, std::string> cases[]{{List(), ""},
                                                        {List{certificate}, ""},
                                                        {List{certificate, Dictionary()}, "app_id is null or empty"},
                                                        {nullptr, "Cannot convert json format"},
                                                        {"many", "Cannot convert json format"}};
    for (const auto& [certificates, reason] : cases) {
        device.ChangeAnswers("in.dotseco_certs", {{"certificates", certificates}});
        const auto asked = services.dots_eco.GetCertificates();
        const DotsEco answer = device.Await(asked);
        EXPECT_EQ(core::runtime::ToText(asked->GetReason()), reason);
        EXPECT_EQ(answer.models.size(), reason.empty() ? certificates.As<List>().size() : 0);
        for (const Dictionary& all : answer.all_parameters) EXPECT_TRUE(all.Has("trees"));
    }

    device.ChangeAnswers("in.get_tyr_ads_hooks", {{"hooks", List{Dictionary{{"payout", "5"}}}}});
    EXPECT_EQ(device.Await(services.tyr_ads.GetHooks(17)).hooks.at(0).payout, "5");
    device.ChangeAnswers("in.get_tyr_ads_hooks", {{"hooks", nullptr}});
    const auto failed = services.tyr_ads.GetHooks(18);
    device.Await(failed);
    EXPECT_EQ(failed->GetReason(), engine::Value("Key(hooks) is null"));
    EXPECT_EQ(services.tyr_ads.GetLastResult()->timestamp, 17u);
}

} // namespace
} // namespace server
