/*
 * Finds, plays and skips lessons by taps, and brings a new player to a chosen one. `BeginLesson`
 * first sets up the campaign, the boosters and the lessons that count as done, then `GoToWindowOf`
 * walks to the right window, and the steps are played until the wanted id is on the screen. The
 * step controller's current id tells whether a lesson plays and which one. The order of the table
 * in `Lessons` is part of this, as the entries before the chosen one are those marked as done.
 */
#include "tests/game/played_lessons.h"

#include "game/economy/api/booster_configs.h"
#include "game/sudoku/api/campaign.h"
#include "game/sudoku/board/board.h"
#include "game/tutorial/room.h"
#include "game/tutorial/steps/step_controller.h"
#include "tests/game/played_level.h"

using tutorial::steps::TutorialGraphScenarioController;

void WithLessons(engine::application::Application& application) { tutorial::AddLessonsEntry(application.services); }

std::string LessonOnScreen(PlayedGame& game) { return game.Get<TutorialGraphScenarioController>().CurrentScenarioId(); }

// Ends when no lesson plays or when the owl's box is seen. True means that a lesson still plays,
// also when 5 seconds pass without the box.
bool WaitForStep(PlayedGame& game) {
    // A lesson waits while joined grids are explained.
    if (game.Sees("TutorialOverlap")) game.TapOn("TutorialOverlap/Continue");
    game.RunUntil([&] { return LessonOnScreen(game).empty() || game.Sees("Box/Owl"); }, 5);
    if (LessonOnScreen(game).empty()) return false;
    game.Run(0.4f);
    return true;
}

void DoWhatTheStepAsks(PlayedGame& game) {
    game.TapOn(game.Sees("Messages/Box/Button") ? "Messages/Box/Button" : "Hands/Figure");
}

void SkipStep(PlayedGame& game) { game.TapOn("Safe/Skip"); }

const std::vector<Lesson>& Lessons() {
    // Each row holds the id, the number of steps, the level and the window. Keep them in the order
    // in which a player meets them: for `booster_hint`, `BeginLesson` completes the five rows
    // above it.
    static const std::vector<Lesson> lessons{
        {"core_gameplay", 3, 1, "Game"},
        {"rules_column", 2, 1, "Game"},
        {"rules_box", 2, 1, "Game"},
        {"rules_alone", 1, 1, "Game"},
        {"map", 2, 4, "MainMenu"},
        {"booster_hint", 1, 4, "Game"},
        {"free_chest", 1, 5, "MainMenu"},
        {"free_chest_open", 1, 5, "Shop"},
        {"booster_cell_check", 1, 8, "Game"},
        {"daily_puzzle", 1, 10, "MainMenu"},
        {"booster_quick_pick", 1, 13, "Game"},
        {"daily_wheel", 1, 14, "MainMenu"},
        {"booster_cell_check_magic_eye", 1, 19, "Game"},
        {"booster_magic_lamp", 1, 26, "Game"},
        {"draft_number", 5, 44, "Game"},
    };
    return lessons;
}

// Takes the first unsolved cell that is not filled, and the lowest number that is wrong there but
// that the board accepts. With 1 refused and 2 as the solution, 3 is entered. The loop over
// numbers ends at the first one that the tray does not show, and one mistake ends the search.
void MakeMistake(PlayedGame& game) {
    const auto& board = LevelOnScreen(game).SudokuGameLevelView();
    for (const int cell : UnsolvedCells(game)) {
        if (board.Cells()[cell]->IsFilled()) continue;
        for (int number = 1; game.Sees("Game/Tray/" + engine::ToText(number)); ++number)
            if (number != SolutionOf(game, cell) && board.CanSetNumberInCell(*board.Cells()[cell], number))
                return EnterNumber(game, cell, number);
    }
    ADD_FAILURE() << "no wrong number fits";
}

// The lesson of the cell check comes with a mistake.
static void BeAtTheMomentOf(PlayedGame& game, const Lesson& lesson) {
    game.Run(1.5f);
    if (lesson.id != "booster_cell_check") return;
    WaitForBoard(game);
    EXPECT_EQ(LessonOnScreen(game), "") << "there is nothing to check yet";
    MakeMistake(game);
}

// Takes one step at a time and reads the top window anew before each, since a popup or a lesson
// can come in between. A window without a known way on is left by going back. The overlap
// explanation counts as arrival, because `WaitForStep` and `WaitForBoard` close it.
void GoToWindowOf(PlayedGame& game, const Lesson& lesson) {
    static const std::map<std::string, std::string> ways_on{
        {"StartGame", "Play"}, {"MainMenu", "Play"}, {"StartLevel", "Play"}, {"BoosterUnlock", "Continue"}};
    if (lesson.window == "Game" && game.Sees("StartGame/Continue")) game.TapOn("StartGame/Continue");
    for (int tries = 0; tries < 20; ++tries) {
        game.Run(0.5f);
        const std::string window = game.TopWindow();
        if (window == lesson.window || window == "TutorialOverlap") return BeAtTheMomentOf(game, lesson);
        const auto way = ways_on.find(window);
        if (game.Sees("Safe/Skip"))
            SkipStep(game);
        else if (window == "MainMenu" && lesson.window == "Shop")
            game.TapOn("MainMenu/Hud/Coins");
        else
            way == ways_on.end() ? game.PressBack() : game.TapOn(window + "/" + way->second);
    }
    ADD_FAILURE() << "no way leads to " << lesson.window;
}

void BeginLesson(PlayedGame& game, const Lesson& lesson, int step) {
    using namespace economy::boosters;
    auto& campaign = game.Get<sudoku::campaign::ICampaignGameModeFacade>();
    // A new player stands at level 1, so a lesson of level 4 completes three levels.
    for (int level = 1; level < lesson.level_number; ++level) campaign.CompleteCurrentLevel(500, 3, 100);
    auto& unlocking = game.Get<IBoostersUnlockModuleFacade>();
    // For a lesson of level 13 the progress is 12. Boosters that need 11 or less are unlocked
    // here, and one that needs 12 is left locked, so that its unlocking can still be played.
    for (const BoosterType booster : BoosterUtils::AllBoosterTypes)
        if (unlocking.GetBoosterUnlockData(booster)->required_progress < lesson.level_number - 1)
            unlocking.UnlockBooster(booster);
    // The rules are played one after another, for the board to be as each of them finds it.
    for (const Lesson& earlier : Lessons()) {
        // For level 1 this stops at once, and nothing is marked as done.
        if (earlier.id == lesson.id || lesson.level_number == 1) break;
        game.Get<TutorialGraphScenarioController>().CompleteStep(earlier.id);
    }

    GoToWindowOf(game, lesson);
    // Plays through the lessons that come first. Before `rules_alone` these have 3, 2 and 2 steps,
    // so seven taps of the ten if each step takes one.
    for (int taps = 0; taps < 10 && WaitForStep(game) && LessonOnScreen(game) != lesson.id; ++taps)
        DoWhatTheStepAsks(game);
    // With `step` 2, two steps are done and the third is on the screen. Going past the end of the
    // lesson changes the id, which the last check notices.
    for (; step > 0; --step) {
        DoWhatTheStepAsks(game);
        WaitForStep(game);
    }
    EXPECT_EQ(LessonOnScreen(game), lesson.id);
}
