// Tests of what each game mode does when a level starts and when it is won.
#include <gmock/gmock.h>

#include "engine/base/log.h"
#include "game/economy/rewards/rewards_manager.h"
#include "game/sudoku/campaign/campaign.h"
#include "game/sudoku/campaign/game_modes.h"
#include "tests/game/events/bare_daily_sudoku.h"
#include "tests/game/sudoku/campaign/campaign_progress.h"

namespace sudoku::campaign {
namespace {

// Grants every reward that is due and adds it to one text, such as "first for DailySudoku
// daily_sudoku".
struct Rewards final : economy::rewards::RewardsManager {
    std::vector<economy::rewards::RewardModel> ProcessReward(
        const economy::rewards::RewardsModel& due, const economy::rewards::ProcessRewardMetaModel& meta) override {
        for (const auto& reward : due.rewards)
            granted += reward.reward + " for " + engine::ToText(meta.reason) + " " + meta.description;
        return due.rewards;
    }
    std::string granted;
};

// Reports a game with nothing left to save: no account, no refusal by the disk, and everything
// settled.
struct Saves final : app::saving::ISaveProgress {
    engine::Task<> WhenOnDisk(core::serialize::IMementoController&) override { return {}; }
    engine::Task<> WhenOnServer(core::serialize::IMementoController&) override { return {}; }
    void SendSoon() override {}
    bool IsRefusedByDisk() const override { return false; }
    bool HasAccount() const override { return false; }
    bool IsSettled() const override { return true; }
    bool IsAllSafe() const override { return true; }
};

struct GameFlow : testing::Test {
    GameFlow() { campaign.Initialize({.levels = {{.id = "a"}, {.id = "b"}}}); }

    CampaignProgress progress;
    CampaignGameModeUserDataProvider user_data;
    CampaignGameModeFacade campaign{user_data, progress};
    events::daily_sudoku::BareDailySudoku daily_sudoku;
    Rewards rewards;
    Saves saves;
    // Declared last because it is built from the members above, which are initialized in the order
    // of their declaration.
    GameFlowModuleFacade flows{campaign, daily_sudoku, rewards, saves};
};

TEST_F(GameFlow, KeepsTheBestResultOfEachCampaignLevel) {
    const auto flow = flows.CreateGameFlowController(GameModeType::Campaign, "a", 0);
    // Each start counts as an attempt, so two starts give attempt number 2.
    flow->StartLevel();
    flow->StartLevel();
    EXPECT_EQ(flow->AttemptNumber(), 2);
    EXPECT_EQ(&flow->GameProgressController(), &progress);
    EXPECT_EQ(progress.level_index, 0);

    // The first three values are the result played, the last three the record expected after it.
    // Each value is kept on its own: 250 points with 3 stars in 120 leave the score at 300 but
    // improve stars and time. A record can therefore mix several plays. For the time, less is
    // better.
    const int results[][6]{{300, 2, 500, 300, 2, 500}, {250, 3, 120, 300, 3, 120}, {400, 1, 200, 400, 3, 120}};
    for (const auto& [score, stars, time, best_score, best_stars, best_time] : results) {
        flow->CompleteLevel(score, stars, time);
        const auto& stored = *campaign.TryGetLevelUserData(0);
        EXPECT_THAT((std::vector{stored.score, stored.stars_count, stored.time_spent}),
                    testing::ElementsAre(best_score, best_stars, best_time));
    }
    // Three wins of the same level unlock only one further level.
    EXPECT_EQ(campaign.MaxLevelIndex(), 1);
}

TEST_F(GameFlow, RewardsTheDailyPuzzleByItsStars) {
    const auto flow = flows.CreateGameFlowController(GameModeType::DailySudoku, "b", 1);
    // The daily puzzle has no place in the campaign, so the index 1 passed above is not used and
    // -1 comes back.
    EXPECT_EQ(flow->LevelIndex(), -1);
    EXPECT_EQ(flow->AttemptNumber(), 1);
    EXPECT_FALSE(flow->GameProgressController().HasProgress());
    flow->StartLevel();
    EXPECT_EQ(daily_sudoku.launches, 1);

    // Three stars earn the first reward of the list, two the second and one the third. The
    // exchange empties the text for the next round.
    for (const auto& [stars, reward] : {std::pair(3, "first"), {2, "second"}, {1, "third"}}) {
        flow->CompleteLevel(0, stars, 100);
        EXPECT_EQ(std::exchange(rewards.granted, {}), reward + std::string(" for DailySudoku daily_sudoku"));
    }
    engine::LogCapture log;
    // No reward belongs to four stars, and after the list is cleared there is none for one star
    // either. Both wins log an error and grant nothing.
    flow->CompleteLevel(0, 4, 100);
    daily_sudoku.rewards.clear();
    flow->CompleteLevel(0, 1, 100);
    EXPECT_EQ(rewards.granted, "");
    EXPECT_EQ(log.Count(engine::LogChannel::Error, "no reward"), 2);
    // Wins of the daily puzzle must not unlock campaign levels.
    EXPECT_EQ(campaign.MaxLevelIndex(), 0);
}

TEST_F(GameFlow, ThrowsForAnUnknownGameMode) {
    EXPECT_THROW(flows.CreateGameFlowController(GameModeType(7), "a", 0), engine::ArgumentError);
}

} // namespace
} // namespace sudoku::campaign
