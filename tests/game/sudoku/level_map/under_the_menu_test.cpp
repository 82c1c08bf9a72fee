/*
 * Tests how taps, drags and the mouse's wheel reach the level map while the main menu lies over
 * it. The fixture wins eight levels, presses Play and waits for the menu, so each test starts with
 * index 8 as the current level. The tests then compare the top window, the current level or the
 * place of a level's button.
 */
#include <gtest/gtest.h>

#include "tests/game/customer.h"
#include "tests/game/sudoku/level_map/played_map.h"

namespace sudoku::level_map {
namespace {

struct MapUnderTheMenu : testing::Test {
    MapUnderTheMenu() {
        SkipPresent(game);
        for (const int stars : {3, 2, 3, 1, 3, 3, 2, 3}) campaign.CompleteCurrentLevel(500, stars, 60);
        game.TapOn("StartGame/Play");
        game.RunUntil([&] { return game.TopWindow() == "MainMenu"; });
        game.Run(1);
    }
    engine::Vector2 PlaceOfLevel8() { return game.PlaceOf(*game.Find(PlayedMap::Level(8))); }

    PlayedGame game;
    campaign::ICampaignGameModeFacade& campaign = game.Get<campaign::ICampaignGameModeFacade>();
};

TEST_F(MapUnderTheMenu, ATapOpensTheLevelsWindowAndADragDoesNot) {
    game.SavePicture("map_under_the_menu");
    const engine::Vector2 place = PlaceOfLevel8();
    // The drag begins right on the button, where a tap would open the level.
    game.Drag(place, place + engine::Vector2{0, 60});
    game.Run(2);
    EXPECT_EQ(game.TopWindow(), "MainMenu");

    game.TapOn(PlayedMap::Level(8));
    EXPECT_EQ(game.TopWindow(), "StartLevel");
    // The tap also makes the chosen level the current one, index 7 instead of 8.
    EXPECT_EQ(campaign.CurrentLevelIndex(), 7);
}

TEST_F(MapUnderTheMenu, ADragOpensNoLevelAtTheEndOfTheMapEither) {
    for (int turn = 0; turn < 20; ++turn) game.TurnWheel(PlaceOfLevel8(), -3);
    game.Run(2);
    const engine::Vector2 place = game.PlaceOf(*game.Find(PlayedMap::Level(4)));
    game.Drag(place, place + engine::Vector2{0, 60});
    game.Run(2);
    EXPECT_EQ(game.TopWindow(), "MainMenu");
    EXPECT_EQ(campaign.CurrentLevelIndex(), 8);
}

TEST_F(MapUnderTheMenu, TheMousesWheelScrollsItUnlessAWindowLiesOverIt) {
    const engine::Vector2 place = PlaceOfLevel8();
    // Turns the wheel at the same place each time, even when the button has moved away, and waits
    // before it measures.
    const auto height_after = [&](float turns) {
        game.TurnWheel(place, turns);
        game.Run(2);
        return PlaceOfLevel8().y;
    };
    EXPECT_LT(height_after(1), place.y - 100);
    EXPECT_NEAR(height_after(-1), place.y, 1);

    // Whoever has turned on and on at an end of the map and then turns back sees it follow at once.
    for (int turn = 0; turn < 20; ++turn) game.TurnWheel(place, -3);
    const float end = PlaceOfLevel8().y;
    game.TurnWheel(place, 1);
    game.Run(0.2f);
    EXPECT_LT(PlaceOfLevel8().y, end - 50);
    game.Run(2);

    game.TapOn("MainMenu/Settings");
    game.Settle();
    // Measured with the window already open, so that only the wheel could make a difference.
    const float covered = PlaceOfLevel8().y;
    EXPECT_NEAR(height_after(1), covered, 1);
}

} // namespace
} // namespace sudoku::level_map
