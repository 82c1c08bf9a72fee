#include "game/game_analytics/api/attribution.h"

#include <gtest/gtest.h>

#include "game/app/api/deep_links.h"
#include "game/app/api/library_modules.h"
#include "library/analytics_clients/apps_flyer/apps_flyer.h"
#include "stand_ins/apps_flyer.h"
#include "stand_ins/backend/backend.h"
#include "stand_ins/crashlytics.h"
#include "stand_ins/firebase.h"
#include "tests/game/played_game.h"

namespace game_analytics::attribution {
namespace {

using namespace app::library_modules;
using engine::application::Application;
using stand_ins::AppsFlyer;
using stand_ins::backend::Backend;

PlayedGame::Begin WithProjectConfig(std::string json) {
    return [json](Application&) {
        std::filesystem::create_directories(engine::files::DataFolder());
        engine::files::WriteFile(engine::files::DataFolder() / "ProjectConfig.cfg", json);
    };
}

// It follows the module from the moment at which it is given it.
IAppsFlyerDataProvider& ConnectedProvider(PlayedGame& game) {
    auto& provider = game.Get<IAppsFlyerDataProvider>();
    provider.Initialize(FindModule<apps_flyer::IAppsFlyerDecorator>(game.Get<IMasterModuleController>()));
    return provider;
}

TEST(AttributedGame, DoesNotStartTheServiceBeforeConsent) {
    bool has_consent = false;
    PlayedGame game([&](Application& program) {
        program.services.AddShared(std::make_shared<ModuleSetUp>(ModuleSetUp{[&](core::modules::MasterModule& modules) {
            modules.GetObserver().SetParameter(core::modules::keys::personal_consent_wait, [&] { return has_consent; });
        }}));
    });
    game.Run(10);
    const AppsFlyer& service = game.Get<AppsFlyer>();
    EXPECT_FALSE(service.is_started);

    has_consent = true;
    game.Run(1);
    EXPECT_TRUE(service.is_started);
    EXPECT_EQ(service.customer_user_id, game.Get<IIdsManager>().SharingDeviceId());
    EXPECT_EQ(service.uninstall_token, stand_ins::Firebase::Token());
}

TEST(AttributedGame, SignsInOnceAndReportsItsSourceInTheFirstRunAlone) {
    PlayedGame game;
    game.Run(3);
    const auto id = game.Get<IIdsManager>().AppsFlyerId();
    EXPECT_NE(id.value_or(""), "");
    EXPECT_EQ(game.Get<Backend>().Count("in.anonymous_authorization"), 1);
    EXPECT_EQ(game.Get<Backend>().Count("in.set_media_source"), 1);
    EXPECT_TRUE(game.Get<stand_ins::Crashlytics>().is_collecting);

    game.Kill();
    game.Start();
    game.Run(3);
    EXPECT_EQ(game.Get<IIdsManager>().AppsFlyerId(), id);
    const IAppsFlyerDataProvider& provider = ConnectedProvider(game);
    EXPECT_EQ(provider.GetId(), id);
    EXPECT_EQ(*provider.AppsFlyerConversionData().value().Find("is_first_launch"), false);
    EXPECT_EQ(game.Get<Backend>().Count("in.set_media_source"), 0);
}

TEST(AttributedGame, FollowsTheLinkOfTheAdvertisementThatBroughtThePlayer) {
    PlayedGame game(
        [](Application& program) {
            program.services.Get<AppsFlyer>().conversion["deep_link_value"] = "roroviziver://saga_map";
        },
        PlayedGame::StartUp::Watch);
    game.RunUntil([&] { return game.Get<IIdsManager>().AppsFlyerId().has_value(); });
    EXPECT_FALSE(ConnectedProvider(game).AppsFlyerConversionData());
    game.FinishStartUp();
    game.Run(3);
    const auto link = game.Get<app::deep_links::IDeepLinksFacade>().CurrentDeepLinkController();
    ASSERT_TRUE(link);
    EXPECT_EQ(link->Type(), app::deep_links::DeepLinksType::SagaMap);
}

TEST(AttributedGame, CanBeSwitchedOffAndStillHasAnId) {
    PlayedGame game(WithProjectConfig(R"({"IsAppsFlyerDisabled": true})"));
    FindModule<apps_flyer::IAppsFlyerDecorator>(game.Get<IMasterModuleController>())
        ->LogAdRevenue("network", apps_flyer::MediationNetwork::ApplovinMax, 1, "USD", {});
    game.Run(5);
    EXPECT_FALSE(game.Get<AppsFlyer>().is_started);
    EXPECT_TRUE(game.Get<AppsFlyer>().revenues.empty());
    EXPECT_NE(game.Get<IIdsManager>().AppsFlyerId().value_or(""), "");
}

TEST(AttributedGame, LogsNoKeyTokenOrAddress) {
    PlayedGame game([](Application& program) {
        WithProjectConfig(R"({"IsAnalyticEventsLogEnabled": true, "IsRlvLogEnabled": true, "IsRelease": false})")(
            program);
        program.services.Get<AppsFlyer>().conversion["invited_by"] = "ann@example.org";
    });
    game.Run(5);
    ConnectedProvider(game);
    std::string all;
    for (const engine::LogLine& line : game.log.Lines()) all += line.text + "\n";
    for (const char* const line : {"Your push token is", "Uninstall token is set", "invited_by: ", "invited_by="})
        EXPECT_NE(all.find(line), all.npos) << line;
    for (const std::string& secret : {stand_ins::Firebase::Token(), {"key-for-the-stand-in"}, {"ann@example.org"}})
        EXPECT_EQ(all.find(secret), all.npos) << secret;
}

TEST(AttributedGame, NeitherWaitsForFirebaseNorKeepsTalkingWhenIdle) {
    PlayedGame game([](Application& program) { program.services.Get<stand_ins::Firebase>().seconds_of_check = 20; });
    EXPECT_EQ(game.TopWindow(), "StartGame");
    EXPECT_FALSE(game.Get<stand_ins::Crashlytics>().is_collecting);
    game.Run(25);
    const auto calls = game.Get<AppsFlyer>().calls;
    EXPECT_EQ(calls.back(), "UpdateServerUninstallToken");
    game.Run(30);
    EXPECT_EQ(game.Get<AppsFlyer>().calls, calls);
    EXPECT_EQ(game.Get<stand_ins::Firebase>().checks, 1);
}

} // namespace
} // namespace game_analytics::attribution
