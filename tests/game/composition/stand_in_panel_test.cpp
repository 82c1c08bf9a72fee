// The panel that stands in for windows of other companies, shown over the real game.
#include <gmock/gmock.h>

#include "engine/device/device.h"
#include "engine/graphics/screen.h"
#include "engine/input/input.h"
#include "engine/texts/texts.h"
#include "game/screens/api/loading.h"
#include "stand_ins/panel/browser.h"
#include "stand_ins/panel/panel.h"
#include "tests/game/played_level.h"

namespace stand_ins::panel {
namespace {

using engine::Task;
using engine::input::Input;
using testing::ElementsAre;

// "StandIns/Cancel" is a key that the panel translates, while "Buy" is shown as it stands. The
// first text of a button is its name, by which tests tap it and which the answer returns.
Page Purchase(std::string title = "A bag of coins") {
    return {.service = "Store",
            .title = std::move(title),
            .text = "No money is taken.",
            .rows = {{.picture = "icons/coin", .title = "Price", .aside = "$1.99"}},
            .buttons = {{"Cancel", "StandIns/Cancel"}, {"Buy", "Buy", Role::Main}}};
}

// Asks for the page and waits until it is shown.
Task<Answer> ShowPage(PlayedGame& game, Page page) {
    const Task<Answer> answer = game.Get<Panel>().Show(std::move(page));
    // The panel opens while the game runs, so the page can't be seen right after `Show`. This
    // tenth of a second counts towards the times of buttons.
    game.Run(0.1f);
    return answer;
}

TEST(StandInPanel, TellsWhichButtonWasTapped) {
    PlayedGame game;
    game.World().Part<engine::texts::Texts>().SetLanguage("German");
    const auto answer = ShowPage(game, Purchase());
    // The button that has a key appears in German and the texts of the page stay unchanged.
    EXPECT_EQ(game.TextOf("StandInPanel"),
              "ATTRAPPE Store A bag of coins No money is taken. Price $1.99 Abbrechen Buy");
    game.SavePicture("stand_ins/purchase");
    game.TapOn("StandInPanel/Buy");
    EXPECT_EQ(answer.Result().button, "Buy");
    EXPECT_FALSE(game.Sees("StandInPanel"));
}

TEST(StandInPanel, LiesAboveTheLoadingScreenAndTheCover) {
    // The start-up is left unfinished, so that the page is asked for while the loading screen is
    // still there.
    PlayedGame game({}, PlayedGame::StartUp::Watch);
    const auto at_the_start = game.Get<Panel>().Show(Purchase());
    game.RunUntil([&] { return game.Sees("StandInPanel"); });
    ASSERT_TRUE(game.Sees("StartUp/Loading"));
    game.SavePicture("stand_ins/over_loading");
    game.TapOn("StandInPanel/Buy");
    EXPECT_TRUE(at_the_start.IsDone());

    game.FinishStartUp();
    game.Get<screens::ILoadingScreenWindowController>().Show();
    game.Run(1);
    const auto over_the_cover = ShowPage(game, Purchase());
    ASSERT_TRUE(game.Sees("Cover"));
    game.TapOn("StandInPanel/Buy");
    EXPECT_TRUE(over_the_cover.IsDone());
}

TEST(StandInPanel, PausesTheLevelAndKeepsTapsAndKeysFromIt) {
    PlayedGame game;
    OpenLevel(game, 13);
    auto& level = LevelOnScreen(game);
    Input& input = game.World().Part<Input>();
    // This finger touches its button before the panel opens.
    input.Press(game.PlaceOf(*game.Find("Game/Notes")));
    game.Step();
    // The finger is still down on the notes button. It must not count as a tap on it, neither now
    // nor after the panel has closed.
    const auto answer = ShowPage(game, Purchase());
    const auto time = level.TimerController().TimeToPlay();
    const auto cells = UnsolvedCells(game);
    // Each of these would change the level if it got through: the notes button, an empty cell, the
    // right number for it and a key. The unchanged cells and draft mode are checked after the
    // panel has closed.
    game.Tap(game.PlaceOf(*game.Find("Game/Notes")));
    game.Tap(PlaceOfCell(game, cells[0]));
    game.Tap(game.PlaceOf(*game.Find("Game/Tray/" + engine::ToText(SolutionOf(game, cells[0])))));
    game.Type("7");
    EXPECT_EQ(input.TypedText(), "");
    game.Run(5);
    // Five seconds pass without the level's clock moving. It counts down, so the smaller value at
    // the end shows that it goes on after the panel has closed.
    EXPECT_EQ(level.TimerController().TimeToPlay(), time);

    game.PressBack();
    EXPECT_TRUE(answer.Result().IsCancelled());
    game.Run(2.1f);
    EXPECT_EQ(game.TopWindow(), "Game");
    EXPECT_FALSE(level.IsDraft().Value());
    EXPECT_EQ(UnsolvedCells(game), cells);
    EXPECT_LT(level.TimerController().TimeToPlay(), time);
}

TEST(StandInPanel, AFingerThatWasDownBeforeItOpenedPressesNothingAfterwards) {
    PlayedGame game;
    Input& input = game.World().Part<Input>();
    input.Press(game.PlaceOf(*game.Find("StartGame/Play")));
    game.Step();
    ShowPage(game, Purchase()).Detach();
    game.PressBack();
    // The finger goes up over the button where it went down, which would normally be a tap. The
    // start window must still be on top, so the press was dropped when the panel opened.
    input.Release();
    game.Run(2);
    EXPECT_EQ(game.TopWindow(), "StartGame");
}

Task<> ShowTwo(Panel& panel) {
    co_await panel.Show(Purchase("first"));
    // Asked for only when the first page has been answered, so it lines up behind pages that were
    // already waiting then.
    co_await panel.Show(Purchase("from the answer"));
}

TEST(StandInPanel, PagesAreShownInOrderAndTheGameWaitsForAllOfThem) {
    PlayedGame game;
    Panel& panel = game.Get<Panel>();
    const Task<> two = ShowTwo(panel);
    Page second = Purchase("second");
    // Runs when the second page appears. By then the first has been answered and "from the answer"
    // is already waiting, so this page comes last.
    second.on_shown = [&] { panel.Show(Purchase("from being shown")).Detach(); };
    ShowPage(game, second).Detach();
    const float time = game.World().Time();
    std::vector<std::string> titles;
    // The limit of 9 ends the loop if pages kept coming. Four are expected.
    while (panel.IsBusy() && titles.size() < 9) {
        // The time of the world must not advance between two pages either, or the game would move
        // on for a moment.
        EXPECT_EQ(game.World().Time(), time);
        titles.push_back(game.TextOf("StandInPanel/Title"));
        game.PressBack();
    }
    EXPECT_THAT(titles, ElementsAre("first", "second", "from the answer", "from being shown"));
    EXPECT_TRUE(two.IsDone());
    EXPECT_EQ(game.TopWindow(), "StartGame");
}

TEST(StandInPanel, APageThatFailsIsCancelledAndTheNextOneIsShown) {
    PlayedGame game;
    game.ExpectError("stumbled");
    // The exception comes from the page's own callback. It has to be logged and to count as a
    // cancelled page, because a queue that stopped here would leave the next caller waiting.
    const auto failed = game.Get<Panel>().Show({.on_shown = [] { throw engine::StateError("stumbled"); }});
    ShowPage(game, Purchase()).Detach();
    EXPECT_TRUE(failed.Result().IsCancelled());
    EXPECT_TRUE(game.Sees("StandInPanel/Buy"));
}

TEST(StandInPanel, TheProgramCanBeClosedWhileItIsOpenAndKeepsTheLevel) {
    PlayedGame game;
    OpenLevel(game, 13);
    // All but one of the open cells are solved, so the board that is compared after the restart
    // differs clearly from a fresh one.
    SolveLevel(game, int(UnsolvedCells(game).size()) - 1);
    const auto cells = UnsolvedCells(game);
    const Task<> two = ShowTwo(game.Get<Panel>());
    const auto waiting = ShowPage(game, Purchase());
    game.Close();
    // One page was open and another waiting. Closing must not make up answers for them: code that
    // waits for one would go on in a game that is being taken apart.
    EXPECT_FALSE(two.IsDone() || waiting.IsDone());

    game.Start();
    game.TapOn("StartGame/Continue");
    WaitForBoard(game);
    EXPECT_EQ(UnsolvedCells(game), cells);
}

TEST(StandInPanel, TheWaitForAButtonStopsWhileThePlayerIsAway) {
    PlayedGame game;
    const auto answer =
        ShowPage(game, {.service = "Advertisement",
                        .title = "The last free cell",
                        .picture = "icons/bulb",
                        .text = "When a row has one empty cell left, the number that is missing goes there.",
                        .buttons = {{.name = "Skip", .text = "Skip ({seconds})", .until_seconds = 5},
                                    {.name = "Collect", .text = "Collect", .role = Role::Main, .from_seconds = 5}}});
    game.Run(1);
    game.LeaveFor(engine::TimeSpan::Seconds(60));
    // 0.1 s in `ShowPage` and 1 s here make 1.1 s, and the minute away does not count. The
    // remaining 3.9 s are shown as 4.
    EXPECT_EQ(game.TextOf("StandInPanel/Buttons"), "Skip (4)");
    game.SavePicture("stand_ins/tip");
    game.Run(4);
    // After 5.1 s the button that lasts until 5 has gone and the one that begins at 5 has taken
    // its place.
    EXPECT_EQ(game.TextOf("StandInPanel/Buttons"), "Collect");
    game.TapOn("StandInPanel/Collect");
    // The 5.1 s plus the time that the tap itself takes. The tolerance still rules out that the
    // minute away was counted.
    EXPECT_NEAR(answer.Result().seconds, 5.3, 0.2);
}

TEST(StandInPanel, TheMainButtonWaitsForAChoice) {
    PlayedGame game;
    const auto answer = ShowPage(game, {.service = "Social network",
                                        .title = "Who gets a gift?",
                                        .rows = {{.picture = "avatars/bear", .title = "Bruno", .is_chosen = true},
                                                 {.picture = "avatars/smile", .title = "Sunny", .text = "Level 14"},
                                                 {.picture = "avatars/bear", .title = "Berta", .is_faint = true}},
                                        .kind_of_rows = Rows::ToChoose,
                                        .buttons = {{"Cancel", "StandIns/Cancel"}, {"Send", "Send", Role::Main}}});
    game.SavePicture("stand_ins/friends");
    // The first tap takes back the choice of row 0, so "Send" has nothing to send and must leave
    // the page open. Rows 2 and 1 are chosen next, and the second "Send" closes it.
    for (const char* const name : {"Row0", "Send", "Row2", "Row1", "Send"})
        game.TapOn(std::string("StandInPanel/") + name);
    // The answer lists rows by position, not in the order of the taps. Row 2 is faint but can be
    // chosen all the same.
    EXPECT_THAT(answer.Result().chosen, ElementsAre(1, 2));
}

TEST(StandInPanel, ALongPageScrollsInsideTheSafeAreaAndItsRowsUnfold) {
    PlayedGame game;
    auto& screen = game.World().Part<engine::graphics::Screen>();
    // The area begins at 200 and is 1500 high, so it ends at 1700. Heights grow upwards: the mark
    // at the top must be below 1700 and the close button above 200.
    screen.SetSafeArea({0, 200, 1080, 1500});
    Page page{.service = "Help desk", .title = "Questions and answers", .kind_of_rows = Rows::Folded};
    const std::string reply = "On this device, after every move. Nothing of it is sent to anybody else.";
    page.rows.assign(20, {.title = "Where is my progress kept, and who can see it?", .text = reply});
    ShowPage(game, page).Detach();
    EXPECT_FALSE(game.Sees("StandInPanel/Row1/Detail"));
    game.TapOn("StandInPanel/Row1");
    EXPECT_EQ(game.TextOf("StandInPanel/Row1/Detail"), reply);
    game.SavePicture("stand_ins/questions");
    const auto height_of = [&](const std::string& name) { return game.PlaceOf(*game.Find("StandInPanel/" + name)).y; };
    EXPECT_LT(height_of("Mark"), 1700);
    EXPECT_GT(height_of("Close"), 200);

    const float at_first = height_of("Row0");
    game.World().Part<Input>().TurnWheel({0, -2});
    game.Step();
    // Turning the wheel down moves the rows up, so the height of the first one grows.
    EXPECT_GT(height_of("Row0"), at_first + 100);
    // Each drag moves the finger up by 800, together 3200, to bring the end of the list into view.
    // The two seconds after it let the scrolling come to rest before the tap.
    for (int drags = 0; drags < 4; ++drags) game.Drag({540, 600}, {540, 1400});
    game.Run(2);
    game.TapOn("StandInPanel/Row19");
    EXPECT_TRUE(game.Sees("StandInPanel/Row19/Detail"));
}

TEST(StandInPanel, ShowsMadeUpAddressesAndLeavesRealOnesToTheBrowser) {
    PlayedGame game;
    std::string opened_by;
    const auto opener = [&](const char* name) { return [&opened_by, name](const std::string&) { opened_by = name; }; };
    // The assignment leaves a text that is not empty, so the result is true, which tells the
    // caller that the address was opened.
    engine::device::SetAddressOpener([&](const std::string&) { return !(opened_by = "the browser").empty(); });
    game.Get<Browser>().AddPage("club", opener("club"));
    // This path lies below "club", so both pages fit it. The cases expect the more exact one to
    // win, while other paths below "club" still go to "club".
    game.Get<Browser>().AddPage("club/rules", opener("rules"));
    game.Get<Browser>().AddStorePage("some.game", opener("some game"));
    const std::pair<const char*, const char*> cases[]{
        {"https://www.numbergrove.invalid/club/news", "club"},
        {"HTTPS://Links.NumberGrove.INVALID/club/rules?lang=de", "rules"},
        {"https://www.numbergrove.invalid?from=/club", "A made-up address"},
        {"market://details?id=some.game&referrer=grove", "some game"},
        {"https://play.google.com/store/apps/details?id=some.game", "some game"},
        {"https://play.google.com/store/apps/details?id=some.game.two", "Not in any store"},
        {"https://example.com/club/numbergrove.invalid", "the browser"}};
    for (const auto& [address, expected] : cases) {
        opened_by = "";
        EXPECT_TRUE(engine::device::OpenAddress(address));
        game.Step();
        // Either a callback has set `opened_by` or the panel shows a title, and the other text is
        // empty. Comparing the sum therefore also notices when both happen.
        EXPECT_EQ(opened_by + game.TextOf("StandInPanel/Title"), expected) << address;
        if (game.Sees("StandInPanel/Row0")) game.SavePicture("stand_ins/address");
        // A page left open would still be there in the next case and add its title to the result.
        if (game.Sees("StandInPanel")) game.TapOn("StandInPanel/Close");
    }
}

} // namespace
} // namespace stand_ins::panel
