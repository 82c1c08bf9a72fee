#include "tests/game/screens/year/thrifty_player.h"

#include "game/economy/api/booster_configs.h"
#include "game/economy/api/reward_names.h"
#include "game/game_foundation/random/seeds.h"
#include "game/sudoku/api/campaign.h"
#include "tests/game/customer.h"
#include "tests/game/played_level.h"

namespace screens {

using engine::TimeSpan;
using sudoku::campaign::ICampaignGameModeFacade;

ThriftyPlayer::ThriftyPlayer(int seed) : chance_(seed) {
    game_foundation::random::SetSeeds(seed);
    game_.Start();
    Watch();
}

ThriftyPlayer::~ThriftyPlayer() { game_foundation::random::SetSeeds({}); }

int ThriftyPlayer::Level() const {
    return const_cast<PlayedGame&>(game_).Get<ICampaignGameModeFacade>().MaxLevelIndex() + 1;
}

void ThriftyPlayer::PlayDay(int levels) {
    levels_left_ = levels;
    chores_ = {"chest", "wheel", "puzzle"};
    const auto has_more_to_do = [this] {
        return levels_left_ > 0 || !chores_.empty() || game_.TopWindow() != "MainMenu" ||
               game_.Sees("MainMenu/harvest");
    };
    for (int deeds = 0; has_more_to_do(); ++deeds) {
        if (testing::Test::HasFailure()) return;
        if (deeds > 40 + 20 * levels) throw engine::StateError("the day does not end: " + game_.TopWindow());
        Answer(game_.TopWindow());
    }
}

void ThriftyPlayer::Wait(TimeSpan time, Phone phone) {
    day_ += int(std::lround(time.TotalDays()));
    is_in_menu_ = false;
    ForgetGoodNews();
    if (phone == Phone::Sleeps) {
        game_.LeaveFor(time);
        // An offer that has ended meanwhile goes within a second.
        return game_.Run(1.5f);
    }
    game_.Close();
    game_.SetTime(engine::Clock::UtcNow() + time);
    game_.Start();
    Watch();
}

// The fixture keeps every line of the log, and reports the errors when it ends.
void ThriftyPlayer::ForgetGoodNews() {
    const auto is_bad = [](const engine::LogLine& line) {
        return line.channel == engine::LogChannel::Error || line.channel == engine::LogChannel::Exception;
    };
    if (std::ranges::none_of(game_.log.Lines(), is_bad)) game_.log.Clear();
}

void ThriftyPlayer::SkipToLevel(int number) {
    while (Level() < number) game_.Get<ICampaignGameModeFacade>().CompleteCurrentLevel(500, 3, 100);
}

// --- what he does ---

void ThriftyPlayer::Answer(const std::string& window) {
    const bool was_in_menu = std::exchange(is_in_menu_, game_.Sees("MainMenu"));
    if (is_in_menu_ && !was_in_menu) visits_.push_back({day_, Level()});
    if (game_.Sees("StandInPanel")) {
        Notice("interstitial");
        return game_.TapOn("StandInPanel/Close");
    }
    if (window == "Game") return PlayLevel();

    // A lesson may begin when the popups are over.
    if (window == "MainMenu") game_.Run(0.5f);
    if (!LessonOnScreen(game_).empty()) return FollowLessons();
    if (game_.TopWindow() != window) return;
    if (window == "MainMenu") return LookAroundInMenu();

    Notice(window);
    const bool starts_a_level = window == "StartLevel" || window == "BoosterUnlock";
    if (is_in_menu_ && !starts_a_level && !asked_for_.contains(window)) visits_.back().interruptions.push_back(window);

    static const std::map<std::string, std::string> ways_on{{"BoosterUnlock", "Continue"},
                                                            {"LoseLevel", "Restart"},
                                                            {"OneTimeReward", "Take"},
                                                            {"DailySudokuStartLevel", "Play"},
                                                            {"DailySudokuWinLevel", "Collect"}};
    const auto way_on = ways_on.find(window);
    if (way_on != ways_on.end())
        game_.TapOn(window + "/" + way_on->second);
    else if (window == "StartGame")
        game_.TapOn(game_.Sees("StartGame/Continue") ? "StartGame/Continue" : "StartGame/Play");
    else if (window == "StartLevel")
        levels_left_ > 0 && chores_.empty() ? game_.TapOn("StartLevel/Play") : game_.PressBack();
    else if (window == "WinLevel")
        game_.TapOn(--levels_left_ > 0 && game_.Sees("WinLevel/Next") ? "WinLevel/Next" : "WinLevel/Close");
    else if (window == "Offer")
        TakeOffer();
    else if (window == "TimerExpired")
        BuyTimeOrGiveUp();
    else if (window == "Rewards" || window == "ChestReward")
        TakeRewards(game_, window);
    else
        game_.PressBack();
    game_.Run(0.1f);
}

void ThriftyPlayer::LookAroundInMenu() {
    asked_for_.clear();
    for (const std::string offer : {"harvest", "starter", "boosters"})
        if (game_.Sees("MainMenu/" + offer)) Notice("icon " + offer);

    if (game_.Sees("MainMenu/harvest")) {
        asked_for_ = {"Offer", "Rewards"};
        return game_.TapOn("MainMenu/harvest");
    }
    if (chores_.erase("chest")) return TakeChest();
    if (chores_.erase("wheel")) return TurnWheel();
    if (chores_.erase("puzzle") && game_.Sees("MainMenu/DailySudoku")) {
        asked_for_.insert({"DailySudokuStartLevel", "DailySudokuWaiting"});
        return game_.TapOn("MainMenu/DailySudoku");
    }
    if (levels_left_ > 0) game_.TapOn("MainMenu/Play");
}

void ThriftyPlayer::TakeOffer() {
    game_.TapOn("Offer/Buy");
    ExpectWindow(game_, "Rewards");
    TakeRewards(game_);
}

// Once the owl has shown it to him.
void ThriftyPlayer::TakeChest() {
    if (!first_seen_.contains("free_chest")) return;
    game_.TapOn("MainMenu/Hud/Coins");
    FindInShop(game_, "Chests", "chest_daily");
    if (game_.Sees("Shop/chest_daily/Buy/Ready")) {
        game_.TapOn("Shop/chest_daily/Buy");
        TakeRewards(game_, "ChestReward");
    }
    game_.PressBack();
}

void ThriftyPlayer::TurnWheel() {
    if (!game_.Sees("MainMenu/DailySpin")) return;
    game_.TapOn("MainMenu/DailySpin");
    game_.Settle();
    if (game_.Sees("DailySpin/Free")) {
        game_.TapOn("DailySpin/Free");
        game_.RunUntil([&] { return game_.Sees("DailySpin/Award"); }, 10);
        game_.Run(0.5f);
        game_.TapOn("DailySpin/Collect");
        game_.Run(0.5f);
    }
    game_.PressBack();
}

void ThriftyPlayer::PlayLevel() {
    // A lesson holds the board, and begins a moment after the level.
    game_.RunUntil([&] { return BoardTakesTaps(game_) || game_.Sees("TutorialOverlap"); }, 1.5f);
    FollowLessons();
    // The first level is won with the last lesson.
    game_.Run(0.5f);
    if (game_.TopWindow() != "Game" || !LevelOnScreen(game_).HasProgress()) return;
    WaitForBoard(game_);
    if (game_.Sees("StandInBanner")) Notice("banner");
    const bool is_campaign = game_.TextOf("Game/Title").starts_with("Level");
    if (is_campaign && Level() == 8 && !first_seen_.contains("booster_cell_check")) {
        MakeMistake(game_);
        FollowLessons();
        game_.TapOn("Game/Undo");
    }
    if (is_campaign && Level() > 4) {
        for (int hints = Below(4); hints > 1; --hints) AskForHint();
        if (Below(3) == 0) UseSpareBooster();
        if (Below(10) == 0) {
            SolveLevel(game_, 5);
            return RunOutOfTime(game_);
        }
    }
    SolveLevel(game_);
}

void ThriftyPlayer::AskForHint() {
    const bool has_one = game_.Sees("Game/Boosters/Hint/Count");
    if (!has_one && CoinsOf(game_) < 40) return;
    game_.TapOn("Game/Boosters/Hint");
    if (!has_one) {
        game_.TapOn("BuyBooster/BuyForCoins");
        ++hints_bought_;
    }
    WaitForBoard(game_);
}

void ThriftyPlayer::UseSpareBooster() {
    const std::string booster = std::array{"CellCheck", "QuickPick", "MagicEye"}[Below(3)];
    if (!game_.Sees("Game/Boosters/" + booster + "/Count")) return;
    game_.TapOn("Game/Boosters/" + booster);
    WaitForBoard(game_);
}

// Every other time he would rather begin again.
void ThriftyPlayer::BuyTimeOrGiveUp() {
    gives_up_ = !gives_up_;
    if (gives_up_ || GemsOf(game_) < 10) return game_.PressBack();
    game_.TapOn("TimerExpired/TimeForGems");
    ++extra_times_bought_;
}

void ThriftyPlayer::FollowLessons() {
    while (WaitForStep(game_)) {
        const std::string lesson = LessonOnScreen(game_);
        if (is_in_menu_ && !first_seen_.contains(lesson)) visits_.back().interruptions.push_back(lesson);
        Notice(lesson);
        DoWhatTheStepAsks(game_);
        asked_for_.insert({"Shop", "ChestReward", "DailySpin", "DailySudokuStartLevel"});
        game_.Settle();
    }
}

// --- what he notices ---

void ThriftyPlayer::Notice(const std::string& what) { first_seen_.emplace(what, Level()); }

void ThriftyPlayer::Watch() {
    watching_.EndAll();
    watching_ += game_.Get<economy::rewards::IRewardsManager>().RewardsProceed.Subscribe(
        [this](const auto& why, const auto& granted) { NoteIncome(why, granted); });
}

void ThriftyPlayer::NoteIncome(const economy::rewards::ProcessRewardMetaModel& why,
                               const std::vector<economy::rewards::RewardModel>& granted) {
    using namespace economy;
    const bool is_from_shop = why.reason == rewards::RewardModificationReason::Shop;
    Income& income = incomes_.emplace_back(day_, is_from_shop ? why.description : engine::ToText(why.reason));
    for (const rewards::RewardModel& reward : granted) {
        const std::string key = reward.HandlerKey();
        if (key == "profile.coins") income.coins += reward.amount;
        if (key == "profile.gems") income.gems += reward.amount;
        if (key == "booster.hint") income.hints += reward.amount;
        for (const auto booster : boosters::BoosterUtils::AllBoosterTypes) {
            if (key != rewards::RewardsDependenciesUtils::GetBoosterRewardName(booster)) continue;
            const auto& price = *game_.Get<boosters::IBoosterStorageFacade>().GetBoosterPriceData(booster);
            const bool costs_gems = price.price_type == game_foundation::user_data::UserProfileItemType::Gems;
            income.boosters_in_coins += reward.amount * price.amount * (costs_gems ? 10 : 1);
        }
    }
}

} // namespace screens
