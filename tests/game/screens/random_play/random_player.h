// Does whatever can be done with a phone, at any moment, and now and then plays well enough to get on. Fails the test
// when an error is logged that nobody has planned, when a screen is dead, when the level in progress or anything that
// the player owns is lost, and when memory grows. It knows no window: a new one needs no line here. Meanwhile other
// features make trouble (mischief.h), and so does the world around the game (outside_world.h).
#pragma once

#include "game/game_foundation/random/random.h"
#include "tests/game/played_lessons.h"
#include "tests/game/power_supply.h"
#include "tests/game/screens/random_play/bookkeeper.h"
#include "tests/game/screens/random_play/idle_features.h"
#include "tests/game/screens/random_play/level_watch.h"
#include "tests/game/screens/random_play/mischief.h"
#include "tests/game/screens/random_play/outside_world.h"

namespace screens {

class RandomPlayer {
public:
    // The same seed plays the same game.
    explicit RandomPlayer(int seed);
    ~RandomPlayer();

    // Ends at the first failure, and tells what went before it.
    void Play(float seconds);
    void SkipToLevel(int level_index);
    int LevelsWon() const { return levels_won_; }
    const std::set<std::string>& WindowsMet() const { return windows_met_; }
    int LevelsTakenUp() const { return levels_taken_up_; }
    int Starts() const { return starts_; }

private:
    struct Target {
        std::string name;
        engine::Vector2 place;
    };
    using Deed = void (RandomPlayer::*)();

    // --- fingers (fingers.cpp) ---
    enum class Reach { Reachable, Any };
    std::vector<Target> Controls(Reach reach);
    // A window that fills the screen may switch the camera of board and map off.
    bool SeesBehindTheWindows();
    Target AnyTarget();
    Target AnyCell();
    Target Cell(int index);
    Target Anywhere();
    void Tap(const Target& target);
    void TapOnce() { Tap(AnyTarget()); }
    void TapRepeatedly();
    void TapWithTwoFingers();
    void HoldMeanwhile();
    void Drag();
    void PressBack();

    // Taps for a while what it has tapped least, and so comes to windows that chance seldom finds.
    void Explore();
    std::string PlaceInGame();

    // --- playing well (solving.cpp) ---
    bool IsBoardFree();
    void GetToBoard();
    // Of what is on the screen, what has been tried least. The name of the back key is empty.
    Target MostPromisingWay(std::map<std::string, int>& tries);
    bool CanPlay();
    void MakeRightMove();
    void Solve(int cells_left);
    void SolveSome();
    void SolveAll() { Solve(0); }
    void SolveAllButOne() { Solve(1); }
    void ExpectLivingBoard();

    // --- money, and what the menu leads to (spending.cpp) ---
    // One of those that are in reach, if any; then it waits a little.
    void TapOneOf(const std::set<std::string>& names);
    void BuyBooster();
    void LookAtOtherGames();
    void GoShopping();
    void VisitMenuEntry();
    // Whose progress then takes the place of the phone's, under whatever window he has left open.
    void GoOnFromTablet();
    // In the open menu.
    void ExpectTrueOffers();
    void ExpectPayments();
    // The topmost window shows what the wallet holds, as soon as nothing flies.
    void ExpectTrueBalances();

    // --- circumstances ---
    void Think();
    void RunShortOfTime();
    void GetRich();
    void FollowLink();
    void MeetTrouble();
    void SeeWorldChange();

    // --- ends of the program, and its next run (runs.cpp) ---
    enum class Ending { Killed, PowerCut };
    void Leave();
    void Close();
    void Kill();
    void LeaveForGood();
    void CutPower();
    // What was won or used must be there afterwards, or the level as it was before.
    void EndWithWin();
    void EndWithBooster();
    // At any moment from its first write on.
    void EndDuring(const std::function<void()>& deed);
    bool HasLevelInProgress();
    void FillDisk();
    std::string DamageProfile();
    void StartAgain(Ending ending);
    void StartProgram(Ending ending);
    void Watch();
    bool IsAsked();
    bool GoOnUntil(const std::function<bool()>& condition);
    void TakeUpLevel(const OwedLevel& owed);
    void ExpectBoundedMemory();

    int Below(int limit) { return chance_.GetRange(0, limit); }
    bool OneIn(int count) { return Below(count) == 0; }
    void RunFrames(int count);
    void Note(const std::string& deed);
    bool HasFailed();

    const int seed_;
    game_foundation::random::RandomProvider chance_;
    int starts_ = 0;
    OutsideWorld outside_{chance_};
    PowerSupply power_;
    PlayedGame game_;
    std::optional<Mischief> mischief_;
    std::optional<LevelWatch> watch_;
    std::optional<Bookkeeper> bookkeeper_;
    IdleFeatures idle_features_;
    // When the power went earlier than now.
    std::optional<Disk> disk_at_end_;
    // The player's belongings at the end of the last run.
    std::vector<Belongings> owed_;
    engine::Subscriptions listening_;
    std::deque<std::string> last_deeds_;
    std::map<std::string, int> explored_;
    std::set<std::string> windows_met_;
    double seconds_played_ = 0;
    int levels_won_ = 0, levels_taken_up_ = 0;
    std::size_t memory_at_first_ = 0;
};

} // namespace screens
