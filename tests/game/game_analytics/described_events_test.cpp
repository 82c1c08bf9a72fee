// What the player does, and which events the makers hear of it: there is a way to every one that they have described.
#include <gmock/gmock.h>

#include "engine/assets/assets.h"
#include "engine/base/text.h"
#include "engine/data/json.h"
#include "engine/device/device.h"
#include "game/app/api/sessions.h"
#include "game/app/config/previous_edition.h"
#include "game/debug_menu/menu.h"
#include "library/analytics/description/config_reader.h"
#include "stand_ins/backend/backend.h"
#include "stand_ins/collector/collector.h"
#include "stand_ins/phone/local_notifications.h"
#include "stand_ins/telemetry/apps_flyer.h"
#include "tests/game/app/campaign_progress.h"
#include "tests/game/customer.h"
#include "tests/game/logged_in.h"
#include "tests/game/played_lessons.h"
#include "tests/game/played_level.h"
#include "tests/game/project_config_file.h"

namespace game_analytics {
namespace {

using engine::application::Application;
using stand_ins::phone::LocalNotifications;

// Levels count from zero here and from one in the events: index 6 is reported as level 7. The 0 is
// the server's progress, as the road with two saved games shows, where 6 and 400 become 7 and 401.
// The present and the login reminder have to go before Play can be tapped. Another window may be
// named when one is expected in place of the menu, as AppReview is at index 30.
void EnterMenu(PlayedGame& game, int level_index, const char* window = "MainMenu") {
    app::SetProgress(game, level_index, 0);
    SkipPresent(game);
    SkipLoginReminder(game);
    game.TapOn("StartGame/Play");
    ExpectWindow(game, window);
    game.Run(1);
}

// The tap on the gems waits for the in-app products, since the roads through the shop go on to buy
// there.
void EnterShop(PlayedGame& game) {
    EnterMenu(game, 6);
    WaitForInApps(game);
    game.TapOn("MainMenu/Gems");
    ExpectWindow(game, "Shop");
}

// Taps the first drawn button whose text begins with the given one, at its place on the screen. A
// button that is not drawn throws, so a road stops at the wrong press and not later at a missing
// event.
void PressInDebugMenu(PlayedGame& game, std::string_view text) {
    for (const debug_menu::DrawnControl& control : game.Get<debug_menu::MainSceneDebugMenu>().Drawn())
        if (control.kind == debug_menu::DrawnControl::Kind::Button && control.text.starts_with(text))
            return game.Tap(control.place);
    throw engine::KeyError("the debug menu has no " + std::string(text));
}

// One way through the game. The test hands prepare to PlayedGame for the time before the start,
// then calls walk on the running game, then looks for what is told. Both steps are plain function
// pointers, so the lambdas below cannot capture and must reach everything through their argument.
struct Road {
    const char* name;
    void (*walk)(PlayedGame& game);
    // Regular expressions: the event's name, and its parameters in their order.
    std::vector<std::string> told;
    // Does nothing by default, so a road that needs no preparation leaves it out.
    void (*prepare)(Application& program) = [](Application&) {};
};

// A told entry reads "name: key=value, key=value" and has to match the whole event, hence the ".*"
// where the rest is left open. Neighbouring literals without a comma between them form one entry,
// as bundles_load_end does over two lines, so a lost comma would merge two events into one that
// never matches. The order of entries is free, and other events may lie between them.
const Road roads[]{
    {"StartsTheGame",
     [](PlayedGame&) {},
     {"app_loaded: success=True, error=, duration=[0-9].*",
      "window_activated: scene_name=StartGame, scene_from=, window_type=scene",
      "UpdateAttributes: session_number=1, level_number=1, coins=0, gems=0, is_payer=False",
      "bundles_load_start: bundle_id=common, loading_type=Background, is_download=False, references=, size=0",
      "bundles_load_end: bundle_id=common, duration=[0-9]+.[0-9]{2}, error=, loading_type=Background, "
      "result=success, is_download=False, references=, size=0, free_disk_space=[1-9][0-9]*",
      "cross_promo_campaigns_changed: "}},
    {"IsDrawnIntoTheGroupOfATest",
     [](PlayedGame&) {},
     {"ab_test_started: test_name=shop, segment_name=bold"},
     [](Application& program) {
         // The test has a single group with a distribution of 100, so the draw can end in nothing
         // but "bold". The backend is changed before the start, so the game finds the test in its
         // first configs.
         program.services.Get<stand_ins::backend::Backend>().GetState().Change("base_configs")["ab_tests_config"] =
             engine::ReadJson(R"({"tests": [{"id": "shop", "groups": [{"id": "bold", "distribution": 100}]}]})");
     }},
    {"AllowsNotifications",
     [](PlayedGame& game) { game.TapOn("StandInPanel/Allow"); },
     {"dialog: name=android_notification_permission, result=continue"},
     [](Application& program) { program.services.Get<LocalNotifications>().behaviour.asks_for_permission = true; }},
    {"ComesBackByANotification",
     [](PlayedGame& game) {
         // Set before the player leaves, so that the return a minute later counts as opened by
         // this notification.
         game.Get<LocalNotifications>().behaviour.opened_by = "free_spin";
         game.LeaveFor(engine::TimeSpan::Minutes(1));
     },
     {"app_launched_by_notification: notification_id=free_spin, notification_body=Reminders/Spin_Title"}},
    {"HasPlayedThePreviousEdition",
     [](PlayedGame&) {},
     {"send_pt_id: plumtile_id=pt123, fb_id=987"},
     [](Application& program) {
         // The file holds just this scrap of text and not a real database, and the event must
         // still carry pt123 and 987 from it. Its folder is created first, because the game has
         // not started yet and the folder may be missing.
         const auto database = engine::files::DataFolder() / "jsb.sqlite";
         std::filesystem::create_directories(database.parent_path());
         engine::files::WriteFile(database, R"("pt_uid":"pt123","fb_uid":"987")");
         program.services.Get<app::migration::CocosMigrationManager>().old_database = database;
     }},
    {"TakesTheFirstLesson",
     [](PlayedGame& game) {
         game.TapOn("StartGame/Play");
         // The lesson does not come at once after the tap. From then on each step is carried out
         // as it appears, and the loop ends when WaitForStep finds no further one.
         game.RunUntil([&] { return !LessonOnScreen(game).empty(); });
         while (WaitForStep(game)) DoWhatTheStepAsks(game);
     },
     {"tutorial_step: event_name=Campaign, step_name=core_gameplay_step_0_started",
      "tutorial_step: event_name=Campaign, step_name=core_gameplay_step_0_ended_message_box",
      "tutorial_step_completed: name=rules, step_id=learned"},
     WithLessons},
    {"WinsThreeLevels",
     [](PlayedGame& game) {
         game.TapOn("StartGame/Play");
         // Three rounds are needed because level_ended is expected for level_003, while first_win
         // is already told at level 2. The tap on Next leads from one won level to the following
         // one.
         for (int level = 0; level < 3; ++level) {
             SolveLevel(game);
             game.TapOn("WinLevel/Next");
         }
     },
     {"scenario_activated: scenario_type=Game, last_scenario_type=StartGame",
      "ui_element_registered: window_type=Game, element_id=Hint",
      "level_started: level_type=campaign, level_id=level_001, level_number=1, .*",
      "level_ended: level_type=campaign, level_id=level_003, level_number=3, .*, result=completed, .*",
      "first_win: level_number=2, attempt_number=1, stars=3", "achievement_unlocked: achievement_name=first_sprout"}},
    {"BuysMoreTime",
     [](PlayedGame& game) {
         // No coins and 25 gems. The extra time costs 10, which leaves the 15 that both events
         // report.
         SetMoney(game, 0, 25);
         OpenLevel(game, 13);
         RunOutOfTime(game);
         game.TapOn("TimerExpired/TimeForGems");
     },
     {"soft_purchase: name=Game, currency=Gems, currency_spent=10, currency_after=15",
      "currency_changed: balance=expense, amount=10, balance_before=25, balance_after=15, currency=Gems, .*"}},
    {"WatchesAnAdvertisement",
     [](PlayedGame& game) {
         OpenLevel(game, 13);
         game.Run(10);
         RunOutOfTime(game);
         game.TapOn("TimerExpired/TimeForAd");
         game.TapOn("StandInPanel/Close");
     },
     {"ad_displayed: ad_type=Rewarded, network=Stand-in, creative_identifier=tip, network_placement=solving_tips, "
      "place=LevelContinueWithAdditionalTimeForAd",
      "ad_shown: ad_type=Rewarded, network=Stand-in, network_placement=solving_tips, creative_identifier=tip, "
      "revenue=0.01, place=LevelContinueWithAdditionalTimeForAd, from=TimeExpired, unit=stand-in-rewarded",
      "ad_revenue_paid: ad_type=Rewarded, network=Stand-in, revenue=0.01, "
      "location=LevelContinueWithAdditionalTimeForAd, from=TimeExpired, unit=stand-in-rewarded"}},
    {"BuysGems",
     [](PlayedGame& game) {
         EnterShop(game);
         TapBuy(game, "Gems", "gems_medium");
         game.TapOn("StandInPanel/Buy");
         TakeRewards(game);
     },
     {"popups_completed: ",
      "hard_purchase: id=gems_medium, price=4.99, price_currency=USD, price_number=4.99, sku=numbergrove_gems_medium, "
      "type=Gems, result=True, is_test_purchase=False, is_store_fault=False, store_page=None",
      "purchase: sku=numbergrove_gems_medium, price_number=4.99, price_currency=USD"}},
    {"OpensTheFreeChest",
     [](PlayedGame& game) {
         EnterShop(game);
         TapBuy(game, "Chests", "chest_daily");
         // The chest is free, so no panel asks for a confirmation, and the reward comes in the
         // ChestReward window instead of the default one.
         TakeRewards(game, "ChestReward");
     },
     {"lootbox_opened: count=1, reason=free_daily_chest, name=daily"}},
    {"LooksAtTheOtherGames",
     [](PlayedGame& game) {
         EnterMenu(game, 19);
         game.TapOn("MainMenu/Settings");
         game.TapOn("SettingsMainMenu/Music");
         game.TapOn("SettingsMainMenu/GamesTab");
         game.Run(0.5f);
         // The first card must belong to kite_harbour, which also leads the list in
         // cross_promo_shown. Install is searched for inside that card, so the tap cannot land on
         // another game.
         const auto* const first_card = game.Find("SettingsMainMenu/Cards")->Children()[0];
         game.Tap(game.PlaceOf(*first_card->FindChild("Install")));
         game.Run(1);
         game.TapOn("StandInPanel/Close");
     },
     {"setting_changed: setting_type=music, setting=off",
      "cross_promo_shown: target_app_id=kite_harbour, lantern_words, pebble_pond",
      "cross_promo_clicked: target_app_id=kite_harbour, installed_game=false"}},
    {"LogsInToTheSocialNetwork",
     [](PlayedGame& game) {
         game.TapOn("StartGame/Connect");
         game.TapOn("StandInPanel/Confirm");
     },
     {"profile_login: is_login=True, social_network=Facebook"}},
    {"RatesTheGame",
     [](PlayedGame& game) {
         // The first start is session 1, so two more make this the third. They are added before
         // the menu is entered, where the review window is expected.
         for (int more = 0; more < 2; ++more) game.Get<app::sessions::ISessionNumberStorage>().IncSessionNumber();
         EnterMenu(game, 30, "AppReview");
         game.TapOn("AppReview/Star3");
         game.TapOn("AppReview/Feedback");
     },
     {"app_review: result=continue, star_count=3"}},
    {"ChoosesBetweenTwoSavedGames",
     [](PlayedGame& game) {
         // EnterMenu is of no use here: it sets the server's progress to 0, and this road needs
         // one that differs from the phone's. Tapping Current keeps the phone's level 7, so the
         // choice is told as local_progress.
         app::SetProgress(game, 6, 400);
         SkipPresent(game);
         game.TapOn("StartGame/Play");
         ExpectWindow(game, "ChooseProgress");
         game.TapOn("ChooseProgress/Current");
     },
     {"sync_alert_shown: local_level_number=7, server_level_number=401",
      "sync_alert_answered: name=sync_alert, local_level_number=7, server_level_number=401, choice=local_progress",
      "coins_changed: coins=200"}},
    {"PlaysWithoutTheInternet",
     [](PlayedGame& game) {
         engine::device::SetReachability(engine::device::Reachability::None);
         game.Run(100);
         // The network must come back within the road, as playing_offline tells how long the time
         // without it lasted. The ten seconds after it leave room for that report.
         engine::device::SetReachability(engine::device::Reachability::LocalNetwork);
         game.Run(10);
     },
     {"connection_problem: current_connection_type=disconnected, reason_connection_problem=internet, url=, "
      "connection_type=internet, subtype_error=internet, response_code=0, server_response_code=0, "
      "error=disabled_network, type_request=",
      "playing_offline: duration=[0-9.]+, duration_active=[1-9][0-9]*, version=3.2.30, build_number=1"}},
    {"UnloadsABundleByTheDebugMenu",
     [](PlayedGame& game) {
         game.Run(0.1f);
         // The order matters: each button is looked for among the controls drawn at that moment,
         // so a press has to bring up the next one.
         for (const char* const button : {" ~ ", "Bundles", "Show Windows menu", "Unload QuitGame"})
             PressInDebugMenu(game, button);
     },
     {"bundles_unload_start: bundle_id=CheatMenu Load/Unload, references=[0-9a-f]+",
      "bundles_unload_end: bundle_id=CheatMenu Load/Unload, duration=[0-9]+.[0-9]{2}, error=, result=success, "
      "references=[0-9a-f]+"},
     [](Application&) { WriteProjectConfig(R"({"IsDebugMenuEnabled": true})"); }},
};

// For "coins_changed: coins=200" this gives "coins_changed". A text without a colon comes back
// whole, because substr then runs to the end.
std::string NameOf(const std::string& told) { return told.substr(0, told.find(':')); }

// By the collector, and by the attribution service.
std::vector<std::string> HeardEvents(PlayedGame& game, const std::string& wanted) {
    std::vector<std::string> heard;
    // Generic because the two services keep their parameters in different types. Going through
    // Value turns both into the same texts. An event without parameters ends up as its name, a
    // colon and a space, which is why "popups_completed: " is expected with that space.
    const auto add = [&](const std::string& name, const auto& parameters) {
        if (name != wanted) return;
        std::vector<std::string> texts;
        for (const auto& [key, value] : parameters) texts.push_back(key + "=" + engine::Value(value).As<std::string>());
        heard.push_back(name + ": " + engine::Joined(texts, ", "));
    };
    for (const auto& event : game.Get<stand_ins::collector::Collector>().Events())
        add(event.Name(), event.Parameters());
    for (const auto& event : game.Get<stand_ins::telemetry::AppsFlyer>().events) add(event.name, event.parameters);
    return heard;
}

struct EveryPlayer : testing::TestWithParam<Road> {};

TEST_P(EveryPlayer, IsHeardOfByTheMakers) {
    PlayedGame game(GetParam().prepare);
    GetParam().walk(game);
    // Gives events that are still on their way four more seconds to arrive.
    game.Run(4);
    // The heard events are filtered by name first, so a failure prints just those of the same
    // name, with the parameters they really had. An event heard several times passes if one of
    // them matches.
    for (const std::string& event : GetParam().told)
        EXPECT_THAT(HeardEvents(game, NameOf(event)), testing::Contains(testing::MatchesRegex(event)));
}
// The road's name becomes part of the test's name, so it must be unique and consist of letters and
// digits.
INSTANTIATE_TEST_SUITE_P(Who, EveryPlayer, testing::ValuesIn(roads),
                         [](const auto& road) { return std::string(road.param.name); });

TEST(DescribedEvents, AllHaveARoadButThoseThatNothingSetsOff) {
    using namespace analytics::description;
    PlayedGame game;
    const auto text = game.Get<engine::assets::Assets>().Resource<engine::assets::TextAsset>("Analytics/Events");
    // Starts with what is described and loses what the roads tell, so a newly described event
    // fails this test until a road leads to it. A road to one of the three names below fails it
    // too, until that name leaves the list. The set is sorted, which fixes the order for
    // ElementsAre.
    std::set<std::string> without_road;
    // Descriptions of user attributes count under the shared name UpdateAttributes, whatever their
    // own name is, so one road covers them together.
    for (const EventDescription& event : EventsConfigReader("", nullptr).ReadText(text->text))
        without_road.insert(event.IsUserAttributesEvent ? "UpdateAttributes" : event.Name);
    // Erasing a name that is not in the set does nothing, so several roads may tell the same
    // event.
    for (const Road& road : roads)
        for (const std::string& event : road.told) without_road.erase(NameOf(event));
    // No lesson throws the first, and no window changes the player's name or avatar.
    EXPECT_THAT(without_road, testing::ElementsAre("button_pressed", "player_avatar_changed", "player_name_changed"));
}

} // namespace
} // namespace game_analytics
