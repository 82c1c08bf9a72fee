/*
 * Plays the whole game against simulated AppsFlyer, Firebase, Crashlytics and backend services to
 * check where players are said to come from. A test usually prepares the services in the callback
 * given to PlayedGame, which takes effect before the start, then lets game time pass and reads
 * what the services have recorded. Kill followed by Start gives a second run that still knows what
 * the first one saved. The tests cover consent, sign-in, links, secrets in logs, broken data and
 * failing services.
 */
#include "game/game_analytics/api/attribution.h"

#include <gtest/gtest.h>

#include "engine/device/device.h"
#include "game/app/api/deep_links.h"
#include "game/app/api/library_modules.h"
#include "game/app/api/startup.h"
#include "game/game_foundation/logger/project_logger.h"
#include "library/analytics_clients/apps_flyer/apps_flyer.h"
#include "library/diagnostics/controller.h"
#include "stand_ins/ads/consent_form.h"
#include "stand_ins/backend/backend.h"
#include "stand_ins/collector/collector.h"
#include "stand_ins/reports/reports_server.h"
#include "stand_ins/telemetry/apps_flyer.h"
#include "stand_ins/telemetry/crashlytics.h"
#include "stand_ins/telemetry/firebase.h"
#include "tests/game/played_game.h"
#include "tests/game/project_config_file.h"
#include "tests/library/diagnostics/reports/unzip.h"

namespace game_analytics::attribution {
namespace {

using namespace app::library_modules;
using engine::application::Application;
using stand_ins::backend::Backend;
using stand_ins::reports::ReportsServer;
using stand_ins::telemetry::AppsFlyer;

TEST(AttributedGame, DoesNotStartTheServiceBeforeConsent) {
    bool has_consent = false;
    PlayedGame game([&](Application& program) {
        program.services.AddShared(std::make_shared<ModuleSetUp>(ModuleSetUp{[&](core::modules::MasterModule& modules) {
            // The parameter is a function that reads the test's variable, so changing the variable
            // later reaches the game while it runs.
            modules.GetObserver().SetParameter(core::modules::keys::personal_consent_wait, [&] { return has_consent; });
        }}));
    });
    // Ten seconds are ample for a start, as one second is enough once consent is given; so it is
    // the missing consent that holds the service back.
    game.Run(10);
    const AppsFlyer& service = game.Get<AppsFlyer>();
    EXPECT_FALSE(service.is_started);

    has_consent = true;
    game.Run(1);
    EXPECT_TRUE(service.is_started);
    EXPECT_EQ(service.customer_user_id, game.Get<IIdsManager>().SharingDeviceId());
    // Starting also hands over the player's id and the token by which an uninstallation is
    // noticed.
    EXPECT_EQ(service.uninstall_token, stand_ins::telemetry::Firebase::Token());
}

// In the first run the wait for the sign-in could hide that there is none for consent.
TEST(AttributedGame, WaitsForTheConsentQuestionAlsoOnAKnownDevice) {
    PlayedGame game([](Application& program) {
        // The consent form needs 4 s, so the service must still be waiting after 3 s and be
        // running after 3 + 2 = 5 s.
        program.services.Get<stand_ins::ads::ConsentForm>().behaviour.seconds_of_update = 4;
    });
    game.Kill();
    game.Start(PlayedGame::StartUp::Watch);
    game.Run(3);
    EXPECT_FALSE(game.Get<AppsFlyer>().is_started);
    game.Run(2);
    EXPECT_TRUE(game.Get<AppsFlyer>().is_started);
}

TEST(AttributedGame, SignsInOnceAndReportsItsSourceInTheFirstRunAlone) {
    PlayedGame game;
    game.Run(3);
    const auto id = game.Get<IIdsManager>().AppsFlyerId();
    EXPECT_NE(id.value_or(""), "");
    // Exactly one sign-in, so a player does not get a second account when several parts of the
    // game need one.
    EXPECT_EQ(game.Get<Backend>().Count("in.anonymous_authorization"), 1);
    EXPECT_EQ(game.Get<Backend>().Count("in.set_media_source"), 1);
    EXPECT_TRUE(game.Get<stand_ins::telemetry::Crashlytics>().is_collecting);

    game.Kill();
    game.Start();
    game.Run(3);
    // The id outlives the restart, so both runs count as the same installation.
    EXPECT_EQ(game.Get<IIdsManager>().AppsFlyerId(), id);
    const IAppsFlyerDataProvider& provider = game.Get<IAppsFlyerDataProvider>();
    EXPECT_EQ(provider.GetId(), id);
    // The conversion data is there in the second run too, but no longer says that this is the
    // first launch.
    EXPECT_EQ(*provider.AppsFlyerConversionData().value().Find("is_first_launch"), false);
    // The count begins anew with the run, so 0 means that the source was not sent a second time.
    EXPECT_EQ(game.Get<Backend>().Count("in.set_media_source"), 0);
}

TEST(AttributedGame, FollowsTheLinkOfTheAdvertisementThatBroughtThePlayer) {
    PlayedGame game([](Application& program) {
        // The link arrives inside the conversion data, not with the launch, so the game has to
        // pick it up after it has started.
        program.services.Get<AppsFlyer>().behaviour.conversion["deep_link_value"] = "roroviziver://saga_map";
    });
    game.Run(3);
    const auto link = game.Get<app::deep_links::IDeepLinksFacade>().CurrentDeepLinkController();
    ASSERT_TRUE(link);
    EXPECT_EQ(link->Type(), app::deep_links::DeepLinksType::SagaMap);
}

TEST(AttributedGame, CanBeSwitchedOffAndStillHasAnId) {
    // The project config is written in the callback because it must be in place before the game
    // starts.
    PlayedGame game([](Application&) { WriteProjectConfig(R"({"IsAppsFlyerDisabled": true})"); });
    // Revenue reported while the service is off has to be dropped quietly; the check below finds
    // none recorded.
    FindModule<apps_flyer::IAppsFlyerDecorator>(game.Get<IMasterModuleController>())
        ->LogAdRevenue("network", apps_flyer::MediationNetwork::ApplovinMax, 1, "USD", {});
    game.Run(5);
    EXPECT_FALSE(game.Get<AppsFlyer>().is_started);
    EXPECT_TRUE(game.Get<AppsFlyer>().revenues.empty());
    // An id is still needed by others, so switching the service off must not leave it empty.
    EXPECT_NE(game.Get<IIdsManager>().AppsFlyerId().value_or(""), "");
}

// Turns the logs up as far as they go, so that the search for secrets covers the lines that are
// normally left out.
void LogEverything(Application& program) {
    WriteProjectConfig(R"({"IsAnalyticEventsLogEnabled": true, "IsRlvLogEnabled": true, "IsDeepLinksLogsEnabled": true,
                          "IsDebugAnalytics": true, "LogFilterState": "Full"})");
    // The plus sign turns the lambda into a plain function pointer. The config is fetched, changed
    // and set again, which leaves its other values as they were.
    ConfigureModule<diagnostics::DiagnosticCenterController>(
        program.services, +[](diagnostics::DiagnosticCenterBuilder& builder) {
            diagnostics::Config config = builder.GetConfig();
            config.filter_state = "Full";
            builder.SetConfig(config);
        });
}

// All files of the archive that is sent after an error.
std::string Reported(PlayedGame& game) {
    // Set before the error is logged, so that the server already asks for the archive when the
    // report comes.
    game.Get<ReportsServer>().SetBehaviour(stand_ins::reports::Behaviour::WantsArchives);
    game.ExpectError("worth a report");
    game_foundation::logger::ProjectLogger::LogError("worth a report");
    std::string archive, texts;
    EXPECT_TRUE(game.RunUntil([&] {
        // The last report wins, and the wait ends as soon as it carries an archive.
        for (const auto& report : game.Get<ReportsServer>().Received()) archive = report.archive;
        return !archive.empty();
    }));
    const diagnostics::reports::Unzipped files(archive);
    // Each file is read twice, the second time explicitly as UTF-8, so that text which only one
    // reading makes legible is searched too.
    for (const std::string& name : files.Names())
        texts += files.Text(name) + files.Text(name, core::io::Encoding::Utf8);
    return texts;
}

TEST(AttributedGame, LogsAndReportsNoKeyTokenOrAddress) {
    // Begins before the game does, so that the lines written during the start are caught as well.
    testing::internal::CaptureStderr();
    PlayedGame game([](Application& program) {
        LogEverything(program);
        program.launch_link = "roroviziver://offer?for=hush1@example.org";
        // The secrets are spread over different spots: plain, percent-encoded, inside a link, in a
        // nested dictionary and even as a key. All begin with "hush", so one search finds
        // whichever slips through.
        program.services.Get<AppsFlyer>().behaviour.conversion = {
            {"af_status", "Non-organic"},
            {"media_source", "hush2@example.org"},
            {"campaign", "from hush3%40example.org"},
            {"deep_link_value", "roroviziver://offer?token=hush4&for=hush5%40example.org"},
            {"invitation", engine::Dictionary{{"link", "https://example.org/?token=hush6"}}},
            {"hush7@example.org", ""}};
    });
    game.Run(5);
    AppsFlyer& service = game.Get<AppsFlyer>();
    // Repeats the media source of the first answer, which leads to the line about no updates that
    // is looked for below.
    service.ConversionDataSuccess.Raise(R"({"af_status": "Non-organic", "media_source": "hush2@example.org"})");
    game.Program().LinkOpened.Raise("roroviziver://offer?password=hush8");
    game.Run(70);
    // The token has really been delivered, so its absence from the logs is not due to its never
    // having existed.
    EXPECT_EQ(game.Get<stand_ins::collector::Collector>().PushTokens().size(), 1u);

    std::string all = Reported(game);
    // These lines must be present. Without them the search for secrets could succeed merely
    // because nothing had been logged.
    for (const char* const line : {"Your push token is", "Uninstall token is set", "invitation: ", "invitation=",
                                   "No updates from previous media_source", "Parse deep link", "[Trace]"})
        EXPECT_NE(all.find(line), all.npos) << line;
    all += testing::internal::GetCapturedStderr();
    EXPECT_NE(all.find("didReceiveConversionData"), all.npos);
    // Report files, error output and the game's own log are joined, so a secret in one of them is
    // enough to fail.
    for (const engine::LogLine& line : game.log.Lines()) all += line.text + "\n";
    for (const std::string_view line : engine::Split(all, '\n'))
        for (const std::string& secret : {stand_ins::telemetry::Firebase::Token(), {"key-for-the-stand-in"}, {"hush"}})
            EXPECT_EQ(line.find(secret), line.npos) << line;
}

TEST(AttributedGame, NoConversionDataHarmsThisRunOrTheNext) {
    PlayedGame game;
    game.Run(3);
    // Puts the same raw JSON value into four fields at once. The value is not escaped, so it may
    // break the whole answer as well.
    const auto with_everything = [](const std::string& value) {
        std::string json = R"({"af_status": "Non-organic", "is_first_launch": true)";
        for (const std::string key : {"media_source", "campaign", "install_time", "deep_link_value"})
            json += ", \"" + key + "\": " + value;
        return json + "}";
    };
    // Whole answers that are empty, of the wrong kind or cut short, and one whose fields have the
    // wrong types.
    std::vector<std::string> answers{"", "null", "[]", "{", R"({"is_first_launch": {}, "deep_link_value": 1})"};
    // Values for the single fields: wrong types, a number too large for a double, impossible and
    // extreme dates, format placeholders, 300 nested arrays, and text with a null character, half
    // a surrogate pair and an invalid byte.
    for (const std::string& value : std::vector<std::string>{
             "null", "1e999", "[[]]", R"({"a": {}})", R"("2024-02-30 25:61:61.000")", R"("0000-01-01 00:00:00.000")",
             R"("9999-12-31 23:59:59.999")", R"("roroviziver://?=&%")", R"("{0} %s {")", R"("\"\\")",
             std::string(300, '[') + std::string(300, ']'), "\"\\u0000\\ud800\\n\xFF\""})
        answers.push_back(with_everything(value));
    for (const std::string& answer : answers) {
        // Every answer arrives by both routes, as conversion data and as the opening of the game.
        game.Get<AppsFlyer>().ConversionDataSuccess.Raise(answer);
        game.Get<AppsFlyer>().AppOpenAttribution.Raise(answer);
        game.Run(0.5f);
    }
    game.Run(70);
    // Whatever the game made of these values, the collector accepted all that was sent to it.
    EXPECT_EQ(game.Get<stand_ins::collector::Collector>().RefusedCount(), 0);
    game.Kill();
    game.Start();
    // Reaching the first window shows that nothing saved from the bad answers stops the next
    // start.
    EXPECT_EQ(game.TopWindow(), "StartGame");
}

TEST(AttributedGame, SignsInAlthoughTheOtherCompaniesFail) {
    PlayedGame game([](Application& program) {
        // Both services fail at once, so neither can cover for the other.
        program.services.Get<AppsFlyer>().behaviour.init_error = "no library";
        program.services.Get<stand_ins::telemetry::Firebase>().behaviour.status =
            engine::outside::DependencyStatus::UnavailableOther;
    });
    game.ExpectError("no library");
    game.ExpectError("Module(CrossPromo) begins without key(appsflyer_app_id)");
    game.Run(3);
    // The session id comes from the game's own backend, which must not depend on the two failures.
    EXPECT_NE(game.Get<IIdsManager>().ServerSid(), "");
    EXPECT_FALSE(game.Get<AppsFlyer>().is_started);
}

TEST(AttributedGame, KnowsTheIdsThatTheOthersHaveGiven) {
    // Both variables are declared before the game, so they outlive it and the handler can write to
    // them until the end.
    engine::Dictionary signed_in;
    engine::Subscription answers;
    PlayedGame game([&](Application& program) {
        // Subscribed before the start, since the sign-in is answered while the game is starting.
        answers = program.services.Get<Backend>().Answering.Subscribe([&](const auto&, engine::Dictionary& answer) {
            // Only an answer with a "sid" is taken for the sign-in; others must not overwrite it.
            if (answer.Has("sid")) signed_in = answer;
        });
    });
    game.Run(1);
    const IIdsManager& ids = game.Get<IIdsManager>();
    EXPECT_EQ(signed_in["device_uid"], ids.SharingDeviceId().value());
    EXPECT_EQ(signed_in["user_uid"], ids.UserId().value());
    EXPECT_EQ(signed_in["profile_uid"], ids.ProfileUid().value());
    EXPECT_EQ(signed_in["sid"], ids.ServerSid());
    EXPECT_EQ(ids.StaticDeviceId(), engine::device::UniqueId());
    EXPECT_EQ(ids.AppsFlyerId(), game.Get<AppsFlyer>().GetAppsFlyerId());
}

TEST(AttributedGame, NeitherWaitsForFirebaseNorKeepsTalkingWhenIdle) {
    PlayedGame game([](Application& program) {
        program.services.Get<stand_ins::telemetry::Firebase>().behaviour.seconds_of_check = 20;
    });
    // Firebase is still checking, for 20 s in all, yet the first window is already there.
    EXPECT_EQ(game.TopWindow(), "StartGame");
    EXPECT_FALSE(game.Get<stand_ins::telemetry::Crashlytics>().is_collecting);
    game.Run(25);
    // A copy, so that it can be compared with the list as it stands later.
    const auto calls = game.Get<AppsFlyer>().calls;
    // After 25 s the check is over, and handing on the token is the last thing that had to wait
    // for it.
    EXPECT_EQ(calls.back(), "UpdateServerUninstallToken");
    game.Run(30);
    // Thirty idle seconds add not a single call, so nothing is repeated on a timer.
    EXPECT_EQ(game.Get<AppsFlyer>().calls, calls);
    EXPECT_EQ(game.Get<stand_ins::telemetry::Firebase>().checks, 1);
}

} // namespace
} // namespace game_analytics::attribution
