// The tab "More games" with the stand-in backend's three games.
#include <gtest/gtest.h>

#include "engine/device/device.h"
#include "game/app/api/localization.h"
#include "game/crosspromo/manager.h"
#include "game/window_layer/badges/notifications.h"
#include "stand_ins/backend/backend.h"
#include "stand_ins/telemetry/apps_flyer.h"
#include "tests/game/app/campaign_progress.h"
#include "tests/game/debug_menu/tester.h"
#include "tests/game/game_analytics/raisers/heard_events.h"

namespace crosspromo {
namespace {

using engine::Dictionary;
using engine::List;
using namespace game_analytics::raisers;
using stand_ins::backend::Backend;

struct MoreGames : testing::Test {
    // Reachability is set by a free function and not on the game, so it outlives the game. Without
    // this reset, the test that sets None would leave later tests in the same process without a
    // network.
    ~MoreGames() override { engine::device::SetReachability({}); }

    IStaticCrossPromoManager& Promo() { return game.Get<IStaticCrossPromoManager>(); }
    bool HasBadge(const std::string& id = "static_cross_promo_notification") {
        return game.Get<window_layer::badges::INotificationsManager>().HasNotification(id);
    }
    // Takes the player to this level, and asks for the campaigns as the main menu does whenever it shows.
    void UpdateAtLevel(int level) {
        // SetProgress counts levels from 0, so level 20 goes in as 19, the number that GoToMenu
        // uses too.
        app::SetProgress(game, level - 1, 0);
        // Validating comes after the new progress, which it judges, and is what lets badges be
        // earned. Then the campaigns are asked for, and the frames that follow give the answer
        // time to arrive.
        Promo().ValidateFeature();
        Promo().UpdateCampaigns();
        game.Run(2);
    }
    // Puts this answer in the backend's place for the campaigns and asks again at level 20, where
    // badges are given. A test may call it repeatedly; the latest answer then counts.
    void Advertise(Dictionary answer) {
        game.Get<Backend>().Add("in.static_crosspromo_projects", Backend::Session::Needed, std::move(answer));
        UpdateAtLevel(20);
    }

    // Opens the main menu at level 20.
    void GoToMenu() {
        app::SetProgress(game, 19, 0);
        game.TapOn("StartGame/Play");
        game.Run(3);
        // Popups can stand in front of the main menu, and each press of back closes one. The limit
        // of ten keeps a menu that never comes from hanging the test.
        for (int popup = 0; popup < 10 && game.TopWindow() != "MainMenu"; ++popup) {
            game.PressBack();
            game.Run(2);
        }
    }
    void OpenTab() {
        game.TapOn("MainMenu/Settings");
        game.TapOn("SettingsMainMenu/GamesTab");
        game.Run(0.5f);
    }
    // The index is the card's present place in the list, not a fixed game: Kite Harbour is card 0
    // at first and card 2 once it is installed. The part must exist, as the result is
    // dereferenced.
    engine::scene::SceneObject& OfCard(int card, const char* part) {
        return *game.Find("SettingsMainMenu/Cards")->Children()[card]->FindChild(part);
    }
    // Answers with the title of the page that the tap has brought up.
    std::string VisitBy(int card, const char* button) {
        // The cards have parts of the same names, so the tap goes to a position instead of a path.
        game.Tap(game.PlaceOf(OfCard(card, button)));
        game.Run(1);
        // Read before the panel is closed, since the title goes away with it.
        const std::string title = game.TextOf("StandInPanel/Title");
        game.SavePicture(std::string("more_games_") + button);
        game.Playtest::TapOn("StandInPanel/Close");
        game.Run(1);
        return title;
    }

    OverheardGame game;
};

TEST_F(MoreGames, GetABadgeAndCanBeInstalledAndOpenedFromTheSettings) {
    // One level too early: the campaigns are asked for, but no badge may come. GoToMenu then moves
    // the player to level 20.
    UpdateAtLevel(19);
    EXPECT_FALSE(HasBadge());
    GoToMenu();
    EXPECT_TRUE(HasBadge());

    OpenTab();
    game.SavePicture("more_games");
    for (const int card : {0, 1, 2}) EXPECT_TRUE(OfCard(card, "Banner").IsActive());
    EXPECT_EQ(VisitBy(0, "Install"), "Kite Harbour");
    const auto& visit = game.Get<stand_ins::telemetry::AppsFlyer>().last_store_visit;
    EXPECT_EQ(visit.app_id, "invalid.plumtile.kite_harbour");
    // The campaign's name ends with the last part of the app id, and the parameter "c" must repeat
    // the whole name.
    EXPECT_THAT(visit.campaign, testing::EndsWith("_crosspromo_static_kite_harbour"));
    EXPECT_THAT(visit.parameters, testing::Contains(testing::Pair("c", visit.campaign)));
    game.PressBack();
    game.Run(2);
    // Having seen the tab is enough to lose the badge. The restart below shows that this is saved.
    EXPECT_FALSE(HasBadge());

    game.Kill();
    game.Start();
    GoToMenu();
    EXPECT_FALSE(HasBadge());
    game.Get<app::localization::ILocalizationModuleFacade>().SetLanguage("German");
    OpenTab();
    EXPECT_TRUE(OfCard(0, "Banner").IsActive());
    EXPECT_EQ(game.Get<Backend>().Count("banners/lantern_words.png"), 0);
    // Installed games are listed last.
    game.Drag(game.PlaceOf(OfCard(1, "Banner")), game.PlaceOf(OfCard(0, "Banner")));
    game.Run(1);
    game.SavePicture("more_games_installed");
    EXPECT_EQ(VisitBy(2, "Open"), "Kite Harbour");
}

TEST_F(MoreGames, HaveNoTabInTheSettingsWithoutANetwork) {
    UpdateAtLevel(4);
    game.Kill();
    // Set between Kill and Start, so the new run has no network from its first frame.
    engine::device::SetReachability(engine::device::Reachability::None);
    game.Start();
    game.Open(window_layer::ScenarioType::SettingsMainMenu);
    // Shows that the window is really open; otherwise the missing tab would prove nothing.
    EXPECT_TRUE(game.Sees("SettingsMainMenu/Options"));
    EXPECT_FALSE(game.Sees("SettingsMainMenu/GamesTab"));
}

TEST_F(MoreGames, GetABadgeOnlyWhenTheyAreNewAndAreForgottenWhenTheBackendRefuses) {
    const auto games = [](const char* a, const char* b) {
        return Dictionary{{"projects", List{Dictionary{{"app_id", a}}, Dictionary{{"app_id", b}}}}};
    };
    Advertise(games("a", "b"));
    // Index 1 is "b". In the next answer "a" is gone, "b" is already viewed and "c" is new, so "c"
    // alone has a badge, and with it the common one that HasBadge() asks for by default.
    Promo().ActiveCampaigns().at(1)->MarkAsViewed();
    Advertise(games("b", "c"));
    EXPECT_TRUE(!HasBadge("a") && !HasBadge("b") && HasBadge("c") && HasBadge());
    // A refusal carries a code and no projects. It drops the campaigns along with the memory of
    // what was viewed, which is why "b" counts as new again below.
    Advertise({{"rc", 7}});
    EXPECT_FALSE(Promo().IsAnyActiveCampaign() || HasBadge());
    Advertise(games("b", "c"));
    EXPECT_TRUE(HasBadge("b"));

    // Taking the events also empties the list, so the second Take hears just what the repeated,
    // unchanged answer raises: nothing.
    EXPECT_FALSE(game.Take(Trigger::StaticCrossPromoCampaignsChanged).empty());
    Advertise(games("b", "c"));
    EXPECT_TRUE(game.Take(Trigger::StaticCrossPromoCampaignsChanged).empty());
}

TEST_F(MoreGames, DoNoHarmWithHostileIdsAndAddresses) {
    // The first project's ids climb out of their folder and its banner names a local file. The
    // second takes the common badge's id as its own, so viewing the games must still clear both
    // meanings of that id.
    Advertise(
        {{"projects", List{Dictionary{{"app_id", "../../x"}, {"bundle_id", "../x"}, {"banner", "file:///dev/zero"}},
                           Dictionary{{"app_id", "static_cross_promo_notification"},
                                      {"banner", std::string(Backend::address) + "/banners/../state.json"}}}}});
    GoToMenu();
    OpenTab();
    EXPECT_FALSE(OfCard(0, "Banner").IsActive() || OfCard(1, "Banner").IsActive());
    EXPECT_EQ(VisitBy(0, "Install"), "A made-up address");
    game.PressBack();
    game.Run(2);
    EXPECT_FALSE(HasBadge());
}

TEST_F(MoreGames, GetNoBadgeWhenALoadedProfileHasSeenThem) {
    UpdateAtLevel(20);
    for (const auto& campaign : Promo().ActiveCampaigns()) campaign->MarkAsViewed();
    auto& manager = game.Get<StaticCrossPromoManager>();
    // Exchanges the saved state of a living manager: it is stopped first and runs again from the
    // new state.
    const auto replace_profile = [&](const core::serialize::IDataRepository& memento) {
        manager.Stop();
        manager.SetMemento(memento);
        manager.Run();
    };
    // Taken before the manager is emptied, while its three campaigns are marked as viewed.
    const auto all_seen = manager.GetMemento();
    replace_profile({});
    EXPECT_FALSE(manager.IsNotificationsAvailable());

    // The present profile has just earned its badges when the other one replaces it.
    manager.ValidateFeature();
    replace_profile(all_seen);
    game.Run(2);
    EXPECT_EQ(Promo().ActiveCampaigns().size(), 3u);
    EXPECT_FALSE(HasBadge());
}

TEST(MoreGamesWithoutAttribution, CanStillBeOpenedInTheStore) {
    PlayedGame game([](engine::application::Application& program) {
        // Set before the game starts, so the library already fails when it is initialised. Both
        // resulting errors are announced before the first frames run.
        program.services.Get<stand_ins::telemetry::AppsFlyer>().behaviour.init_error = "no library";
    });
    game.ExpectError("no library");
    game.ExpectError("appsflyer_app_id");
    game.Run(5);
    game.Get<IStaticCrossPromoManager>().ActiveCampaigns().at(0)->OpenApp();
    game.Run(1);
    EXPECT_EQ(game.TextOf("StandInPanel/Title"), "Kite Harbour");
}

// Adds nothing to Tester; the type gives the test a suite name of its own.
struct MoreGamesDebugPage : debug_menu::Tester {};

TEST_F(MoreGamesDebugPage, AllowsBadgesClearsOneAndOpensAGame) {
    auto& badges = game.Get<window_layer::badges::INotificationsManager>();
    app::SetProgress(game, 19, 0);
    OpenPage("StaticCrossPromo");
    Press("Validate Feature");
    game.Get<IStaticCrossPromoManager>().UpdateCampaigns();
    game.Run(2);
    EXPECT_TRUE(Reads("Is Notifications Available: True"));
    Press("Mark As Viewed");
    // The page's button marks the first campaign alone, so the next one keeps its badge.
    EXPECT_TRUE(!badges.HasNotification("kite_harbour") && badges.HasNotification("pebble_pond"));
    Press("Open App");
    game.Run(1);
    // Opening the store page counts as an installation here, and the page must draw the new state.
    EXPECT_TRUE(Reads("kite_harbour (installed)"));
}

} // namespace
} // namespace crosspromo
