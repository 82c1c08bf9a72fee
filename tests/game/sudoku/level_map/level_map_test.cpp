/*
 * Plays the level map through a simulated screen: a test sets the campaign's progress, shows the
 * map, taps or drags, lets time pass and then reads what is visible and where. The campaign and
 * the clicks count levels from 0, while the names on the map count from 1, so index 29 is level
 * 30. Positions are in screen pixels with y growing upwards, and the selected level is expected to
 * rest at y 960. Later tests cover the loading of locations, failed builds and the saved config.
 */
#include <gtest/gtest.h>

#include "engine/input/input.h"
#include "game/render/api/render_manager.h"
#include "game/social/api/facebook.h"
#include "tests/game/logged_in.h"
#include "tests/game/sudoku/level_map/played_map.h"

namespace sudoku::level_map {
namespace {

using engine::Vector2;
using engine::graphics::SpriteRenderer;
using State = SagaMapLocationFlyweightStateType;

int StarsOf(PlayedMap& game, int number) {
    return int(std::ranges::count_if(std::array{"/First", "/Second", "/Third"}, [&](const char* star) {
        return game.Sees(game.Level(number) + star + "/Earned");
    }));
}

// Returns a list and not a single number, so that a second face left behind on another level fails
// the comparison.
std::vector<int> LevelsWithFace(PlayedMap& game) {
    std::vector<int> numbers;
    for (const auto* avatar : game.Find("SagaMap")->FindAll<SagaMapAvatarView>())
        numbers.push_back(avatar->GetObject().FindInParents<SagaMapButtonView>()->LevelIndex() + 1);
    return numbers;
}

TEST(LevelMap, ShowsStarsAndMovesTheFaceOnAfterAWin) {
    PlayedMap game;
    game.Campaign().ResetToLevel(29);
    game.Show();
    EXPECT_EQ(game.TextOf(game.Level(30)), "30");
    EXPECT_TRUE(game.Sees(game.Level(31) + "/Locked"));

    game.map->Hide();
    game.Campaign().CompleteCurrentLevel(500, 2, 60);
    game.Show();
    EXPECT_EQ(StarsOf(game, 30), 2);
    EXPECT_TRUE(game.Sees(game.Level(31) + "/Open"));
    EXPECT_EQ(LevelsWithFace(game), std::vector{31});
    EXPECT_NEAR(game.PlaceOfLevel(31).y, 960, 1);
}

TEST(LevelMap, FaceStaysOnTheSelectedLevelWhenAnEarlierOneIsWonAgain) {
    PlayedMap game;
    game.Campaign().ResetToLevel(7);
    game.Show();
    // Index 2 is level 3, which lies before the selected level 8.
    game.Campaign().CompleteLevel(2, 500, 3, 60);
    EXPECT_EQ(StarsOf(game, 3), 3);
    // The campaign selects the level after the one that was won, but raises its event only for the latter.
    EXPECT_EQ(LevelsWithFace(game), std::vector{4});
}

TEST(LevelMap, PhotoCoversOurFaceAsSoonAsItComes) {
    PlayedMap game;
    game.Show();
    EXPECT_TRUE(game.Find("Level1/Face")->Get<SpriteRenderer>()->sprite);
    LogIn(game);
    const auto photo = game.Get<social::facebook::IFacebookWrapperManager>().Avatar().Value();
    const auto shown = game.Find("Level1/Photo")->Get<SpriteRenderer>()->sprite;
    ASSERT_TRUE(shown);
    EXPECT_EQ(shown->Picture(), photo->Picture());
    // The points of the photo's mesh must lie on a circle of radius 0.5. The corners of a unit
    // square would be about 0.707 from the centre.
    for (const engine::Vector3& corner : shown->shape.positions)
        EXPECT_NEAR(std::hypot(corner.x, corner.y), 0.5, 0.001);
}

TEST(LevelMap, ATapSelectsALevelAndADragDoesNot) {
    PlayedMap game;
    game.Campaign().ResetToLevel(20);
    game.Show();
    game.TapOn(game.Level(19));
    game.Run(1);
    game.TapOn(game.Level(22));
    game.Run(1);
    EXPECT_EQ(game.clicked, (std::vector{18, 21}));

    const Vector2 place = game.PlaceOfLevel(22);
    // The drag starts on the level's own button, so it would count as a tap if movement were
    // ignored. The map must follow the finger, with 5 of the 60 pixels allowed for slack.
    game.Drag(place, place + Vector2{0, -60});
    EXPECT_EQ(game.clicked.size(), 2u);
    EXPECT_LT(game.PlaceOfLevel(22).y, place.y - 55);
}

TEST(LevelMap, GlidesToATappedLevelAlthoughTheMenuShowsItAgain) {
    PlayedMap game;
    game.Campaign().ResetToLevel(20);
    game.Show();
    const auto menu = game.map->LevelButtonClicked.Subscribe([&](int level_index) {
        game.Campaign().SetCurrentLeveIndex(level_index);
        // The menu answers the click by showing the map again while it is still gliding. If Show
        // jumped to the level, level 18 would be at 960 at once instead of below 800.
        game.map->Show().Detach();
    });
    game.TapOn(game.Level(18));
    EXPECT_LT(game.PlaceOfLevel(18).y, 800);
    game.Run(0.5f);
    EXPECT_NEAR(game.PlaceOfLevel(18).y, 960, 1);
}

TEST(LevelMap, TakesNoTouchUntilEveryBlockerHasGone) {
    PlayedMap game;
    game.Show();
    // Blockers are told apart by address, so the equal values do not matter. Blocking twice with
    // the same one counts once, and a single Unblock releases it.
    const int window = 0, tutorial = 0;
    game.map->Block(&window);
    game.map->Block(&window);
    game.map->Block(&tutorial);
    game.map->Unblock(&window);
    game.TapOn(game.Level(1));
    EXPECT_TRUE(game.clicked.empty());
    game.map->Unblock(&tutorial);
    game.TapOn(game.Level(1));
    game.map->Block(&window);
    game.map->ClearBlockers();
    game.TapOn(game.Level(1));
    EXPECT_EQ(game.clicked, (std::vector{0, 0}));
}

TEST(LevelMap, ScrollsOnAfterAFlickButNotAfterTheFingerRested) {
    PlayedMap game;
    game.Campaign().ResetToLevel(50);
    game.Show();
    game.Drag({60, 1200}, {60, 900});
    const auto step = [&] {
        const float before = game.PlaceOfLevel(51).y;
        game.Step();
        return before - game.PlaceOfLevel(51).y;
    };
    const float first = step();
    EXPECT_GT(first, 10);
    // Each step keeps 61/64 of the speed of the one before: after 20 pixels come about 19.06. The
    // motion must later end completely, not just become small.
    EXPECT_NEAR(step(), first * (1 - 3 / 64.f), 0.05);
    game.Run(3);
    EXPECT_EQ(step(), 0);

    auto& input = game.World().Part<engine::input::Input>();
    input.Press({60, 900});
    input.Move({60, 1200});
    // The finger moves fast but then rests for half a second, and that pause must wipe out the
    // speed before the release.
    game.Run(0.5f);
    input.Release();
    game.Step();
    EXPECT_EQ(step(), 0);
}

TEST(LevelMap, AStalledFrameDoesNotReverseTheScrolling) {
    PlayedMap game;
    game.Campaign().ResetToLevel(50);
    game.Show();
    game.Drag({60, 1200}, {60, 900});
    const float before = game.PlaceOfLevel(51).y;
    // One frame of two seconds. A slowdown worked out as 1 - 3 * 2 would give -5 and throw the map
    // backwards.
    game.World().Step(2);
    EXPECT_LT(game.PlaceOfLevel(51).y, before);
    EXPECT_GT(game.PlaceOfLevel(51).y, before - 300);
}

TEST(LevelMap, ShowingTheMapStopsItsInertia) {
    PlayedMap game;
    game.Campaign().ResetToLevel(50);
    game.Show();
    game.Drag({60, 1200}, {60, 600});
    // The map is hidden while it still has speed from the drag. Any of it left over would carry
    // level 51 away from the middle.
    game.map->Hide();
    game.Show();
    EXPECT_NEAR(game.PlaceOfLevel(51).y, 960, 1);
}

TEST(LevelMap, StaysAtItsTopWhenTheLastLevelIsWon) {
    PlayedMap game;
    game.Campaign().ResetToLevel(299);
    // Index 299 is the last level, so there is no next one for the face to move to.
    game.Campaign().CompleteCurrentLevel(500, 3, 60);
    game.Show();
    EXPECT_EQ(StarsOf(game, 300), 3);
    EXPECT_EQ(LevelsWithFace(game), std::vector{300});
}

TEST(LevelMap, FillsEveryScreenAndKeepsItsEndsClearOfTheMenu) {
    for (const auto [width, height] : {std::pair{1080, 1920}, {1440, 3088}, {1600, 2560}}) {
        SCOPED_TRACE(width);
        PlayedMap game(width, height);
        // Menu distances grow with the width of the screen: at 1440 pixels the 480 below become
        // 640. The heights differ in proportion, so the ends of the map are checked against the
        // real height.
        const float unit = float(width) / 1080;
        const auto edge = [&](float y) {
            return game.Get<render::IGameRenderManager>().LocationCamera().WorldToScreen({0, y, 0}).y;
        };
        game.Show();
        game.Drag({30, 600}, {30, 1500});
        EXPECT_NEAR(edge(game.View().Slots().front()->VerticalExtremePoints().first), 0, 1);
        EXPECT_GT(game.PlaceOfLevel(1).y, 480 * unit);

        game.Campaign().ResetToLevel(299);
        game.Show();
        game.Drag({30, 1500}, {30, 300});
        EXPECT_NEAR(edge(game.View().Slots().back()->VerticalExtremePoints().second), float(height), 1);
        EXPECT_LT(game.PlaceOfLevel(300).y, float(height) - 420 * unit);
    }
}

TEST(LevelMap, HoldsOnlyTheLocationsAroundTheScreen) {
    PlayedMap game;
    game.Show();
    for (int swipe = 0; swipe < 30; ++swipe) {
        game.Drag({60, 1600}, {60, 300}, 0.15f);
        game.Run(0.3f);
        int held = 0;
        for (const auto& slot : game.View().Slots()) {
            const auto [low, high] = slot->VerticalExtremePoints();
            // A slot that overlaps the band from -20 to 20 must hold its location. The band is
            // about twice the height of the view, which is 19.2 units, so locations are there
            // before they scroll in.
            if (high > -20 && low < 20) EXPECT_TRUE(slot->LocationView()) << slot->GetObject().name;
            held += bool(slot->LocationView());
        }
        EXPECT_LE(held, 6);
    }
    // Proves that the swipes travelled the whole map, so the limit on held locations was tested
    // along all of it.
    EXPECT_TRUE(game.Sees(game.Level(300)));
}

TEST(LevelMap, ASlotThatIsUnloadingOrBrokenHoldsUpNobody) {
    PlayedMap game;
    game.Show();
    const auto slots = game.View().Slots();
    // Leaves one slot in the middle of unloading while the map scrolls past it. The scroll must
    // still finish, and slot 3 must load without waiting for slot 1.
    slots[1]->Unload();
    ASSERT_EQ(slots[1]->CurrentState(), State::Unloading);
    ASSERT_EQ(slots[3]->CurrentState(), State::Unloaded);
    game.Await(game.View().ScrollToLevel(29));
    game.Run(0.25f);
    EXPECT_TRUE(slots[3]->IsLoaded());

    game.Facade().DestroySagaMapController();
    SagaMapDataProvider config = game.Config();
    // Gives the second location a template without a location view. The error is expected, and the
    // location after it must still appear.
    config.locations[1].location_template_reference = config.saga_map_location_flyweight_template_reference;
    game.Facade().Initialize(config);
    game.ExpectError("locationView is null!");
    game.Show();
    EXPECT_TRUE(game.Sees(game.Level(31)));
}

TEST(LevelMap, AFailedBuildLeavesNothingAndIsTriedAgain) {
    PlayedMap game;
    SagaMapDataProvider config = game.Config();
    config.locations_queue.push_back("moon");
    game.Facade().Initialize(config);
    game.ExpectError("Location with ID moon not found.");
    game.ExpectError("SagaMap build failed: Location data for ID moon not found.");
    EXPECT_THROW(game.Show(), engine::StateError);

    config = game.Config();
    // The template loads but is of the wrong kind, so this build fails later than the one with the
    // unknown id. Neither the map nor a loose slot may remain in the scene.
    config.saga_map_location_flyweight_template_reference = config.saga_map_template_reference;
    game.Facade().Initialize(config);
    game.ExpectError("Failed to load saga map location flyweight template.");
    EXPECT_THROW(game.Show(), engine::StateError);
    EXPECT_FALSE(game.Sees("SagaMap"));
    EXPECT_FALSE(game.Sees("0. Location_flyweight_home"));

    game.Facade().Initialize(game.Config());
    game.Show();
    EXPECT_TRUE(game.Sees("SagaMap/0. Location_flyweight_home"));
}

TEST(LevelMap, IsBuiltOnceAndTakesTheCameraBack) {
    PlayedMap game;
    game.Show();
    const auto first = game.map;
    auto& camera = game.Get<render::IGameRenderManager>().LocationCamera();
    // Stands for another screen that has changed the shared camera. Showing the map again must set
    // the size back without building a second map.
    camera.orthographic_size = 21;
    game.Show();
    EXPECT_EQ(game.map, first);
    EXPECT_FLOAT_EQ(camera.orthographic_size, 9.6f);
}

TEST(LevelMap, TheConfigSurvivesSavingAndRefusesDuplicateIds) {
    // The queue may name a location twice, as it does here. Ids must be unique among the locations
    // themselves, which the last lines check.
    SagaMapDataProvider config{.locations_queue = {"a", "a"},
                               .saga_map_template_reference = SceneObjectReference("1f"),
                               .locations = {{.location_id = "a",
                                              .location_template_reference = SceneObjectReference("2e"),
                                              .levels_count = 12,
                                              .location_height = 20.5f}}};
    SagaMapDataProvider read;
    read.DeSerialize(IDataRepository::Of(config));
    EXPECT_EQ(read.locations_queue, config.locations_queue);
    EXPECT_EQ(read.saga_map_template_reference.Guid(), "1f");
    EXPECT_EQ(read.GetLocationData("a")->location_height, 20.5f);

    config.locations.push_back(config.locations[0]);
    EXPECT_THROW(read.DeSerialize(IDataRepository::Of(config)), engine::KeyError);
}

} // namespace
} // namespace sudoku::level_map
