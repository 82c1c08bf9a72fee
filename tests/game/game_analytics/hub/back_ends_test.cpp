#include "game/game_analytics/hub/back_ends.h"

#include "engine/base/version.h"
#include "engine/expressions/expression.h"
#include "library/analytics/module/controller.h"
#include "library/analytics_clients/firebase/module.h"
#include "stand_ins/collector/collector.h"
#include "stand_ins/telemetry/apps_flyer.h"
#include "stand_ins/telemetry/firebase.h"
#include "tests/game/ads/no_ads.h"
#include "tests/game/played_game.h"
#include "tests/game/project_config_file.h"

namespace game_analytics::hub {
namespace {

using engine::Dictionary;
using engine::Value;
using engine::expressions::Wrapped;
using stand_ins::telemetry::AppsFlyer;
using stand_ins::telemetry::Firebase;
using testing::ElementsAre;
using testing::Pair;

TEST(BackEnds, FirebaseGetsNumbersAsNumbersAndNoMoreThanItTakes) {
    PlayedGame game;
    game.Run(2);
    const std::string a97(97, 'a'), a96(96, 'a');
    // Each pair holds a value as logged and as Firebase must receive it. Texts that are numbers
    // become numbers, while a list or "nan" stays text, and 0.1f must arrive as 0.1 and not as
    // 0.10000000149. Texts may be 100 long: 97 letters and "bcd" just fit, but with "bcde" they
    // are cut to 97 and three dots. The trees make 99 characters yet are cut, so length is counted
    // in smaller units, and a tree that the cut would split is dropped whole.
    const std::pair<Value, decltype(Firebase::Parameter::value)> cases[]{
        {5, 5},
        {5.0, 5.0},
        {0.1f, 0.1},
        {"5", 5},
        {"2.5", 2.5},
        {"2, 0, 1", "2, 0, 1"},
        {"nan", "nan"},
        {true, "True"},
        {nullptr, ""},
        {Wrapped(*engine::Version::Parse("3.2.30")), "3.2.30"},
        {a97 + "bcd", a97 + "bcd"},
        {a97 + "bcde", a97 + "..."},
        {a96 + "🌳🌳🌳", a96 + "..."},
    };
    Dictionary parameters;
    // There are 13 cases, so 26 parameters go through them twice and are one more than the limit
    // of 25. The last is dropped, and the first round, which is compared below, stays complete.
    for (std::size_t i = 0; i < 26; ++i) parameters.Append(std::to_string(i), cases[i % std::size(cases)].first);
    game.ExpectError("Invalid parameters count: 26 in event: many. Max parameters count is: 25");
    game.Get<FirebaseAnalytics>().LogEvent("many", parameters);

    const auto& sent = game.Get<Firebase>().events.back().parameters;
    ASSERT_EQ(sent.size(), 25);
    for (std::size_t i = 0; i < std::size(cases); ++i) EXPECT_EQ(sent[i].value, cases[i].second) << i;
}

TEST(BackEnds, TheNewestEventsWaitForFirebaseInOrder) {
    // Declared before the game, so it outlives the game that uses it. It refuses "300" before
    // noting the name, which shows whether one failure holds up the events behind it.
    struct Service final : engine::outside::IFirebaseAnalytics {
        void LogEvent(std::string name, std::vector<Parameter>) override {
            if (name == "300") throw engine::StateError("refused");
            names.push_back(name);
        }
        void SetConsent(Consent) override {}
        std::vector<std::string> names;
    } service;
    PlayedGame game([&](engine::application::Application& program) {
        program.services.AddExisting(service).As<engine::outside::IFirebaseAnalytics>();
        // The check takes a minute, so whatever is logged before then has to wait in the cache.
        program.services.Get<Firebase>().behaviour.seconds_of_check = 60;
    });
    // Until the events of the start are all there.
    game.Run(2);
    // The loop includes the upper bound and so logs one event more than fits. With room for 500,
    // the names run from "0" to "500", and "0" is pushed out together with the older events of the
    // start. An event of the start that came in later would push out "1" as well.
    for (std::size_t i = 0; i <= FirebaseAnalytics::most_cached; ++i)
        game.Get<FirebaseAnalytics>().LogEvent(std::to_string(i), {});
    EXPECT_THAT(service.names, testing::IsEmpty());

    game.ExpectError("refused");
    // Together with the two seconds above this passes the end of the check, and the cache is sent.
    game.Run(61);
    // Of the 500 kept events "300" was refused, which leaves 499, with those after it still
    // delivered.
    ASSERT_EQ(service.names.size(), FirebaseAnalytics::most_cached - 1);
    EXPECT_EQ(service.names.front(), "1");
    EXPECT_EQ(service.names.back(), "500");
}

// Keeps the wrapper from trying again by itself, so further checks in the test below come from the
// game asking anew.
void GiveUpAfterOneAttempt(firebase::FirebaseWrapperBuilder& builder) {
    firebase::Config config;
    config.need_restart = false;
    builder.SetConfig(config);
}

TEST(BackEnds, AFirebaseThatHasGivenUpIsAskedAgain) {
    PlayedGame game([](engine::application::Application& program) {
        app::library_modules::ConfigureModule<firebase::FirebaseWrapperController>(program.services,
                                                                                   GiveUpAfterOneAttempt);
        program.services.Get<Firebase>().behaviour.status = Firebase::DependencyStatus::UnavailableOther;
    });
    auto& service = game.Get<Firebase>();
    // Every line of the log asks as well, and the start writes some.
    game.Run(5);
    // Forgets the checks of the start, so that the steady rhythm alone is counted.
    service.checks = 0;
    // One round takes one and a half seconds, so 15 seconds hold 10 of them. The tolerance of 1
    // allows for a round that is under way at either end.
    game.Run(15);
    // Each attempt takes half a second, and a second lies between two.
    EXPECT_NEAR(service.checks, 10, 1);
    EXPECT_THAT(service.events, testing::IsEmpty());

    service.behaviour.status = Firebase::DependencyStatus::Available;
    // Longer than one round, so an attempt surely falls within it. The app_loaded event dates from
    // the start and must have been kept through the failed attempts.
    game.Run(2);
    EXPECT_THAT(service.events, testing::Contains(testing::Field(&Firebase::LoggedEvent::name, "app_loaded")));
}

TEST(BackEnds, ThePlayersQuitSavesWhatWaitsForTheCollector) {
    using stand_ins::collector::Collector;
    PlayedGame game;
    game.Run(2);
    // The collector no longer answers, so the event cannot be delivered in this run.
    game.Get<Collector>().SetTrouble({.is_silent = true});
    game.Get<UlvoAnalytics>().LogEvent("last_words", {});
    // The quit is raised before Kill, since it is what must save the waiting event. After the
    // restart the collector is looked up again within the condition.
    game.Get<app::quit::IApplicationQuitManager>().ApplicationQuit.Raise();
    game.Kill();
    game.Start();
    EXPECT_TRUE(game.RunUntil([&] { return !game.Get<Collector>().Events("last_words").empty(); }));
}

TEST(BackEnds, TheGameStartsWithoutAnAnalyticsHub) {
    PlayedGame game(
        [](engine::application::Application& program) {
            // Empty settings leave the hub without its modules. The plus sign turns the lambda
            // into a plain function pointer.
            app::library_modules::ConfigureModule<analytics::AnalyticServicesController>(
                program.services, +[](analytics::AnalyticServicesBuilder& builder) { builder.SetModuleSettings({}); });
        },
        PlayedGame::StartUp::Watch);
    game.Run(1);
    // The missing hub shows up as a logged exception, and yet the init command finishes, exactly
    // once, so the start is not held up.
    EXPECT_GT(game.log.Count(engine::LogChannel::Exception, "ContextProvider is missing"), 0);
    EXPECT_EQ(game.log.Count(engine::LogChannel::Plain, "finished: AnalyticsInitCommand"), 1);
    // The modules behind the hub have not begun either, and the later entries complain of that.
    game.log.Clear();
}

TEST(BackEnds, DatesAndVersionsArriveAsTheirTexts) {
    PlayedGame game;
    game.Run(2);
    // Day 31 cannot be taken for a month, so the expected texts prove the order: the collector
    // gets the year first, AppsFlyer the month first.
    const Dictionary parameters{{"date", Wrapped(*engine::ParseDateTime("31.12.2025", "dd.MM.yyyy"))},
                                {"version", Wrapped(*engine::Version::Parse("3.2.30"))}};
    game.Get<UlvoAnalytics>().LogEvent("dated", parameters);
    game.Get<AppsFlyerAnalytics>().LogEvent("dated", parameters);
    auto& collector = game.Get<stand_ins::collector::Collector>();
    // The collector has to be waited for. AppsFlyer is then read through back(), which relies on
    // no other event having reached it after "dated".
    ASSERT_TRUE(game.RunUntil([&] { return !collector.Events("dated").empty(); }));
    EXPECT_EQ(collector.Events("dated")[0].Parameters(),
              Dictionary({{"date", "2025-12-31 00:00:00"}, {"version", "3.2.30"}}));
    EXPECT_THAT(game.Get<AppsFlyer>().events.back().parameters,
                ElementsAre(Pair("date", "12/31/2025 00:00:00"), Pair("version", "3.2.30")));
}

// Rewarded advertisements only, which the config lists twice.
struct Ads final : ads::NoAds, ads::IAdConfigProvider, ads::IAdImplementationsStorage, ads::IAdImplementation {
    using AdTypes = ads::AdTypes;
    bool IsReady() const override { return is_ready; }
    // One object plays the manager, the config, the storage and the implementation, so these calls
    // hand out the object itself.
    const IAdConfigProvider* AdConfigProvider() const override { return this; }
    IAdImplementationsStorage* AdImplementationsStorage() override { return this; }
    // Rewarded appears twice to show whether a listener subscribes twice, and Banner has no
    // implementation, so GetAdImplementation gives null for it.
    std::vector<AdTypes> GetAdUnitKeys(std::string_view) const override {
        return {AdTypes::Rewarded, AdTypes::Banner, AdTypes::Rewarded};
    }
    IAdImplementation* GetAdImplementation(AdTypes type) override { return type == AdType() ? this : nullptr; }
    AdTypes AdType() const override { return AdTypes::Rewarded; }

    const ads::AdConfigModel& ConfigModel() const override { return config; }
    void Initialize(ads::AdConfigModel) override {}
    const ads::AdUnitKeyModel* GetAdUnitKeyModel(std::string_view, AdTypes) const override { return nullptr; }
    ads::AdGroupLimitationDataModel GetGroupLimitationData(std::string_view) const override { return {}; }
    std::vector<IAdImplementation*> AllImplementations() const override { return {}; }
    void Activate() override {}
    void Deactivate() override {}
    bool IsAdReady() const override { return false; }
    void ShowAd(const ads::AdMetaInfoModel&, const std::string&, ads::ShowCallback) override {}
    void HideAd() override {}

    bool is_ready = false;
};

TEST(BackEnds, AdRevenueOfAdsThatWereReadyBeforeIsReportedUntilStop) {
    struct Logger final : IAdRevenueLogger {
        void LogRevenue(const AdRevenueModel& model) override { revenues.push_back(model.Revenue); }
        std::vector<double> revenues;
    } logger;
    Ads ads;
    // Set before Start, and Ready is never raised here, so the manager has to notice by itself
    // that the advertisements are ready.
    ads.is_ready = true;
    const std::vector<IAdRevenueLogger*> loggers{&logger};
    AdRevenueManager manager(ads, loggers);
    manager.Start();
    ads.RevenuePaid.Raise({});
    manager.Stop();
    ads.RevenuePaid.Raise({});
    // An empty impression has a revenue of 0, so the single 0 stands for exactly one report: the
    // doubled type did not double it, and the one after Stop was not passed on.
    EXPECT_THAT(logger.revenues, ElementsAre(0));
}

TEST(BackEnds, WhatAnAdvertisementEarnsReachesTheAttributionOnceUnlessThatIsDisabled) {
    Ads ads;
    PlayedGame game([&](auto& program) { program.services.AddExisting(ads).template As<ads::IAdManager>(); });
    // Ready is raised twice on purpose: together with the doubled type in the config it gives
    // several chances to subscribe, and still the revenue may be reported just once.
    const auto earn = [&] {
        ads.Ready.Raise();
        ads.Ready.Raise();
        ads.RevenuePaid.Raise({ads::ImpressionDataModel{.NetworkName = "Meadow", .Revenue = 0.02}});
        game.Run(3);
    };
    earn();
    // Asserted and not merely expected, because the next line reads the first entry.
    ASSERT_EQ(game.Get<AppsFlyer>().revenues.size(), 1);
    const auto [revenue, parameters] = game.Get<AppsFlyer>().revenues[0];
    EXPECT_THAT(revenue, testing::FieldsAre("Meadow", engine::outside::MediationNetwork::ApplovinMax, "USD", 0.02));
    EXPECT_THAT(parameters, testing::Contains(Pair("ad_type", "Rewarded")));

    WriteProjectConfig(R"({"IsAppsFlyerDisabled": true})");
    game.Kill();
    game.Start();
    earn();
    game.Get<AppsFlyerAnalytics>().LogEvent("win", {});
    EXPECT_THAT(game.Get<AppsFlyer>().revenues, testing::IsEmpty());
    EXPECT_THAT(game.Get<AppsFlyer>().events, testing::IsEmpty());
}

} // namespace
} // namespace game_analytics::hub
