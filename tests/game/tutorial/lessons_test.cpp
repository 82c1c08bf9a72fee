// The lessons that the game comes with. With LONG_RUNS each step is drawn into build/pictures/lessons.
#include <gmock/gmock.h>

#include "engine/device/device.h"
#include "engine/graphics/screen.h"
#include "game/app/api/migration.h"
#include "game/economy/api/booster_configs.h"
#include "game/economy/api/boosters.h"
#include "game/game_foundation/features_activator/features.h"
#include "game/shop/api/free_products.h"
#include "game/shop/api/store.h"
#include "game/shop/api/store_manager.h"
#include "game/sudoku/api/board.h"
#include "game/sudoku/api/campaign.h"
#include "game/sudoku/api/module.h"
#include "game/tutorial/steps/step_controller.h"
#include "game/tutorial/views/step_view.h"
#include "library/ui_framework/navigation/navigation_manager.h"
#include "stand_ins/store/store.h"
#include "tests/game/customer.h"
#include "tests/game/played_lessons.h"
#include "tests/game/played_level.h"

namespace tutorial {
namespace {

using economy::boosters::BoosterType;
using economy::boosters::IBoosterStorageFacade;
using engine::Rectangle;
using graph::CustomEventTriggerType;
using stand_ins::store::StoreOutcome;
using steps::TutorialGraphScenarioController;
using sudoku::campaign::ICampaignGameModeFacade;
using testing::ElementsAre;
using Bus = game_foundation::custom_events::ICustomEventsManager;

// The result of the search is used without a check, so the id must be one of Lessons().
const Lesson& Named(const std::string& id) { return *std::ranges::find(Lessons(), id, &Lesson::id); }

// Does what each step asks until no step comes any more. It does not stop at the end of one
// lesson: a lesson that follows at once is played too. The limit of 20 taps ends the loop if a
// step keeps coming back.
void FollowLessons(PlayedGame& game) {
    for (int taps = 0; taps < 20 && WaitForStep(game); ++taps) {
        DoWhatTheStepAsks(game);
        game.Settle(); // the window that the tap opens may have a lesson
    }
}

// Checks all that a lesson may hold: its own view, the blocker over the screen, the back key, the
// save lock and, with a level open, the settings button and the clock.
void ExpectNothingLocked(PlayedGame& game) {
    game.Run(0.5f);
    EXPECT_EQ(LessonOnScreen(game), "");
    EXPECT_FALSE(game.Sees("Blocker"));
    EXPECT_TRUE(game.Get<window_layer::IDeviceBackButtonController>().IsBackButtonEnabled());
    EXPECT_FALSE(game.Get<app::saving::ITransactionsStorage>().TransactionIsActive());
    // Other windows have no clock, so the check ends here for them.
    if (game.TopWindow() != "Game") return;
    WaitForBoard(game);
    EXPECT_TRUE(game.Sees("Game/Settings"));
    const std::string time = game.TextOf("Game/Timer");
    // The clock shows whole seconds, so 2.1 seconds are sure to change its text if it runs.
    game.Run(2.1f);
    EXPECT_NE(game.TextOf("Game/Timer"), time) << "the clock stands";
}

// Follows a new player from the first step to the window after the first win. The clock must stand
// during the lessons and go on after them.
TEST(Lessons, TeachANewPlayerTheRulesWhileTheClockStands) {
    PlayedGame game(WithLessons);
    std::vector<std::string> told;
    const auto events = game.Get<Bus>().CustomEvent.Subscribe([&](const auto& event, auto&) {
        if (event.event_type == CustomEventTriggerType::TutorialStepDetailed)
            told.push_back(event.params->Find("step_name")->template As<std::string>());
    });
    BeginLesson(game, Named("core_gameplay"));
    EXPECT_FALSE(game.Sees("Game/Settings"));
    const std::string time = game.TextOf("Game/Timer");
    // More than three minutes pass without a tap. The time read before is compared after the
    // lessons, so neither this wait nor the steps may count.
    game.Run(200);
    // Nothing else takes a tap.
    game.Tap(game.PlaceOf(*game.Find("Game/Tray/1")));
    // The tap on a number of the tray did nothing: all six open cells are still unsolved. The
    // lessons then fill three of them, and 2, 5 and 7 are left to the player.
    EXPECT_EQ(UnsolvedCells(game).size(), 6u);

    FollowLessons(game);
    EXPECT_EQ(game.TextOf("Game/Timer"), time);
    EXPECT_THAT(UnsolvedCells(game), ElementsAre(2, 5, 7));
    ExpectNothingLocked(game);
    SolveLevel(game);
    game.TapOn("WinLevel/Next");
    game.Run(3);
    ExpectNothingLocked(game);

    // ASSERT and not EXPECT, because the lines below index into the list and must not run if it is
    // shorter.
    ASSERT_EQ(told.size(), 16u);
    EXPECT_THAT(std::vector(told.begin() + 1, told.begin() + 4),
                ElementsAre("core_gameplay_step_0_ended_message_box", "core_gameplay_step_1_started",
                            "core_gameplay_step_1_ended_Tutorial_Cell_View_13"));
    // The lesson about columns has followed without any request from the test, so its events stand
    // in the same list.
    EXPECT_EQ(told[6], "rules_column_step_0_started");
}

// Adds up all types, so the caller does not need to know which booster a lesson gives or uses.
int BoostersCount(PlayedGame& game) {
    int count = 0;
    for (const BoosterType type : economy::boosters::BoosterUtils::AllBoosterTypes)
        count += game.Get<IBoosterStorageFacade>().GetAmount(type);
    return count;
}

// One game goes through all lessons in the order of the list, so a lesson must also work after all
// those before it. Levels that no lesson needs are completed through the campaign instead of being
// played.
TEST(Lessons, ComeEachAtItsMomentToAPlayerWhoOnlyFollowsTheHand) {
    PlayedGame game(WithLessons);
    game.TapOn("StartGame/Play");
    for (const Lesson& lesson : Lessons()) {
        SCOPED_TRACE(lesson.id);
        // MaxLevelIndex counts from zero and level_number from one: with index 2 the player is at
        // level 3, so a lesson for level 4 needs one more completed level.
        if (game.Get<ICampaignGameModeFacade>().MaxLevelIndex() + 1 < lesson.level_number) {
            // The levels between are not played.
            if (game.TopWindow() == "Game") game.Get<Bus>().ThrowEvent(CustomEventTriggerType::SudokuGameStopRequest);
            game.Settle(); // else the level is there to be continued
            game.Kill();
            game.Start();
            // Fetched after Start, because the restart makes the services anew.
            auto& reached = game.Get<ICampaignGameModeFacade>();
            while (reached.MaxLevelIndex() + 1 < lesson.level_number) reached.CompleteCurrentLevel(500, 3, 100);
        }
        // A lesson may already have begun by itself after the one before it. Going to its window
        // is needed only if none is shown.
        if (LessonOnScreen(game).empty()) GoToWindowOf(game, lesson);
        const int boosters_before = BoostersCount(game);
        for (int step = 0; step < lesson.steps_count; ++step) {
            ASSERT_TRUE(WaitForStep(game));
            // Asked at each step, so that another lesson that pushes itself in is noticed at once
            // and not at the end.
            ASSERT_EQ(LessonOnScreen(game), lesson.id);
            DoWhatTheStepAsks(game);
        }
        EXPECT_TRUE(game.Get<TutorialGraphScenarioController>().IsStepCompleted(lesson.id));
        EXPECT_LE(lesson.steps_count, 5);
        game.Run(0.5f);
        // The lesson has the player use a booster. If it did not give one first, the sum would now
        // be smaller than before.
        if (lesson.window == "Game") EXPECT_GE(BoostersCount(game), boosters_before) << "the try was not free";
    }
    // Left by the last lessons: cell 15 holds two notes, and the notes mode is switched off again.
    EXPECT_THAT(LevelOnScreen(game).Board().Cell(15).numbers, ElementsAre(2, 6));
    EXPECT_FALSE(LevelOnScreen(game).IsDraft().Value());
    ExpectNothingLocked(game);
}

// Calls the check once for each step of each lesson and names both in a failure. The checks make
// their own game each time, so no progress passes from one step to the next.
void ForEachStep(const std::function<void(const Lesson&, int step)>& check) {
    for (const Lesson& lesson : Lessons()) {
        for (int step = 0; step < lesson.steps_count; ++step) {
            SCOPED_TRACE(lesson.id + ", step " + engine::ToText(step));
            check(lesson, step);
        }
    }
}

// A skip counts as completing the lesson and has to survive the kill: after the restart the player
// goes to the window where the lesson would come, and it stays away.
TEST(Lessons, AreGoneForGoodWithOneTapOnSkipAtAnyStep) {
    ForEachStep([](const Lesson& lesson, int step) {
        PlayedGame game(WithLessons);
        BeginLesson(game, lesson, step);
        SkipStep(game);
        ExpectNothingLocked(game);
        game.Kill();
        game.Start();
        GoToWindowOf(game, lesson);
        EXPECT_EQ(LessonOnScreen(game), "");
    });
}

// The opposite of the skip: a lesson that was cut off is not completed and must come back. The
// level may have been saved half way through it, so the repeated lesson has to cope with a board
// that it has already changed.
TEST(Lessons, AreRepeatedWhenTheProgramIsKilledAtAnyStep) {
    ForEachStep([](const Lesson& lesson, int step) {
        PlayedGame game(WithLessons);
        BeginLesson(game, lesson, step);
        game.Run(12); // until the level is saved
        game.Kill();
        game.Start();
        GoToWindowOf(game, lesson);
        EXPECT_EQ(LessonOnScreen(game), lesson.id);
        FollowLessons(game);
        ExpectNothingLocked(game);
        // That of the cell check begins with a wrong number.
        if (lesson.window == "Game" && lesson.id != "booster_cell_check") {
            // UnsolvedCells also gives cells that are empty or hold notes, and these are allowed.
            // A cell that is filled, not a draft and still unsolved can only hold a wrong number.
            for (const int cell : UnsolvedCells(game)) {
                const auto content = LevelOnScreen(game).Board().Cell(cell);
                EXPECT_TRUE(!content.IsFilled() || content.is_draft) << "a wrong number in cell " << cell;
            }
        }
        // The second restart shows that the completion itself was saved, not just remembered by
        // the running game.
        game.Kill();
        game.Start();
        EXPECT_TRUE(game.Get<TutorialGraphScenarioController>().IsStepCompleted(lesson.id));
    });
}

// Breaks into a lesson on the board and one on the map with each kind of interruption. The same
// window and the same lesson must be there afterwards, and the lesson can be played to its end.
TEST(Lessons, GoOnAfterAnInterruption) {
    using ui_framework::navigation::NavigationManager;
    const std::map<std::string, std::function<void(PlayedGame&)>> interruptions{
        {"the player leaves", [](PlayedGame& game) { game.LeaveFor(engine::TimeSpan::Seconds(600)); }},
        {"the connection is lost",
         [](PlayedGame& game) {
             engine::device::SetReachability(engine::device::Reachability::None);
             game.Run(30);
         }},
        {"a payment comes late",
         [](PlayedGame& game) {
             WaitForInApps(game);
             // The store answers without a dialog and defers the outcome, so the purchase is still
             // open when the call returns. The 20 seconds below let the game run on with it.
             game.Get<stand_ins::store::Store>().behaviour = {.asks_player = false, .outcome = StoreOutcome::Deferred};
             game.Get<shop::IStoreFacade>()
                 .StoreManager()
                 ->Get("gems_small")
                 ->PurchaseMethods()[0]
                 ->InitiatePurchase({});
             game.Run(20);
         }},
        {"a popup comes", [](PlayedGame& game) {
             // The popup lies over the window of the lesson, and closing it must bring the lesson
             // back.
             NavigationManager::Current().AddScenario("QuitGame");
             game.TapOn("QuitGame/Close");
         }}};
    for (const auto& [name, interrupt] : interruptions) {
        for (const char* const id : {"core_gameplay", "map"}) {
            SCOPED_TRACE(name + " in " + id);
            PlayedGame game(WithLessons);
            // Begins at the second step, so that a lesson which started over or lost its place
            // after the interruption would have something to lose.
            BeginLesson(game, Named(id), 1);
            interrupt(game);
            EXPECT_EQ(game.TopWindow(), Named(id).window);
            EXPECT_EQ(LessonOnScreen(game), id);
            FollowLessons(game);
            // The lessons on the first board leave three cells to the player, the same number as
            // without an interruption.
            if (game.TopWindow() == "Game") EXPECT_EQ(UnsolvedCells(game).size(), 3u);
            ExpectNothingLocked(game);
        }
    }
}

// The level is stopped from outside while a step waits for a tap on it. The lesson must go with
// its window instead of keeping its locks.
TEST(Lessons, EndWhenTheirWindowCloses) {
    PlayedGame game(WithLessons);
    BeginLesson(game, Named("core_gameplay"), 1);
    game.Get<Bus>().ThrowEvent(CustomEventTriggerType::SudokuGameStopRequest);
    game.Run(3);
    ExpectNothingLocked(game);
}

// Wins the level before that one, with all lessons before it learned, and presses "Next level".
void GoOnToLevel(PlayedGame& game, int level_number) {
    // The comparison is strict: lessons of the level itself stay open, and they are the ones that
    // the callers look for.
    for (const Lesson& earlier : Lessons())
        if (earlier.level_number < level_number) game.Get<TutorialGraphScenarioController>().CompleteStep(earlier.id);
    // OpenLevel counts from zero and the level before is wanted. For level 10 that is index 8,
    // which the player sees as level 9.
    OpenLevel(game, level_number - 2);
    SolveLevel(game);
    game.TapOn("WinLevel/Next");
    game.Run(3);
}

// The button normally leads to the start window of the next level. At a level with a lesson in the
// menu it must lead there instead. 6 and 15 are the counterexamples without a lesson.
TEST(Lessons, InTheMenuReachAPlayerWhoAlwaysPressesNextLevel) {
    const std::pair<int, std::string> stops[]{{4, "map"},           {5, "free_chest"},   {6, ""},
                                              {10, "daily_puzzle"}, {14, "daily_wheel"}, {15, ""}};
    for (const auto& [level_number, lesson] : stops) {
        SCOPED_TRACE(level_number);
        PlayedGame game(WithLessons);
        // The present would otherwise come first and keep the lesson back, as the test about
        // popups shows.
        SkipPresent(game);
        GoOnToLevel(game, level_number);
        EXPECT_EQ(LessonOnScreen(game), lesson);
        EXPECT_EQ(game.TopWindow(), lesson.empty() ? "StartLevel" : "MainMenu");
    }
}

// No lesson is completed here, but the player is far beyond them all. They must not pull such a
// player into the menu.
TEST(Lessons, LetAPlayerWhoIsPastThemGoOnToTheNextLevel) {
    PlayedGame game(WithLessons);
    SkipPresent(game);
    OpenLevel(game, 59);
    SolveLevel(game);
    game.TapOn("WinLevel/Next");
    ExpectWindow(game, "StartLevel");
}

// The present is not skipped this time, so its popup is on top and the lesson has to wait until it
// is gone.
TEST(Lessons, InTheMenuComeAfterThePopups) {
    PlayedGame game(WithLessons);
    GoOnToLevel(game, 10);
    EXPECT_EQ(game.TopScenario(), "OneTimeReward");
    EXPECT_EQ(LessonOnScreen(game), "");
    GoToWindowOf(game, Named("daily_puzzle"));
    EXPECT_EQ(LessonOnScreen(game), "daily_puzzle");
    // The step must be listed once, however often the menu came to rest on the way.
    EXPECT_EQ(
        std::ranges::count(game.Get<steps::TutorialGraphDataRepositoryStorage>().CompletedSteps(), "menu_at_rest"), 1);
}

// The step asks for a drag and not for a tap, so the map below it has to take the gesture.
TEST(Lessons, LetThePlayerDragTheMapWhenTheyAskForIt) {
    PlayedGame game(WithLessons);
    BeginLesson(game, Named("map"));
    const float before = game.PlaceOf(*game.Find("SagaMap/Level4")).y;
    // The finger goes 500 units along y. The level has to follow by more than 100, which leaves
    // room for the map to lag behind the finger or stop at its end.
    game.Drag({800, 900}, {800, 400}, 0.5f);
    EXPECT_LT(game.PlaceOf(*game.Find("SagaMap/Level4")).y, before - 100);
    EXPECT_EQ(LessonOnScreen(game), "map");

    // Who plays at once is not kept from it.
    GoToWindowOf(game, Named("booster_hint"));
    // The lesson about the map was left unfinished, and it must not block the one of a level that
    // the player opens instead.
    EXPECT_EQ(LessonOnScreen(game), "booster_hint");
}

// Begins in the menu and follows the hand into the shop, where the next lesson has the chest
// opened. The reward must be there to be taken, and the way back must be free.
TEST(Lessons, LeadToTheFreeChestAndOpenIt) {
    PlayedGame game(WithLessons);
    BeginLesson(game, Named("free_chest"));
    FollowLessons(game);
    EXPECT_NE(TakeRewards(game, "ChestReward"), "");
    game.PressBack();
    ExpectNothingLocked(game);
}

// Runs once with the first lesson still open and once with it completed, so that both the lesson
// in the menu and the one in the shop would have their turn. With the chest already taken neither
// may come.
TEST(Lessons, DoNotLeadToAChestThatThePlayerHasOpened) {
    for (const bool was_led_to_the_shop : {false, true}) {
        PlayedGame game(WithLessons);
        if (was_led_to_the_shop) game.Get<TutorialGraphScenarioController>().CompleteStep("free_chest");
        game.Get<TutorialGraphScenarioController>().CompleteStep("map");
        // Marks the chest as received directly, as if the player had found it without the lesson.
        game.Get<shop::IFreeProductsModuleFacade>().GetFreeProductController("free_daily_chest")->FreeProductReceived();
        game.Get<ICampaignGameModeFacade>().ResetToLevel(5);
        GoToWindowOf(game, Named("free_chest"));
        ASSERT_EQ(LessonOnScreen(game), "");
        GoToWindowOf(game, Named("free_chest_open"));
        ExpectNothingLocked(game);
    }
}

// In this mode the number is chosen before the cell, so the lesson has to lead through its taps in
// another order and still end with the note 2 in cell 15.
TEST(Lessons, TeachNotesToAPlayerWhoChoosesTheNumberFirst) {
    PlayedGame game(WithLessons);
    game.Get<sudoku::ISudokuModuleFacade>().ChangeEnterNumberFirstState(true);
    BeginLesson(game, Named("draft_number"));
    FollowLessons(game);
    EXPECT_THAT(LevelOnScreen(game).Board().Cell(15).numbers, ElementsAre(2));
    EXPECT_TRUE(LevelOnScreen(game).Board().Cell(15).is_draft);
    // The lesson switches the notes on and must switch them off again, or the next number of the
    // player would become a note.
    EXPECT_FALSE(LevelOnScreen(game).IsDraft().Value());
    ExpectNothingLocked(game);
}

TEST(Lessons, DoNotComeToAPlayerWhoIsPastThem) {
    PlayedGame game(WithLessons);
    game.Get<ICampaignGameModeFacade>().ResetToLevel(59);
    // Just the window of a lesson matters for getting there, so one without an id is enough.
    GoToWindowOf(game, {.window = "MainMenu"});
    ExpectNothingLocked(game);
    // Goes back to the very first level, where a new player would be taught the rules. The
    // progress of the player decides, not the level that is opened.
    game.Get<Bus>().ThrowEvent(CustomEventTriggerType::SudokuGameStartRequest, {{"level_index", 0}});
    game.Run(4);
    EXPECT_EQ(game.TextOf("Game/Title"), "Level 1");
    ExpectNothingLocked(game);
}

TEST(Lessons, GiveAPlayerOfThePreviousEditionBoostersToTry) {
    struct OldPlayer final : app::migration::ICocosMigrationManager {
        std::string PtUid() const override { return is_known ? "old" : ""; }
        std::string FbUid() const override { return ""; }
        std::string DebugId() const override { return ""; }
        // False while the game starts and set afterwards, so the first start goes as for a player
        // without an old account.
        bool is_known = false;
    };
    PlayedGame game([](engine::application::Application& application) {
        WithLessons(application);
        // Registered before the game starts, under the interface that the game asks for. The test
        // reaches the same object by its own type to set the flag.
        application.services.Add<OldPlayer>().As<app::migration::ICocosMigrationManager>();
    });
    game.Get<OldPlayer>().is_known = true;
    game.Get<game_foundation::features_activator::IFeaturesActivator>().ChangeFeatureState(
        game_foundation::features_activator::FeatureState::Final, "BoosterQuickPick");
    // Index 14 is level 15. Opening it brings five of the booster whose feature was made final,
    // and none of the other.
    OpenLevel(game, 14);
    EXPECT_EQ(game.Get<IBoosterStorageFacade>().GetAmount(BoosterType::QuickPick), 5);
    EXPECT_EQ(game.Get<IBoosterStorageFacade>().GetAmount(BoosterType::MagicLamp), 0);
}

// Corners 0 and 2 lie opposite each other, so their difference is the size: (10, 20) and (110, 70)
// give 100 by 50. This holds only for objects that are not turned.
Rectangle AreaOf(const engine::scene::SceneObject& object) {
    const auto corners = object.Get<engine::ui::RectTransform>()->WorldCorners();
    return {corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y};
}

// Collects the holes in the dark cover and compares them with the words, the skip button and the
// controls that the step wants tapped.
void ExpectClearView(PlayedGame& game) {
    const auto& step = game.World().FindAnywhere<views::TutorialGraphStepView>()->GetObject();
    std::vector<Rectangle> holes;
    for (const auto* const mask : step.FindAll<views::MaskElementView>()) holes.push_back(AreaOf(mask->GetObject()));
    const Rectangle words = AreaOf(*game.Find("Box/Owl")->Parent()), skip = AreaOf(*game.Find("Safe/Skip"));
    EXPECT_FALSE(words.Overlaps(skip));
    // The part within the step's view must be as large as the words themselves. If one unit sticks
    // out, the sizes differ by 1, far above the 0.02 left for rounding.
    EXPECT_LT((AreaOf(step).Common(words).Size() - words.Size()).Length(), 0.02f) << "the words leave the screen";
    for (const Rectangle& hole : holes) {
        EXPECT_FALSE(words.Overlaps(hole)) << "the words cover a hole";
        EXPECT_FALSE(skip.Overlaps(hole)) << "the skip button covers a hole";
    }
    for (const auto* const target : step.FindAll<views::TutorialGraphClickTargetView>()) {
        const Rectangle control = AreaOf(target->GetObject());
        // One single hole has to hold the whole control: two holes that show half of it each are
        // not enough. The same comparison of sizes is used as above.
        EXPECT_TRUE(std::ranges::any_of(holes, [&](const Rectangle& hole) {
            return (hole.Common(control).Size() - control.Size()).Length() < 0.02f;
        })) << "no hole shows the whole control";
    }
}

// The sizes differ in shape as well as in number of pixels, because the places of the words, holes
// and button depend on both. Each lesson gets a new game for each screen.
TEST(Lessons, ShowTheirControlsAndCoverNoneOnAnyScreen) {
    for (const engine::Vector2 size : {engine::Vector2{1080, 1920}, {1440, 3088}, {1600, 2560}}) {
        for (const Lesson& lesson : Lessons()) {
            PlayedGame game([&](engine::application::Application& application) {
                WithLessons(application);
                // Set while the application is being put together, so the first layout already
                // uses this size.
                application.world.Part<engine::graphics::Screen>().SetPhone(int(size.x), int(size.y));
            });
            BeginLesson(game, lesson);
            for (int step = 0; step < lesson.steps_count; ++step) {
                const std::string name = engine::ToText(size.x) + "_" + lesson.id + "_" + engine::ToText(step);
                SCOPED_TRACE(name);
                // ASSERT, because ExpectClearView uses the objects of the step without asking
                // whether they were found.
                ASSERT_TRUE(WaitForStep(game) && game.Sees("Box/Owl"));
                ExpectClearView(game);
                if (LONG_RUNS) game.SavePicture("lessons/" + name);
                // Comes last: the tap replaces the step that has just been checked and drawn.
                DoWhatTheStepAsks(game);
            }
        }
    }
}

} // namespace
} // namespace tutorial
