#include "stand_ins/telemetry/apps_flyer.h"

#include "engine/data/json.h"
#include "library/analytics_clients/apps_flyer/conversion.h"
#include "library/analytics_clients/apps_flyer/module.h"
#include "library/server/client/module/controller.h"
#include "stand_ins/backend/backend.h"
#include "tests/library/core/modules/module_test.h"

namespace apps_flyer {
namespace {

using namespace core::modules;
using stand_ins::backend::Backend;
using testing::ElementsAre;
using testing::HasSubstr;

class Attribution : public ModuleTest {
protected:
    // LogAdRevenue's test relies on this version: it is sent with each revenue and replaces the
    // "0" its caller passed as app_version.
    Attribution() { shared.SetParameter(keys::application_version, "3.2.30"); }
    // The opener outlives a single test, and the one set in the link test captures that test's
    // locals, so it has to be cleared here.
    ~Attribution() override { engine::device::SetAddressOpener({}); }

    std::shared_ptr<AppsflyerController> TryBuild(AppsflyerController::PostBuildCallback set_up = {}) {
        return Begin<AppsflyerController>([&](AppsFlyerBuilder& builder) {
            // The defaults go in before set_up runs, so a test's own settings win. SetConfig
            // discards the key and app id given here, which is why tests that call it set both
            // again or expect a complaint.
            builder.SetSdk(sdk).SetPreferences(device.Program().preferences).SetDevKey("hush-key").SetAppId("grove");
            if (set_up) set_up(builder);
        });
    }
    // Dereferences the module, so it suits only settings that can be built. Tests of refused
    // settings use TryBuild and look at the controller instead.
    IAppsFlyerDecorator& Build(AppsflyerController::PostBuildCallback set_up = {}) {
        return *TryBuild(std::move(set_up))->GetModule();
    }
    void KnowDevice() { shared.SetParameter(keys::rlv_device_uid, "device-7"); }

    stand_ins::telemetry::AppsFlyer sdk;
};

TEST_F(Attribution, HasItsIdAtOnceButStartsOnlyWithDeviceAndConsent) {
    bool has_consent = true;
    shared.SetParameter(keys::personal_consent_wait, [&] { return has_consent; });
    IAppsFlyerDecorator& module = Build();
    EXPECT_NE(shared.GetParameter(keys::appsflyer_id), "");
    EXPECT_EQ(shared.GetParameter(keys::appsflyer_app_id), "grove");
    device.Run(5);
    // Consent goes just as the device becomes known, so each five-second stretch lacks exactly one
    // of the two conditions.
    has_consent = false;
    KnowDevice();
    device.Run(5);
    EXPECT_FALSE(sdk.is_started);
    // Ten seconds of waiting leave one line in the log, not one per check.
    EXPECT_EQ(Logged("Wait conditions"), 1);

    has_consent = true;
    // Nothing announces that has_consent has changed, so the module has to ask the function again
    // by itself, and must do so within 0.55 seconds.
    device.Run(0.55f);
    EXPECT_TRUE(module.IsStarted());
    // Init and Start are repeated on a running module; the list below holds each call once, so the
    // repeats must not reach the SDK.
    module.Init();
    module.Start();
    device.Run(2);
    // The order matters as well as the names: the customer id is handed over after InitSdk but
    // before StartSdk.
    EXPECT_THAT(sdk.calls, ElementsAre("SetIsDebug", "SetCurrencyCode", "InitSdk", "EnableTcfDataCollection",
                                       "SetCustomerUserId", "StartSdk"));
    EXPECT_EQ(sdk.customer_user_id, "device-7");
}

TEST_F(Attribution, AConsentCheckThatThrowsCountsAsNoConsent) {
    engine::LogCapture console;
    KnowDevice();
    // The device is already known, so the throwing check is the one thing left to hold back the
    // start.
    shared.SetParameter(keys::personal_consent_wait, []() -> bool { throw engine::StateError("no form"); });
    Build();
    device.Run(2);
    EXPECT_FALSE(sdk.is_started);
}

TEST_F(Attribution, InManualModeItPublishesItsIdOnlyAfterInit) {
    IAppsFlyerDecorator& module = Build([](AppsFlyerBuilder& builder) {
        Config config;
        config.launch_mode = LaunchMode::Manual;
        builder.SetConfig(config).SetDevKey("key").SetAppId("grove").SetAppVersion("1");
    });
    // Building alone must not touch the SDK in manual mode; Init and Start are left to the caller.
    EXPECT_TRUE(sdk.calls.empty());
    module.Init();
    EXPECT_EQ(shared.GetParameter(keys::appsflyer_id), module.Id());
    module.Start();
    EXPECT_TRUE(sdk.is_started);
}

TEST_F(Attribution, IsNotBuiltWithoutItsRequiredSettings) {
    engine::LogCapture console;
    // A refused build does not throw here. Its cause is read as the reason of the controller's
    // init task.
    const auto complaint = [&](AppsflyerController::PostBuildCallback set_up) {
        return core::runtime::ToText(TryBuild(std::move(set_up))->GetInitTask()->GetReason());
    };
    EXPECT_THAT(complaint([](auto& builder) { builder.SetConfig({}); }),
                HasSubstr("AppsFlyer DevKey is null or empty"));
    EXPECT_THAT(complaint([](auto& builder) { builder.SetConfig({}).SetDevKey("key"); }), HasSubstr("AppId is null"));
    // SetConfig is not called, so the default key and app id remain and the emptied device id
    // getter is the sole cause.
    EXPECT_THAT(complaint([](auto& builder) { builder.SetDeviceUid({}); }), HasSubstr("GetDeviceUid can't is null"));
    EXPECT_TRUE(sdk.calls.empty());
}

TEST_F(Attribution, AdRevenueIsKeptUntilTheStart) {
    IAppsFlyerDecorator& module = Build([](auto& builder) { builder.SetCurrencyCode("EUR"); });
    // The three calls cover the currency cases: no value takes the builder's EUR, an empty text
    // becomes USD, and a given JPY stays.
    module.LogAdRevenue("first", MediationNetwork::ApplovinMax, 0.25, std::nullopt, {{"app_version", "0"}});
    module.LogAdRevenue("second", MediationNetwork::ApplovinMax, 0.5, "", {});
    EXPECT_TRUE(sdk.revenues.empty());
    KnowDevice();
    device.Run(1);
    // Sent after the start, it must come behind the two kept revenues, which keep their own order.
    module.LogAdRevenue("third", MediationNetwork::ApplovinMax, 1, "JPY", {});

    std::vector<std::string> sent;
    for (const auto& [revenue, parameters] : sdk.revenues) {
        sent.push_back(revenue.monetization_network + " " + engine::ToText(revenue.revenue) + " " + revenue.currency);
        EXPECT_EQ(parameters, (Parameters{{"app_version", "3.2.30"}}));
    }
    EXPECT_THAT(sent, ElementsAre("first 0.25 EUR", "second 0.5 USD", "third 1 JPY"));
}

TEST_F(Attribution, TheFirstPushTokenTracksUninstallsAndNoSecretIsLogged) {
    KnowDevice();
    sdk.behaviour.conversion["deep_link_sub1"] = "from ann@example.org";
    IAppsFlyerDecorator& module = Build([](auto& builder) { builder.SetNeedTrackUninstalls(true); });
    // The second token comes after the first was removed, yet the uninstall token stays the first
    // one.
    shared.SetParameter(keys::push_token, "hush-token");
    shared.RemoveParameter(keys::push_token);
    shared.SetParameter(keys::push_token, "later");
    EXPECT_EQ(sdk.uninstall_token, "hush-token");

    module.LogEvent("joined", {{"who", "ann@example.org"}, {"level", 5}, {"is_new", true}, {"none", nullptr}});
    // Values reach the SDK as texts: true becomes "True" and null becomes an empty text rather
    // than dropping out.
    EXPECT_EQ(sdk.events.back().parameters,
              (Parameters{{"who", "ann@example.org"}, {"level", "5"}, {"is_new", "True"}, {"none", ""}}));
    device.Run(1);
    EXPECT_EQ(Logged("level: 5"), 1);
    // The name of the conversion field may be logged, but not the address within its value.
    EXPECT_EQ(Logged("deep_link_sub1"), 1);
    // "hush" begins both the developer key and the push token, and "ann@" occurs in the event and
    // in the conversion data, so two searches cover all four places.
    EXPECT_EQ(Logged("hush") + Logged("ann@"), 0);
}

TEST_F(Attribution, MapsConversionData) {
    const auto mapped = [&](const char* json, const char* key) {
        return *MapConversionData(engine::ReadJson(json).As<Dictionary>(), log.get()).Find(key);
    };
    // The status decides first: ORGANIC wins over a given media source, and a null or absent
    // status gives #UNDEFINED even where a source is present.
    const std::pair<const char*, const char*> sources[]{
        {R"({"af_status": "ORGANIC", "media_source": "radio"})", "organic"},
        {R"({"af_status": "Non-organic", "media_source": "radio"})", "radio"},
        {R"({"af_status": "Non-organic", "media_source": null})", "#UNDEFINED"},
        {R"({"af_status": null})", "#UNDEFINED"},
        {R"({"media_source": "radio"})", "#UNDEFINED"}};
    for (const auto& [json, source] : sources) EXPECT_EQ(mapped(json, "media_source"), source) << json;
    // Matches the three #UNDEFINED results above; the organic and radio cases add no warning.
    EXPECT_EQ(Logged("Warning: "), 3);

    EXPECT_EQ(mapped("{}", "campaign"), "");
    const auto time = mapped(R"({"install_time": "2024-01-02 03:04:05.250"})", "install_time");
    // The text is read as UTC and keeps its fraction: 03:04:05.250 on that day is 1704164645.25
    // seconds.
    EXPECT_EQ(time.Object<engine::DateTime>()->UnixSeconds(), 1'704'164'645.25);
    EXPECT_TRUE(mapped(R"({"install_time": "2024-01-02"})", "install_time").IsNull());
}

TEST_F(Attribution, ReportsAMediaSourceUntilTheBackendHasAcceptedIt) {
    const std::string request = "in.set_media_source";
    Backend backend;
    const auto host = backend.Listen();
    shared.SetParameter(keys::server_url, Backend::address);
    shared.SetParameter(keys::static_device_id, "phone");
    shared.SetParameter(keys::sharing_device_ids, {"phone"});
    const auto client = std::make_shared<server::RlvClientController>(shared);
    shared.SetParameter(keys::rlv_client, client);
    // Makes the SDK's own answer an error, so that the sources raised below are the first
    // conversion data to arrive.
    sdk.behaviour.conversion_error = "not known yet";
    Build();
    const auto reports_after = [&](const std::string& source) {
        sdk.ConversionDataSuccess.Raise(R"({"af_status": "Non-organic", "media_source": ")" + source + "\"}");
        device.Run(3);
        return backend.Count(request);
    };

    // The client is not initialized yet, so the source is stored in the shared parameters but not
    // sent.
    EXPECT_EQ(reports_after("Radio"), 0);
    EXPECT_EQ(*shared.GetParameter(keys::conversion_data).Find("media_source"), "Radio");
    // Fails just the first media source request; other requests are answered as usual.
    backend.SetTrouble({.fault = stand_ins::backend::Fault::InternalError, .only = request, .times = 1});
    client->Initialize();
    device.Run(3);
    EXPECT_EQ(Logged("Warning: Media_source request error"), 1);

    // The total of two holds the failed request and the accepted one. After that the same source
    // in other letter case and an empty source add nothing, while "Poster" makes three.
    EXPECT_EQ(reports_after("Radio"), 2);
    EXPECT_EQ(reports_after("RADIO"), 2);
    EXPECT_EQ(reports_after(""), 2);
    EXPECT_EQ(reports_after("Poster"), 3);
}

TEST_F(Attribution, KeepsItsDataWhenErrorsArriveAndListenersThrow) {
    engine::LogCapture console;
    KnowDevice();
    IAppsFlyerDecorator& module = Build();
    const auto clumsy = module.ConversionDataReceived.Subscribe([](auto&) { throw engine::Error("stumbled"); });
    device.Run(1);
    // The data is published although the listener above threw while being told of it.
    EXPECT_TRUE(shared.IsExistParameter(keys::conversion_data));
    sdk.ConversionDataFail.Raise("offline");
    // A later failure leaves conversion data in place, whereas a failed app open, further down,
    // clears the attribution data.
    EXPECT_TRUE(module.ConversionData());
    sdk.ConversionDataSuccess.Raise("<html>");
    EXPECT_EQ(Logged("Conversion data is null"), 1);

    sdk.AppOpenAttribution.Raise(R"({"link": "somewhere"})");
    EXPECT_EQ(module.AttributionData(), (Dictionary{{"link", "somewhere"}}));
    sdk.AppOpenAttributionFailure.Raise("offline");
    EXPECT_FALSE(module.AttributionData());
}

TEST_F(Attribution, OpensWebLinksOnlyAndPassesInvitationsOn) {
    std::vector<std::string> opened, invitations;
    engine::device::SetAddressOpener([&](const std::string& address) {
        opened.push_back(address);
        return true;
    });
    IAppsFlyerDecorator& module = Build();
    const auto links = module.InviteLinkGenerated.Subscribe([&](auto& link) { invitations.push_back(link); });
    module.AttributeAndOpenStore("other.game", "spring", {});
    module.SetAppInviteOneLinkID("friends");
    module.GenerateUserInviteLink({});
    // None of these is a web link, so the opener must not see them; the single address opened
    // comes from AttributeAndOpenStore.
    for (const char* const link : {"file:///etc/passwd", "market://x", "; rm"}) sdk.OpenStoreLinkGenerated.Raise(link);
    device.Run(1);
    EXPECT_THAT(opened, ElementsAre(HasSubstr("other.game")));
    EXPECT_THAT(invitations, ElementsAre(HasSubstr("friends")));
}

} // namespace
} // namespace apps_flyer
