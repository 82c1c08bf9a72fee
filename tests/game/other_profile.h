// The player's whole profile, to take the place of the one with which he goes on: as when another device has played.
#pragma once

#include "tests/game/played_game.h"

// What each feature would save now.
std::vector<std::string> CopyOfProfile(PlayedGame& game);
// At once, and whatever is on the screen.
void ReplaceProfile(PlayedGame& game, const std::vector<std::string>& profile);
