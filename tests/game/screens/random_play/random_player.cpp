/*
 * Plays the game at random from one seed. The constructor starts the program and attaches the
 * watchers; Play then draws weighted deeds one after another, lets some frames pass after each and
 * stops at the first failure or when the time is up. Deeds and pauses draw from the same
 * generator, so one draw more or less shifts what follows for a given seed. Deeds leave notes, of
 * which the latest are printed when something fails.
 */
#include "tests/game/screens/random_play/random_player.h"

#include <fmt/ranges.h>

#include "engine/device/device.h"
#include "game/economy/api/boosters.h"
#include "game/game_foundation/random/seeds.h"
#include "game/game_foundation/user_data/currencies.h"
#include "game/sudoku/api/campaign.h"
#include "game/window_layer/api/open_windows.h"
#include "tests/game/played_level.h"

namespace screens {

using engine::TimeSpan;
using sudoku::campaign::ICampaignGameModeFacade;

// Inside the lambda starts_ is 0 only for the start made here: StartProgram counts it up, through
// ExpectBoundedMemory, before it starts the game again.
RandomPlayer::RandomPlayer(int seed)
    : seed_(seed), chance_(seed), game_([this](engine::application::Application& application) {
          WithFailingWindows(application);
          WithLessons(application);
          // The very first start has to go well, for the test to set the player's level.
          if (starts_ > 0) outside_.Surround(application);
      }) {
    game_foundation::random::SetSeeds(seed);
    game_.Start();
    Watch();
}

RandomPlayer::~RandomPlayer() {
    // What the game logs at its end is judged, too.
    game_.Kill();
    // Called for its side effect: it clears the expected errors, while an unplanned one stays in
    // the log for the fixture to report.
    HasFailed();
    game_foundation::random::SetSeeds({});
}

void RandomPlayer::SkipToLevel(int level_index) {
    game_.Get<ICampaignGameModeFacade>().ResetToLevel(level_index);
    game_.Step(); // a change is saved at the end of its frame
}

void RandomPlayer::Play(float seconds) {
    using Self = RandomPlayer;
    // The numbers are relative weights, not percentages. They add up to 123.4, so TapOnce comes
    // about every third time and Kill about once in 176.
    static const std::vector<std::pair<Deed, float>> deeds{
        {&Self::TapOnce, 40},           {&Self::TapRepeatedly, 5},
        {&Self::TapWithTwoFingers, 12}, {&Self::Drag, 5},
        {&Self::HoldMeanwhile, 4},      {&Self::PressBack, 6},
        {&Self::SolveSome, 3},          {&Self::SolveAll, 0.8f},
        {&Self::SolveAllButOne, 0.8f},  {&Self::Think, 1.5f},
        {&Self::RunShortOfTime, 2},     {&Self::ExpectLivingBoard, 2},
        {&Self::GetRich, 0.5f},         {&Self::Leave, 5},
        {&Self::Close, 0.4f},           {&Self::Kill, 0.7f},
        {&Self::LeaveForGood, 0.3f},    {&Self::CutPower, 0.3f},
        {&Self::FollowLink, 1},         {&Self::MeetTrouble, 6},
        {&Self::Explore, 1.5f},         {&Self::GoShopping, 1.5f},
        {&Self::ExpectTrueBalances, 3}, {&Self::BuyBooster, 2},
        {&Self::LookAtOtherGames, 4},   {&Self::SeeWorldChange, 7},
        {&Self::VisitMenuEntry, 4},     {&Self::ExpectPayments, 0.5f},
        {&Self::ExpectTrueOffers, 2},   {&Self::EndWithWin, 0.6f},
        {&Self::EndWithBooster, 0.6f},  {&Self::FillDisk, 0.4f}};

    // The seconds are counted in presented frames of 1/64 s and go on across restarts, so 60 s are
    // 3840 frames however often the program ends.
    while (seconds_played_ < seconds && !HasFailed()) {
        // An exception becomes an ordinary failure here, so that the loop ends and the last deeds
        // are still printed.
        EXPECT_NO_THROW((this->**chance_.GetRandomItem(deeds))());
        RunFrames(OneIn(2) ? Below(6) : Below(50));
        // A deed may have made the game quit. More frames would not bring it back, but Close leads
        // on to the next run.
        if (game_.World().IsQuitting() && !HasFailed()) Close();
    }
    if (!HasFailed()) return;
    ADD_FAILURE() << "seed " << seed_ << ", see pictures/random_play/" << seed_ << ".png; the last deeds:\n"
                  << fmt::format("{}", fmt::join(last_deeds_, "\n"));
    game_.SavePicture("random_play/" + engine::ToText(seed_));
}

void RandomPlayer::RunFrames(int count) {
    while (count-- > 0) game_.Step();
}

void RandomPlayer::Note(const std::string& deed) {
    const std::string window = game_.Get<window_layer::IOpenWindows>().CurrentWindowToken();
    if (!window.empty()) windows_met_.insert(window);
    last_deeds_.push_back(fmt::format("{:9.2f} s  {:18} {}", seconds_played_, window, deed));
    if (last_deeds_.size() > 25) last_deeds_.pop_front();
}

bool RandomPlayer::HasFailed() {
    // The game's fixture reports these lines when it ends.
    const auto is_unplanned = [](const engine::LogLine& line) {
        return Mischief::IsUnplannedError(line) && !OutsideWorld::Explains(line);
    };
    // On an unplanned error the log stays as it is, so later calls fail as well. Otherwise it is
    // emptied, and each line is judged once.
    if (std::ranges::any_of(game_.log.Lines(), is_unplanned)) return true;
    game_.log.Clear();
    return testing::Test::HasFailure();
}

// --- circumstances ---

void RandomPlayer::Think() {
    Note("thinks");
    game_.Run(OneIn(2) ? 11 : chance_.GetRange(1.f, 10.f));
}

// So that the end of the time meets whatever comes next.
void RandomPlayer::RunShortOfTime() {
    if (!CanPlay()) return;
    Note("runs short of time");
    LevelOnScreen(game_).TimerController().Restart(TimeSpan::Seconds(1 + Below(2)));
    // At most 63 frames of 1/64 s pass, so even a timer set to one second has not run out when the
    // deed ends.
    RunFrames(Below(64));
}

void RandomPlayer::GetRich() {
    using namespace economy::boosters;
    const int amount = chance_.GetRandomItem<int>({0, 45, 5000});
    Note(fmt::format("has {} coins and gems", amount));
    for (auto* const currency : game_.Get<game_foundation::user_data::IUserProfileDataProvider>().GetAllItems())
        currency->SetValue(amount, {});
    RunFrames(1); // in which the bookkeeper notes it
    const BoosterType booster = BoosterUtils::AllBoosterTypes[Below(BoosterUtils::AllBoosterTypes.size())];
    auto& unlocking = game_.Get<IBoostersUnlockModuleFacade>();
    // A booster that is still locked is only unlocked. Its question is switched off when a later
    // call draws it again, and the check below keeps that call from switching it back on.
    if (!unlocking.IsBoosterUnlocked(booster)) return unlocking.UnlockBooster(booster);
    auto& storage = game_.Get<IBoosterStorageFacade>();
    if (!storage.DoNotAskBeforeBuyBooster(booster)) storage.ChangeDoNotAskBeforeBuyBooster(booster);
}

// Brings the stand-ins' panel up, over whatever is going on.
void RandomPlayer::FollowLink() {
    Note("follows a link");
    engine::device::OpenAddress("https://www.numbergrove.invalid/");
    RunFrames(2);
}

void RandomPlayer::SeeWorldChange() { Note("hears that " + outside_.Change(game_)); }

void RandomPlayer::MeetTrouble() { Note("will meet " + mischief_->Plan()); }

} // namespace screens
