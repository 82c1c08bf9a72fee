/*
 * Drives the window shown before a level, from opening it with a level index to the result it
 * leaves behind. The fixture keeps one game with staged advertisements. `Open` brings the campaign
 * far enough and opens the window, the test then taps or plays an advertisement, and `Result`
 * reads the outcome as (start, level index, extra seconds). A result can be read once the window
 * has been left, and a booster window in between delays it.
 */
#include "game/screens/api/start_level.h"

#include <gtest/gtest.h>

#include "engine/ui/image.h"
#include "game/economy/api/boosters.h"
#include "game/sudoku/api/campaign.h"
#include "tests/game/staged_ads.h"

namespace screens {
namespace {

using economy::boosters::BoosterType;
using window_layer::ScenarioType;

constexpr int level_of_hint = 3, level_of_cell_check = 7;

struct StartLevelWindow : testing::Test {
    void Open(int level_index) {
        auto& campaign = game.Get<sudoku::campaign::ICampaignGameModeFacade>();
        // Skipped when the campaign has already got that far, so `Open(0)` after `CompleteLevel(0,
        // ...)` leaves the stars just recorded alone.
        if (campaign.MaxLevelIndex() < level_index) campaign.ResetToLevel(level_index);
        game.Open(ScenarioType::StartLevel, StartLevelWindowScenarioModel{level_index});
    }
    std::tuple<bool, int, int> Result() {
        const auto* const result = game.ResultOf<StartLevelWindowScenarioResult>();
        // A missing result ends the test with a message instead of a null dereference, for example
        // when the window is still open.
        if (!result) throw engine::StateError("it has left no result");
        return {result->start_level, result->level_index, result->additional_time};
    }
    int Hints() { return game.Get<economy::boosters::IBoosterStorageFacade>().GetAmount(BoosterType::Hint); }

    PlayedGame game{WithAds};
};

TEST_F(StartLevelWindow, ShowsTheLevelWithItsStarsAndTellsWhetherToPlayIt) {
    // Two stars are recorded here, so the second must be lit and the third not.
    game.Get<sudoku::campaign::ICampaignGameModeFacade>().CompleteLevel(0, 100, 2, 30);
    Open(0);
    EXPECT_EQ(game.TextOf("StartLevel/Title"), "Level 1");
    EXPECT_TRUE(game.Sees("StartLevel/Second/Star"));
    EXPECT_FALSE(game.Sees("StartLevel/Third/Star"));
    game.TapOn("StartLevel/Play");
    EXPECT_EQ(Result(), std::tuple(true, 0, 0));

    Open(1);
    EXPECT_FALSE(game.Sees("StartLevel/Star"));
    game.PressBack();
    EXPECT_EQ(Result(), std::tuple(false, 1, 0));
}

TEST_F(StartLevelWindow, OffersOnlyAdvertisementsThatCanBeShown) {
    Open(1);
    EXPECT_TRUE(game.Sees("StartLevel/AddTime"));
    EXPECT_FALSE(game.Sees("StartLevel/GetBooster")) << "the booster is not unlocked yet";
    game.PressBack();

    game.Get<economy::boosters::IBoostersUnlockModuleFacade>().UnlockBooster(BoosterType::Hint);
    // Each pass switches off one condition and restores it at the end, so each of the four must be
    // enough by itself to hide both buttons.
    for (const auto flag :
         {&StagedAds::is_ready, &StagedAds::has_units, &StagedAds::is_available, &StagedAds::is_loaded}) {
        game.Settle();
        game.Get<StagedAds>().*flag = false;
        Open(1);
        EXPECT_FALSE(game.Sees("StartLevel/AddTime"));
        EXPECT_FALSE(game.Sees("StartLevel/GetBooster"));
        game.PressBack();
        game.Get<StagedAds>().*flag = true;
    }
}

TEST_F(StartLevelWindow, GivesABoosterOnlyForAnAdvertisementThatWasWatched) {
    game.Get<economy::boosters::IBoostersUnlockModuleFacade>().UnlockBooster(BoosterType::Hint);
    const int hints = Hints();
    Open(1);
    game.TapOn("StartLevel/GetBooster");
    // A skipped advertisement leaves the window open and the amount unchanged, so the same button
    // can be tapped again below.
    game.Get<StagedAdvertisement>().Skip();
    EXPECT_EQ(game.TopWindow(), "StartLevel");
    EXPECT_EQ(Hints(), hints);

    game.TapOn("StartLevel/GetBooster");
    game.Get<StagedAdvertisement>().Watch();
    // Watching starts the level without a tap on Play. The extra time stays 0 because this
    // advertisement paid for a booster.
    EXPECT_EQ(Result(), std::tuple(true, 1, 0));
    EXPECT_EQ(Hints(), hints + 1);
}

TEST_F(StartLevelWindow, PresentsTheBoosterThatIsDueOnceAndKeepsTheExtraTime) {
    Open(level_of_hint);
    game.TapOn("StartLevel/AddTime");
    game.Get<StagedAdvertisement>().Watch();
    EXPECT_EQ(game.TopWindow(), "BoosterUnlock");
    EXPECT_EQ(game.TextOf("BoosterUnlock/Name"), "Hint");
    // The hints are already credited while the window that presents them is open, before Continue
    // is tapped.
    EXPECT_EQ(Hints(), 10);
    const auto bulb = game.Find("BoosterUnlock/Booster/Icon")->Get<engine::ui::Image>()->Sprite();
    EXPECT_TRUE(bulb);
    game.TapOn("BoosterUnlock/Continue");
    // The 60 seconds earned before the booster window must survive it and arrive in the final
    // result.
    EXPECT_EQ(Result(), std::tuple(true, level_of_hint, 60));

    // On the second opening Play leads straight to a result: the booster is not presented again,
    // and the earlier 60 seconds are not carried over.
    Open(level_of_hint);
    game.TapOn("StartLevel/Play");
    EXPECT_EQ(Result(), std::tuple(true, level_of_hint, 0));

    Open(level_of_cell_check);
    game.TapOn("StartLevel/Play");
    EXPECT_EQ(game.TopWindow(), "BoosterUnlock");
    // Another booster must bring another sprite, so an icon left over from the hint would fail
    // here.
    EXPECT_NE(game.Find("BoosterUnlock/Booster/Icon")->Get<engine::ui::Image>()->Sprite(), bulb);
}

} // namespace
} // namespace screens
