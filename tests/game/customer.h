// What a player does in the shop and its windows, for the tests of all rooms.
#pragma once

#include "tests/game/played_game.h"

int CoinsOf(PlayedGame& game);
int GemsOf(PlayedGame& game);
void SetMoney(PlayedGame& game, int coins, int gems);

// For tests that come to the main menu after the fifth level, and want no popup there. The wallet stays as it is.
void SkipPresent(PlayedGame& game);
// As if the player had come this far in the game's previous edition.
void SetEarlierProgress(PlayedGame& game, int level_index);
void WaitForInApps(PlayedGame& game);

// In the open shop: chooses the category by the name of its button, and scrolls until the card's button is in reach.
void FindInShop(PlayedGame& game, const std::string& category, const std::string& product_id);
void TapBuy(PlayedGame& game, const std::string& category, const std::string& product_id);
// Waits for this window, and fails the test when it does not come.
void ExpectWindow(PlayedGame& game, const std::string& window);
// Waits for "Rewards" or "ChestReward", and taps it away. Gives the amounts that it has shown.
std::string TakeRewards(PlayedGame& game, const std::string& window = "Rewards");
