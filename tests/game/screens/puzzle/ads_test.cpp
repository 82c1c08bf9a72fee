/*
 * Sets the fields of StagedAds and raises its events by hand, then compares what the screen shows
 * with the steps that `done` has recorded. The field is changed before the event is raised, so a
 * listener that reads it back finds the new state.
 */
#include <gmock/gmock.h>

#include "tests/game/played_level.h"
#include "tests/game/staged_ads.h"

namespace screens::puzzle {
namespace {

using testing::ElementsAre;

TEST(PuzzleAds, TheBannerComesWhenItIsLoadedAndGivesItsRoomBackWhenItGoes) {
    PlayedGame game(WithAds);
    auto& ads = game.Get<StagedAds>();
    ads.is_loaded = false;
    OpenLevel(game, 13);
    EXPECT_THAT(ads.done, testing::IsEmpty());
    const float height = game.PlaceOf(*game.Find("Game/Tray")).y;

    ads.is_loaded = true;
    ads.ReadyStateChanged.Raise(true);
    EXPECT_TRUE(game.Sees("Game/Banner"));
    EXPECT_FALSE(game.Sees("Game/Shelf"));
    SolveLevel(game, 1);
    game.SavePicture("puzzle_banner");

    ads.is_available = false;
    ads.AvailabilityStateChanged.Raise(false);
    EXPECT_FALSE(game.Sees("Game/Banner"));
    EXPECT_THAT(ads.done, ElementsAre("staged", "hidden"));
    // `height` was measured before the banner was loaded, so its 150 were set aside from the
    // start. They come back once no banner is available, and the tray moves down.
    EXPECT_NEAR(game.PlaceOf(*game.Find("Game/Tray")).y, height - 150, 1);
    SolveLevel(game);
}

TEST(PuzzleAds, AnAdvertisementComesBetweenLevelsUnlessItsLimitIsReached) {
    for (const int seconds : {0, 5}) {
        PlayedGame game(WithAds);
        auto& ads = game.Get<StagedAds>();
        ads.time_before_reset = engine::TimeSpan::Seconds(seconds);
        OpenLevel(game, 0);
        SolveLevel(game);
        game.TapOn("WinLevel/Next");
        WaitForBoard(game);
        // The count is compared with a bool: one advertisement with 0 seconds left, none with 5.
        EXPECT_EQ(std::ranges::count(ads.done, "level_win_next"), seconds == 0);
    }
}

} // namespace
} // namespace screens::puzzle
