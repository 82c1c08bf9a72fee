#include <thread>

#include "library/analytics_clients/firebase/module.h"
#include "library/device_services/push_tokens/module.h"
#include "library/device_services/push_tokens/providers.h"
#include "stand_ins/telemetry/crashlytics.h"
#include "stand_ins/telemetry/firebase.h"
#include "tests/library/core/modules/module_test.h"

namespace device_services::push_tokens {
namespace {

using namespace core::modules;

class PushToken : public ModuleTest {
protected:
    void PublishFirebase() {
        firebase::Config config;
        config.need_restart = false;
        const auto controller = Begin<firebase::FirebaseWrapperController>(
            [&](auto& builder) { builder.SetConfig(config).SetSdk(sdk, crashlytics); });
        shared.SetParameter(controller->GetModuleType(), controller->GetModuleObject());
    }
    IPushTokens& Build() {
        return *Begin<PushTokensController>([&](auto& builder) {
                    builder.SetConfig(config).SetMessaging(sdk);
                })->GetModule();
    }
    std::string Published() const { return shared.GetParameter(keys::push_token, "nothing"); }

    stand_ins::telemetry::Firebase sdk;
    stand_ins::telemetry::Crashlytics crashlytics;
    Config config;
};

TEST_F(PushToken, ComesHoweverLateFirebaseDoesAndIsNeverLogged) {
    IPushTokens& module = Build();
    device.Run(5);
    EXPECT_EQ(Published(), "nothing");
    PublishFirebase();
    device.Run(1);
    EXPECT_EQ(Published(), sdk.Token());
    EXPECT_FALSE(sdk.registers_token_on_init);

    EXPECT_EQ(module.GetPushTokenAsync().Result(), sdk.Token());
    EXPECT_EQ(Logged("Your push token is"), 2);
    EXPECT_EQ(Logged(sdk.Token()), 0);
}

TEST_F(PushToken, AsksForPermissionUntilThatIsAnswered) {
    sdk.behaviour.permission_error = sdk.behaviour.token_error = "busy";
    PublishFirebase();
    Build();
    device.Run(1);
    sdk.behaviour.permission_error.clear();
    device.Run(5);
    sdk.behaviour.token_error.clear();
    device.Run(5);
    EXPECT_EQ(Published(), sdk.Token());
    EXPECT_EQ(sdk.permission_requests, 2);
}

TEST_F(PushToken, IsEmptyWhenFirebaseHasFailedToStart) {
    sdk.behaviour.status = firebase::DependencyStatus::UnavailableOther;
    PublishFirebase();
    IPushTokens& module = Build();
    device.Run(10);
    EXPECT_EQ(module.GetPushTokenAsync().Result(), "");
    EXPECT_EQ(Logged("Warning: Firebase was not init successfully"), 2);
    EXPECT_EQ(Published(), "nothing");
}

TEST_F(PushToken, TheFakeAnswersAtOnceWhenItIsAsked) {
    config.fake_fcm = true;
    config.auto_collect = false;
    IPushTokens& module = Build();
    EXPECT_EQ(Published(), "nothing");
    module.GetPushTokenAsync().Detach();
    EXPECT_EQ(Published(), "#FAKE_FCM_TOKEN");

    shared.RemoveParameter(keys::push_token);
    config.auto_collect = true;
    Build();
    EXPECT_EQ(Published(), "#FAKE_FCM_TOKEN");
}

TEST_F(PushToken, AFailureIsTriedAgainAfterGrowingPauses) {
    config.fake_fcm = true;
    config.fake_fcm_token_success = false;
    Build();
    device.Run(0.5f);
    int tries = 0;
    for (const int pause : {1, 3, 5, 10, 30}) {
        EXPECT_EQ(Logged("ArgumentError exception"), ++tries);
        device.Run(float(pause));
    }
    EXPECT_EQ(Published(), "nothing");
}

TEST_F(PushToken, TheProviderForAnotherStoreMayAnswerFromAnyThread) {
    struct Plugin final : engine::outside::IAmazonMessaging {
        void SetCallbacks(Callbacks given) override { callbacks = std::move(given); }
        void GetPushToken() override { ++requests; }
        Callbacks callbacks;
        int requests = 0;
    };
    auto owned = std::make_unique<Plugin>();
    Plugin& plugin = *owned;
    AmazonMessagingPushTokenProvider provider(std::move(owned), false, log);
    plugin.callbacks.on_push_token_obtained("unasked");
    const auto first = provider.GetPushTokenAsync(), second = provider.GetPushTokenAsync();
    std::jthread([&] { plugin.callbacks.on_push_token_obtained("token"); }).join();
    device.Step();
    EXPECT_EQ(first.Result() + second.Result(), "tokentoken");
    EXPECT_EQ(plugin.requests, 1);

    const auto third = provider.GetPushTokenAsync();
    plugin.callbacks.on_log("plug-in", 2, "slow");
    plugin.callbacks.on_error("refused");
    device.Step();
    EXPECT_THAT([&] { third.Result(); }, testing::ThrowsMessage<engine::Error>("refused"));
    EXPECT_EQ(Logged("Warning: slow"), 1);
}

} // namespace
} // namespace device_services::push_tokens
