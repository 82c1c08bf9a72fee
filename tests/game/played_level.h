// Plays the level that is on the screen as a person does, by tapping cells and the tray.
//
//     PlayedGame game;
//     OpenLevel(game, 13);    // or game.TapOn("StartGame/Play")
//     SolveLevel(game);
//     game.TapOn("WinLevel/Next");
#pragma once

#include "game/sudoku/api/level.h"
#include "tests/game/played_game.h"

// Makes this level, counted from 0, the campaign's next one, opens it, and waits for its board. Works once after each
// start of the game: the screen of that level stays open, also below the window of a win.
void OpenLevel(PlayedGame& game, int level_index);
bool BoardTakesTaps(PlayedGame& game);
// Until it does. Closes the explanation of overlapping grids. Fails the test when no board comes.
void WaitForBoard(PlayedGame& game);

// Throws `StateError` when there is none.
sudoku::level::ISudokuGameLevelController& LevelOnScreen(PlayedGame& game);
// Those that do not show their right number.
std::vector<int> UnsolvedCells(PlayedGame& game);
int SolutionOf(PlayedGame& game, int cell);
engine::Vector2 PlaceOfCell(PlayedGame& game, int cell);

// Drags the board first when the cell is out of reach.
void TapCell(PlayedGame& game, int cell);
// The cell, then the number.
void EnterNumber(PlayedGame& game, int cell, int number);
// Waits for the board. With no cell left the level is won, and its window is about to come.
void SolveLevel(PlayedGame& game, int cells_left = 0);
// Until more time can be bought; takes a few seconds of the level's clock, whatever its limit.
void RunOutOfTime(PlayedGame& game);
