/*
 * Drives windows of a played game and checks the events that raisers derive from them: scenarios,
 * registered elements, settings, promoted games and the choice between saved games. Most actions
 * are taps on named elements. Where no fitting button is on the screen, the action goes directly
 * to the controller of the current window.
 */
#include "game/sudoku/api/campaign.h"
#include "library/ui_framework/windows/windows_manager.h"
#include "tests/game/customer.h"
#include "tests/game/game_analytics/raisers/heard_events.h"
#include "tests/game/played_level.h"
#include "tests/game/screens/staged_games.h"

namespace game_analytics::raisers {
namespace {

using testing::Contains;
using testing::ElementsAre;
using window_layer::ScenarioType;

// The expected JSON of one switch: "music" and "off" give
// {"setting_type":"music","setting":"off"}.
std::string Setting(const std::string& type, const std::string& state) {
    return R"({"setting_type":")" + type + R"(","setting":")" + state + "\"}";
}

// Skips the button and names the action itself, so it also works for actions that the window on
// top has no element for. There must be a current window.
void DoInTopWindow(std::string_view action, ui_framework::windows::ICustomObject data = {}) {
    ui_framework::windows::WindowsManager::Current().GetCurrentWindowController()->DoAction(action, std::move(data));
}

TEST(WindowRaisers, ReportScenariosElementsAndFinishedPopups) {
    OverheardGame game;
    game.Get<sudoku::campaign::ICampaignGameModeFacade>().ResetToLevel(6);
    SkipPresent(game);
    // Events of the start-up must go, or they could satisfy the `Contains` checks below without
    // the tap.
    game.Forget();
    game.TapOn("StartGame/Play");
    game.Run(3);
    EXPECT_THAT(game.Take(Trigger::ScenarioActivated),
                Contains(testing::StartsWith(R"({"scenario_type":"MainMenu","last_scenario_type":)")));
    EXPECT_THAT(game.Take(Trigger::UiElementRegistered),
                Contains(testing::StartsWith(R"({"window_type":"MainMenu","element_id":")")));
    EXPECT_THAT(game.Take(Trigger::SelfActingScenariosCompleted), Contains("{}"));
}

TEST(WindowRaisers, ReportASwitchsNewStateAndAfterAnotherWindowTheOppositeToo) {
    OverheardGame game;
    OpenLevel(game, 13);
    game.TapOn("Game/Settings");
    for (const std::string row : {"Music", "Music", "Sounds", "NumberFirst", "RemoveNotes"})
        game.TapOn("SettingsGame/" + row);
    // The switches of the level are compared with its state after the taps, so the test does not
    // depend on how they stood before. Music and sound begin switched on.
    EXPECT_THAT(
        game.Take(Trigger::SettingChanged),
        ElementsAre(Setting("music", "off"), Setting("music", "on"), Setting("sound", "off"),
                    Setting("enter_number_first", LevelOnScreen(game).EnterNumbersFirst().Value() ? "on" : "off"),
                    Setting("auto_remove_notes", LevelOnScreen(game).AutoRemoveNotes().Value() ? "on" : "off")));

    // Once another window has been open above the settings, one tap gives two events. Music was
    // left on, so "off" is the new state and "on" the opposite.
    game.TapOn("SettingsGame/Language");
    game.PressBack();
    game.TapOn("SettingsGame/Music");
    EXPECT_THAT(game.Take(Trigger::SettingChanged), ElementsAre(Setting("music", "off"), Setting("music", "on")));

    // Opening the settings anew ends the doubling: the tap turns music from off to on and gives
    // that event alone.
    game.PressBack();
    game.TapOn("Game/Settings");
    game.TapOn("SettingsGame/Music");
    EXPECT_THAT(game.Take(Trigger::SettingChanged), ElementsAre(Setting("music", "on")));
}

TEST(WindowRaisers, ReportReminderSwitchesAndClicksOnOtherGames) {
    OverheardGame game(screens::WithAdsAndGames);
    auto& promo = game.Get<screens::StagedCrossPromo>();
    promo.Add("chess", 1);
    // The installed game has an Open button in place of Install, and its click is reported with
    // `installed_game` as the text "true".
    promo.Add("words", 2).is_installed = true;
    game.Open(ScenarioType::SettingsMainMenu);
    game.TapOn("Options/DailyReminder");
    game.TapOn("Options/SpinReminder");
    EXPECT_THAT(game.Take(Trigger::SettingChanged),
                ElementsAre(Setting("daily_sudoku_notification", "off"), Setting("spin_notification", "off")));

    game.TapOn("SettingsMainMenu/GamesTab");
    game.TapOn("Cards/Install");
    game.TapOn("Cards/Open");
    // A click that carries the text "ended" adds no event, so only the two taps before it are
    // expected.
    DoInTopWindow("StaticCrossPromoCardButtonClicked", ui_framework::windows::ICustomObject("ended"));
    game.TapOn("SettingsMainMenu/OptionsTab");
    EXPECT_THAT(game.Take(Trigger::StaticCrossPromoShown), ElementsAre(R"({"target_app_id":"chess, words"})"));
    EXPECT_THAT(game.Take(Trigger::StaticCrossPromoClicked),
                ElementsAre(R"({"target_app_id":"chess","installed_game":"false"})",
                            R"({"target_app_id":"words","installed_game":"true"})"));
}

// Any window will do in the place of the one that asks.
TEST(WindowRaisers, ReportTheChoiceBetweenTwoSavedGames) {
    OverheardGame game;
    game.Get<sudoku::campaign::ICampaignGameModeFacade>().ResetToLevel(6);
    // Thrown by hand, this is enough for the raiser to report the window as shown.
    game.Bus().ThrowEvent(Trigger::WindowActivated,
                          {{"scene_name", "ChooseProgress"}, {"scene_from", "MainMenu"}, {"window_type", "popup"}});
    // The first three actions map to "help", "server_progress" and "local_progress". "Other" is no
    // known choice and gives no event.
    for (const std::string button : {"Support", "SelectMaxMsNo", "SelectCurrent", "Other"})
        DoInTopWindow("ChooseProgress" + button + "ButtonClicked");

    // `ResetToLevel(6)` is reported as level 7.
    const std::string levels = R"("local_level_number":7,"server_level_number":1)";
    const auto chosen = [&](const std::string& choice) {
        return R"({"name":"sync_alert",)" + levels + R"(,"choice":")" + choice + "\"}";
    };
    EXPECT_THAT(game.Take(Trigger::ChooseProgressWindowShown), ElementsAre("{" + levels + "}"));
    EXPECT_THAT(game.Take(Trigger::ChooseProgressWindowButtonClicked),
                ElementsAre(chosen("help"), chosen("server_progress"), chosen("local_progress")));
}

} // namespace
} // namespace game_analytics::raisers
