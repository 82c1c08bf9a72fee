// What was paid for with money outlasts the profile that holds it.
#pragma once

#include <string>

#include "engine/data/value.h"
#include "engine/files/preferences.h"

namespace shop {

struct ProfileReplacement {
    // The id of the player who goes on with the profile that is kept.
    std::string player;
    // The id of the other player to whom the replaced profile belongs; empty when it is none.
    std::string other_player;
    // False when all that only the replaced profile holds was paid for on this device: the shop itself then grants it
    // again, from the store's own record.
    bool are_carried_over = true;
    // The id of this device; empty when it was the kept profile that was used here.
    std::string device{};
};

// By which profiles know on what device a purchase was begun. The device's own id is a secret, and other devices read
// this one.
std::string IdOfThisDevice(engine::files::Preferences& preferences);

// Puts what the player has paid for among the ungiven rewards of the profile that he goes on with, and notes there
// which payments of this device belong to other players. True when that has changed the profile.
bool KeepPayments(const engine::Dictionary& replaced, engine::Dictionary& kept, const ProfileReplacement& replacement);

} // namespace shop
