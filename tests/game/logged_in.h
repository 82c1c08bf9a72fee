#pragma once

#include "stand_ins/people/social_network.h"
#include "tests/game/played_game.h"

// Logs the player in with the social network, without a window, and waits for the photo. From then on the network
// confirms every dialog by itself.
void LogIn(PlayedGame& game, std::vector<stand_ins::people::SocialNetwork::Waiting> requests = {});

// For tests that come to the main menu late in the campaign, and want no popup there.
void SkipLoginReminder(PlayedGame& game);
