#include "game/screens/api/settings.h"

#include <gtest/gtest.h>

#include "engine/texts/texts.h"
#include "game/events/api/daily_spin.h"
#include "game/events/api/daily_sudoku.h"
#include "game/sound/api/sound_manager.h"
#include "tests/game/logged_in.h"
#include "tests/game/screens/staged_games.h"
#include "tests/game/screens/staged_level.h"

namespace screens {
namespace {

using window_layer::ScenarioType;

// Each is tapped twice: the setting changes, and the knob follows it.
void ExpectSwitches(PlayedGame& game, const std::map<std::string, std::function<bool()>>& settings) {
    for (const auto& [row, is_on] : settings) {
        for (int tap = 0; tap < 2; ++tap) {
            const bool was_on = is_on();
            game.TapOn(row);
            game.Run(0.3f);
            EXPECT_NE(is_on(), was_on) << row;
            const float knob = game.PlaceOf(*game.Find(row + "/Knob")).x - game.PlaceOf(*game.Find(row + "/Track")).x;
            EXPECT_EQ(knob > 0, is_on()) << row;
        }
    }
}

struct GameSettings : testing::Test {
    void Open(bool is_restart_enabled = true) {
        game.Open(ScenarioType::SettingsGame, SettingsGameWindowScenarioModel{staged.level, is_restart_enabled});
    }
    PlayedGame game;
    StagedLevel staged{game};
};

TEST_F(GameSettings, TellWhetherThePlayerContinuesRestartsOrQuits) {
    for (const auto& [button, quit, restart] : {std::tuple("Continue", false, false),
                                                {"Close", false, false},
                                                {"Home", true, false},
                                                {"Restart", false, true}}) {
        Open();
        game.TapOn(std::string("SettingsGame/") + button);
        const auto* const result = game.ResultOf<SettingsGameWindowScenarioResult>();
        ASSERT_TRUE(result) << button;
        EXPECT_EQ(std::pair(result->quit, result->restart), std::pair(quit, restart)) << button;
    }
}

TEST_F(GameSettings, OfferNoRestartOfADailyPuzzleAndTellThatLeavingItEndsTheTry) {
    for (const bool is_daily : {false, true}) {
        Open(/*is_restart_enabled=*/!is_daily);
        EXPECT_EQ(game.TextOf("SettingsGame/Danger"),
                  is_daily ? "If you leave or quit, today's try is over Give up"
                           : "You'll lose everything you've filled in New puzzle Give up");
        game.TapOn("SettingsGame/Continue");
        game.Settle();
    }
}

TEST_F(GameSettings, ChangeSoundsMusicAndTheWayOfPlaying) {
    const auto& sound = game.Get<sound::ISoundManager>();
    Open();
    ExpectSwitches(game, {{"SettingsGame/Sounds", [&] { return sound.IsSoundsEnabled(); }},
                          {"SettingsGame/Music", [&] { return sound.IsMusicEnabled(); }},
                          {"SettingsGame/NumberFirst", [&] { return staged.level->EnterNumbersFirst().Value(); }},
                          {"SettingsGame/RemoveNotes", [&] { return staged.level->AutoRemoveNotes().Value(); }}});
}

TEST_F(GameSettings, ALanguageStaysOnlyAfterDone) {
    Open();
    game.TapOn("SettingsGame/Language");
    game.TapOn("LanguageSettings/German");
    EXPECT_EQ(game.TextOf("LanguageSettings/Done"), "Fertig");
    EXPECT_TRUE(game.Sees("German/Current"));
    EXPECT_FALSE(game.Sees("English/Current"));
    game.PressBack();
    EXPECT_EQ(game.TopWindow(), "SettingsGame");
    EXPECT_EQ(game.TextOf("SettingsGame/Title"), "Paused");

    game.TapOn("SettingsGame/Language");
    game.TapOn("LanguageSettings/Spanish");
    game.TapOn("LanguageSettings/Done");
    game.Run(10);
    EXPECT_EQ(game.TextOf("SettingsGame/Title"), "Pausa");
    staged.level = nullptr;
    staged.flow = nullptr;
    game.Close();
    game.Start();
    EXPECT_EQ(game.World().Part<engine::texts::Texts>().Language(), "Spanish");
}

TEST_F(GameSettings, EveryLanguageHasItsButton) {
    game.Open(ScenarioType::LanguageSettings);
    auto& texts = game.World().Part<engine::texts::Texts>();
    for (const std::string& language : texts.Languages()) {
        game.TapOn("LanguageSettings/" + language);
        EXPECT_EQ(texts.Language(), language);
    }
}

struct MenuSettings : testing::Test {
    void Open() { game.Open(ScenarioType::SettingsMainMenu); }
    engine::scene::SceneObject& Card(int place) { return *game.Find("SettingsMainMenu/Cards")->Children()[place]; }
    bool Shows(int card, const char* part) { return Card(card).FindChild(part)->IsActiveSelf(); }

    PlayedGame game{WithAdsAndGames};
};

TEST_F(MenuSettings, ChangeSettingsLogOutAndLeadToTheStartWindow) {
    LogIn(game);
    Open();
    EXPECT_FALSE(game.Sees("SettingsMainMenu/Tabs"));
    const auto& puzzle = game.Get<events::daily_sudoku::IDailySudokuFacade>();
    const auto& spin = game.Get<events::daily_spin::IDailySpinFacade>();
    ExpectSwitches(game, {{"Options/Music", [&] { return game.Get<sound::ISoundManager>().IsMusicEnabled(); }},
                          {"Options/DailyReminder", [&] { return puzzle.IsNotificationsEnabled(); }},
                          {"Options/SpinReminder", [&] { return spin.IsNotificationsEnabled(); }}});
    game.TapOn("SettingsMainMenu/LogOut");
    EXPECT_FALSE(game.Sees("SettingsMainMenu/LogOut"));
    game.PressBack();
    EXPECT_FALSE(game.ResultOf<SettingsMainMenuWindowScenarioResult>()->is_home);

    Open();
    game.TapOn("SettingsMainMenu/Home");
    EXPECT_TRUE(game.ResultOf<SettingsMainMenuWindowScenarioResult>()->is_home);
}

TEST_F(MenuSettings, OtherGamesStandInOrderAndGetTheirBanners) {
    auto& promo = game.Get<StagedCrossPromo>();
    auto &low = promo.Add("low", 5), &installed = promo.Add("installed", 9), &high = promo.Add("high", 7);
    installed.is_installed = true;
    Open();
    game.TapOn("SettingsMainMenu/GamesTab");
    EXPECT_FALSE(game.Sees("SettingsMainMenu/Options"));
    EXPECT_TRUE(Shows(2, "Open") && !Shows(2, "Install"));
    game.Tap(game.PlaceOf(*Card(0).FindChild("Install")));
    EXPECT_EQ(std::pair(high.opened, low.opened), std::pair(1, 0));

    low.SendBanner();
    game.Step();
    EXPECT_TRUE(Shows(0, "Loading") && !Shows(0, "Banner"));
    EXPECT_TRUE(Shows(1, "Banner") && !Shows(1, "Loading"));

    game.PressBack();
    game.Settle();
    high.SendBanner();
    Open();
    game.TapOn("SettingsMainMenu/GamesTab");
    EXPECT_EQ(game.Find("SettingsMainMenu/Cards")->Children().size(), 3u);
    EXPECT_TRUE(Shows(0, "Banner"));
}

TEST_F(MenuSettings, OpenAlsoWhenABannerHasFailed) {
    game.ExpectError("no banner");
    game.Get<StagedCrossPromo>()
        .Add("other", 1)
        .banner.TryFail(std::make_exception_ptr(engine::StateError("no banner")));
    Open();
    EXPECT_EQ(game.TopWindow(), "SettingsMainMenu");
}

TEST_F(MenuSettings, OtherGamesCountAsViewedOnlyWhenTheirTabWasOpen) {
    const auto& campaign = game.Get<StagedCrossPromo>().Add("other", 1);
    Open();
    game.TapOn("SettingsMainMenu/GamesTab");
    game.TapOn("SettingsMainMenu/OptionsTab");
    EXPECT_TRUE(game.Sees("SettingsMainMenu/Options"));
    EXPECT_EQ(campaign.viewed, 0);
    for (int opening = 0; opening < 2; ++opening) {
        game.PressBack();
        game.Settle();
        EXPECT_EQ(campaign.viewed, 1);
        Open();
    }
}

} // namespace
} // namespace screens
