#include "stand_ins/telemetry/firebase.h"

#include "library/analytics_clients/firebase/module.h"
#include "stand_ins/telemetry/crashlytics.h"
#include "tests/library/core/modules/module_test.h"

namespace firebase {
namespace {

using testing::ElementsAre;
using testing::FieldsAre;

class FirebaseStart : public core::modules::ModuleTest {
protected:
    IFirebaseWrapper& Build() {
        IFirebaseWrapper& module = *Begin<FirebaseWrapperController>([&](auto& builder) {
                                        builder.SetConfig(config).SetSdk(sdk, crashlytics);
                                    })->GetModule();
        // Subscribed after Begin has returned, so just the outcomes that come later, while the
        // device runs, are recorded.
        listeners += module.InitFailed.Subscribe([this](const FailureInfo& failure) { failures.push_back(failure); });
        listeners += module.InitSucceed.Subscribe([this] { ++successes; });
        return module;
    }

    stand_ins::telemetry::Firebase sdk;
    stand_ins::telemetry::Crashlytics crashlytics;
    Config config;
    std::vector<FailureInfo> failures;
    int successes = 0;
    // Declared last and so destroyed first, before the list and the counter that its callbacks
    // write to.
    engine::Subscriptions listeners;
};

TEST_F(FirebaseStart, SucceedsOnceHoweverOftenItIsAsked) {
    sdk.behaviour.seconds_of_check = 100;
    IFirebaseWrapper& module = Build();
    device.Run(99);
    // One second short of the 100 the check takes; this Init joins the running start, as the
    // single check counted at the end shows.
    EXPECT_TRUE(module.Init().IsProcess());
    EXPECT_EQ(module.App(), nullptr);
    EXPECT_FALSE(crashlytics.is_collecting);

    device.Run(2);
    EXPECT_TRUE(module.Init().IsSuccess());
    device.Run(2);
    EXPECT_EQ(module.App(), &sdk.DefaultInstance());
    EXPECT_TRUE(crashlytics.is_collecting);
    EXPECT_EQ(successes, 1);
    EXPECT_EQ(sdk.checks, 1);
}

TEST_F(FirebaseStart, GoesOnWithTheSameCheckAfterATimeOut) {
    config.timeout = 3;
    sdk.behaviour.seconds_of_check = 7;
    Build();
    // Time-outs fall at about 3 and 6 seconds and the check ends at about 7. The run stops at 2.9,
    // 3.3 and 8.3 seconds, so it sees no failure, then one, then two and the success.
    device.Run(2.9f);
    EXPECT_TRUE(failures.empty());
    device.Run(0.4f);
    EXPECT_THAT(failures, ElementsAre(FieldsAre(InitErrorType::Timeout, std::nullopt, "Timeout(3)", 1, true)));
    device.Run(5);
    EXPECT_EQ(failures.size(), 2u);
    EXPECT_EQ(successes, 1);
    EXPECT_EQ(sdk.checks, 1);
}

TEST_F(FirebaseStart, ReportsTheCauseAndGivesUpAfterTheLastRestart) {
    // Two restarts mean three attempts, and the last one reports that no restart follows.
    config.restart_attempts = 2;
    config.auto_start = false;
    sdk.behaviour.status = DependencyStatus(3);
    IFirebaseWrapper& module = Build();
    device.Run(1);
    EXPECT_EQ(sdk.checks, 0);

    const auto& start = module.Init();
    device.Run(5);
    const auto attempt = [&](int number, bool is_restarted) {
        return FieldsAre(InitErrorType::BadStatus, sdk.behaviour.status, "Bad status(3)", number, is_restarted);
    };
    EXPECT_THAT(failures, ElementsAre(attempt(1, true), attempt(2, true), attempt(3, false)));
    EXPECT_TRUE(start.IsFailed());
    EXPECT_EQ(start.GetReason(), "Bad status(3)");

    module.Init();
    device.Run(5);
    // Asking again after giving up brings one more check, 3 + 1 = 4, and not a new round of
    // restarts.
    EXPECT_EQ(sdk.checks, 4);
    EXPECT_TRUE(start.IsFailed());
}

TEST_F(FirebaseStart, ACheckThatThrowsIsAFailedAttempt) {
    engine::LogCapture console;
    sdk.behaviour.check_error = "no services";
    IFirebaseWrapper& module = Build();
    // Removes the error as soon as the first failure is reported, so the restart finds a working
    // check.
    listeners += module.InitFailed.Subscribe([&](const FailureInfo&) { sdk.behaviour.check_error.clear(); });
    device.Run(2);
    EXPECT_THAT(failures, ElementsAre(FieldsAre(InitErrorType::Exception, std::nullopt,
                                                testing::HasSubstr("no services"), 1, true)));
    EXPECT_EQ(successes, 1);
    // The exception is passed on through InitFailed and must not show up in the engine's log as
    // well.
    EXPECT_TRUE(console.Lines().empty());
}

TEST_F(FirebaseStart, AServiceThatThrowsAfterAGoodCheckIsAFailedAttempt) {
    struct Unready final : engine::outside::ICrashlytics {
        void Log(std::string) override {}
        void SetUserId(std::string) override {}
        void SetCollectionEnabled(bool) override { throw engine::Error("not loaded"); }
    } unready;
    config.need_restart = false;
    // Build would pass the fixture's crash service, so the controller is begun here with the one
    // that throws.
    IFirebaseWrapper& module = *Begin<FirebaseWrapperController>([&](auto& builder) {
                                    builder.SetConfig(config).SetSdk(sdk, unready);
                                })->GetModule();
    const auto& start = module.Init();
    device.Run(2);
    EXPECT_TRUE(start.IsFailed());
    // The check itself was good, yet the app is withheld because the start as a whole failed.
    EXPECT_EQ(module.App(), nullptr);
}

TEST_F(FirebaseStart, TheFakeNeverCallsTheRealServices) {
    config.fake_firebase = true;
    config.fake_firebase_init_time_secs = 4;
    // The bad status comes from the fake after its four seconds: still in process at 3.9, failed
    // by 4.9.
    config.fake_firebase_init_result_success = false;
    config.need_restart = false;
    const auto& start = Build().Init();
    device.Run(3.9f);
    EXPECT_TRUE(start.IsProcess());
    device.Run(1);
    EXPECT_EQ(start.GetReason(), "Bad status(UnavailableOther)");
    EXPECT_EQ(sdk.checks, 0);
}

} // namespace
} // namespace firebase
