// Keeps the books on what the player owns. Fails the test when a balance is negative, when something is taken from him
// for nothing, when a payment is granted twice or never, and when a run begins with less than the last one has left.
#pragma once

#include <array>
#include <deque>

#include "game/economy/api/boosters.h"
#include "game/game_foundation/user_data/currencies.h"
#include "tests/game/played_game.h"

namespace screens {

struct Belongings {
    int levels = 0, coins = 0, gems = 0;
    std::array<int, economy::boosters::BoosterUtils::AllBoosterTypes.size()> boosters{};

    bool operator==(const Belongings&) const = default;
    std::string ToText() const;
};

// For one run of the program.
class Bookkeeper {
public:
    // The profile must hold one of those that are owed, or come from the player's other device. With none owed any is
    // right.
    Bookkeeper(PlayedGame& game, std::vector<Belongings> owed);

    // With which of them the next run may begin when the last so many seconds may not be on the disk.
    std::vector<Belongings> Owed(float unsaved_seconds) const;
    void ExpectEveryPaymentKept();

private:
    struct Moment {
        float since;
        Belongings belongings;
    };
    // Whatever money buys, counted up; boosters are told by their event.
    struct Bought {
        int cents = 0, promised_rewards = 0;
        engine::TimeSpan time_to_play;
    };

    Belongings Count() const;
    Bought CountBought() const;
    int CountGrantedPayments() const;
    void Watch(game_foundation::user_data::UserProfileItemInt& currency);
    void Look();
    void CheckLoaded(const Belongings& loaded);
    void CheckTrade();

    PlayedGame& game_;
    std::vector<Belongings> owed_;
    std::deque<Moment> moments_;
    int levels_ = 0;
    bool is_loaded_ = false;
    // The profile of this frame, before anything was done with it.
    std::optional<Belongings> loaded_;
    // Of this frame.
    std::string taken_for_;
    bool has_got_boosters_ = false;
    // Before the one of this frame that is being granted.
    std::optional<int> payments_granted_before_;
    Bought bought_;
    engine::Subscriptions listening_;
};

} // namespace screens
