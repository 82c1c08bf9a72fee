// Plays for months, by taps alone, as somebody who never pays real money and watches no advertisement: he takes what is
// free, does what the owl asks, and now and then loses a level or buys a hint.
//
//     ThriftyPlayer player(1);
//     player.PlayDay(3);
//     player.Wait(engine::TimeSpan::Days(1), ThriftyPlayer::Phone::Sleeps);
#pragma once

#include "game/economy/api/rewards.h"
#include "game/game_foundation/random/random.h"
#include "tests/game/played_lessons.h"

namespace screens {

// From the moment the player sees the main menu until he leaves it for a level, or the phone for a day.
struct MenuVisit {
    int day = 0, level = 0;
    // The popups and lessons that came by themselves. The windows that start a level or unlock a booster are not among
    // them.
    std::vector<std::string> interruptions;
};

// One grant.
struct Income {
    int day = 0;
    // The product of the shop, or else the reason.
    std::string source;
    int coins = 0, gems = 0, hints = 0;
    // Of the hints and all others, at the prices of the shop.
    int boosters_in_coins = 0;

    int WorthInCoins() const { return coins + 10 * gems + boosters_in_coins; }
};

class ThriftyPlayer {
public:
    // The same seed plays the same year.
    explicit ThriftyPlayer(int seed);
    ~ThriftyPlayer();

    // Wins so many levels of the campaign, and takes whatever the day offers.
    void PlayDay(int levels);
    // The phone lies in his pocket, or is switched off for the night.
    enum class Phone { Sleeps, IsSwitchedOff };
    void Wait(engine::TimeSpan time, Phone phone);
    // As if he had won every level before this one, counted from 1, on the same day.
    void SkipToLevel(int number);

    int Level() const;
    int Day() const { return day_; }
    PlayedGame& Game() { return game_; }

    const std::vector<MenuVisit>& Visits() const { return visits_; }
    const std::vector<Income>& Incomes() const { return incomes_; }
    // Each with the level, counted from 1, at which it was first seen: windows, lessons, "banner", "interstitial", and
    // the icons of offers as "icon ID".
    const std::map<std::string, int>& FirstSeen() const { return first_seen_; }
    int ExtraTimesBought() const { return extra_times_bought_; }
    int HintsBought() const { return hints_bought_; }

private:
    // --- what he does, by the window that lies on top ---
    void Answer(const std::string& window);
    void LookAroundInMenu();
    void TakeOffer();
    void TakeChest();
    void TurnWheel();
    void PlayLevel();
    void AskForHint();
    void UseSpareBooster();
    void BuyTimeOrGiveUp();
    void FollowLessons();

    // --- what he notices ---
    void ForgetGoodNews();
    void Watch();
    void NoteIncome(const economy::rewards::ProcessRewardMetaModel& why,
                    const std::vector<economy::rewards::RewardModel>& granted);
    void Notice(const std::string& what);
    int Below(int limit) { return chance_.GetRange(0, limit); }

    game_foundation::random::RandomProvider chance_;
    PlayedGame game_{WithLessons};
    engine::Subscriptions watching_;

    int day_ = 1, levels_left_ = 0;
    // What he has not yet looked for today.
    std::set<std::string> chores_;
    // The windows that his last tap in the menu may open.
    std::set<std::string> asked_for_;
    bool is_in_menu_ = false, gives_up_ = false;

    std::vector<MenuVisit> visits_;
    std::vector<Income> incomes_;
    std::map<std::string, int> first_seen_;
    int extra_times_bought_ = 0, hints_bought_ = 0;
};

} // namespace screens
