#include <gtest/gtest.h>

#include "tests/game/customer.h"
#include "tests/game/sudoku/level_map/played_map.h"

namespace sudoku::level_map {
namespace {

TEST(MapUnderTheMenu, ATapOpensTheLevelsWindowAndADragDoesNot) {
    PlayedGame game;
    SkipPresent(game);
    auto& campaign = game.Get<campaign::ICampaignGameModeFacade>();
    for (const int stars : {3, 2, 3, 1, 3, 3, 2, 3}) campaign.CompleteCurrentLevel(500, stars, 60);
    game.TapOn("StartGame/Play");
    ASSERT_TRUE(game.RunUntil([&] { return game.TopWindow() == "MainMenu"; }));
    game.Run(1);
    game.SavePicture("map_under_the_menu");

    const engine::Vector2 place = game.PlaceOf(*game.Find(PlayedMap::Level(8)));
    game.Drag(place, place + engine::Vector2{0, 60});
    game.Run(2);
    EXPECT_EQ(game.TopWindow(), "MainMenu");

    game.TapOn(PlayedMap::Level(8));
    EXPECT_EQ(game.TopWindow(), "StartLevel");
    EXPECT_EQ(campaign.CurrentLevelIndex(), 7);
}

} // namespace
} // namespace sudoku::level_map
