// Plays the tutorial as a new player does.
//
//     PlayedGame game(WithLessons);
//     game.TapOn("StartGame/Play");
//     while (WaitForStep(game)) DoWhatTheStepAsks(game);
#pragma once

#include "tests/game/played_game.h"

void WithLessons(engine::application::Application& application);

// The id of the lesson that plays; empty for none.
std::string LessonOnScreen(PlayedGame& game);
// Until all parts of a step have come. False when no lesson plays.
bool WaitForStep(PlayedGame& game);
// Taps the button of its message box, or else where the hand points.
void DoWhatTheStepAsks(PlayedGame& game);
void SkipStep(PlayedGame& game);
// Enters a wrong number, for the lesson of the cell check.
void MakeMistake(PlayedGame& game);

// Each that shows something.
struct Lesson {
    std::string id;
    int steps_count;
    // The level, counted from 1, that the player has come to.
    int level_number;
    // "Game", "MainMenu" or "Shop".
    std::string window;
};
const std::vector<Lesson>& Lessons();
// From the start window, by the way that a player takes.
void GoToWindowOf(PlayedGame& game, const Lesson& lesson);
// Brings a new player, at the start window, to a step of the lesson.
void BeginLesson(PlayedGame& game, const Lesson& lesson, int step = 0);
