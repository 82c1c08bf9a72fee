/*
 * Checks the locations of the level map in two ways. The first test plays the real map, scrolls
 * from location to location and compares each one's buttons, touch area and path with its config,
 * carrying the count of levels and the end of the path over to the next. The second plays no game:
 * it copies each location's template into a world of its own, side by side, and saves what the
 * camera sees.
 */
#include <gtest/gtest.h>

#include "engine/input/colliders.h"
#include "game/sudoku/level_map/scenery/path.h"
#include "library/shader_effects/shared/shaders.h"
#include "tests/game/sudoku/level_map/played_map.h"
#include "tests/game/window_layer/built_content.h"

namespace sudoku::level_map {
namespace {

using engine::Vector2;

TEST(MapLocations, HaveTheLevelsAndPathsThatTheirConfigPromises) {
    PlayedMap game;
    game.Show();
    std::optional<float> path_end;
    int levels = 0;
    for (const auto& slot : game.View().Slots()) {
        const SagaMapLocationDataModel& data = slot->LocationData();
        SCOPED_TRACE(data.location_id);
        // Here `levels` is still the index of this location's first level, so the map scrolls
        // there before the location's view is asked for.
        game.Await(game.View().ScrollToLevel(levels));
        ASSERT_TRUE(slot->LocationView());
        const SceneObject& location = slot->LocationView()->GetObject();
        ASSERT_EQ(std::ssize(slot->LocationView()->Buttons()), data.levels_count);

        const auto& touched = *location.FindChild("Ground")->Get<engine::input::BoxCollider>();
        EXPECT_EQ(touched.size.y, data.location_height);
        EXPECT_EQ(touched.centre.y, data.location_height / 2);

        const Path& path = *location.Find<Path>();
        // The first location has no path before it to join. For the others the path must start at
        // the bottom, at the x where the one before ended.
        if (path_end) EXPECT_EQ(path.from, (Vector2{*path_end, 0}));
        if (slot != game.View().Slots().back()) EXPECT_EQ(path.to.y, data.location_height);
        path_end = path.to.x;

        // Compares each pair of buttons within a location once. Indexes count from 0, so the
        // message adds 1.
        for (int level = levels; level < levels + data.levels_count; ++level)
            for (int other = levels; other < level; ++other)
                EXPECT_GT((*slot->TryGetButtonPosition(level) - *slot->TryGetButtonPosition(other)).Length(), 1.8f)
                    << "a finger would hit both " << other + 1 << " and " << level + 1;
        levels += data.levels_count;
    }
    EXPECT_EQ(levels, std::ssize(game.Campaign().Levels()));
}

// Draws all locations into `build/pictures/map_locations.png` for their designer.
TEST(MapLocations, StandSideBySideOnASheet) {
    const std::vector<std::string> ids = PlayedMap().Config().locations_queue;
    const float pixels_per_unit = LONG_RUNS ? 50 : 16;
    constexpr Vector2 field{14, 34};
    constexpr int columns = 10;
    // A row begun counts in full: 23 locations need 3 rows, which makes the sheet 102 units high.
    const Vector2 sheet{field.x * columns, field.y * std::ceil(float(ids.size()) / columns)};

    const WatchedLog log;
    window_layer::BuiltContent content(CONTENT_FOLDER);
    engine::scene::World world;
    world.Part<shader_effects::Shaders>().Add(
        *content.assets.Resource<shader_effects::ShaderCollection>("Configs/Effects/Shaders"));
    auto& screen = world.Part<engine::graphics::Screen>();
    screen.SetPhone(int(sheet.x * pixels_per_unit), int(sheet.y * pixels_per_unit));
    // The last 0 keeps a driver that the environment already names. It must be set before the
    // window opens.
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    ASSERT_TRUE(screen.OpenWindow("locations", 320, 180));
    auto& camera = world.New("Camera").Add<engine::graphics::Camera>();
    camera.orthographic_size = sheet.y / 2;
    camera.background = {1, 1, 1, 1};
    camera.GetObject().SetPosition(engine::Vector3(sheet / 2));
    for (int place = 0; const std::string& id : ids) {
        SceneObject& location = *world.Copy(*content.Find("templates/map/locations/" + id));
        // Places fill rows from the top left. Place 12 is in column 2 of row 1, so x is 2.5 * 14 =
        // 35 and y is 67.5 below the sheet's top.
        location.SetPosition(
            {(float(place % columns) + 0.5f) * field.x, sheet.y - float(place / columns + 1) * field.y + 0.5f, 0});
        location.Get<SagaMapLocationView>()->InitializeIndexes(15 * place++);
    }
    // Covers what a screen would not show.
    auto& margins = world.New("Margins").Add<engine::graphics::MeshRenderer>();
    margins.sorting_order = 100;
    margins.mesh = std::make_shared<engine::graphics::Mesh>();
    // Strips 3.2 wide lie centred on the column borders and leave 10.8 of the 14 units in view.
    constexpr float margin = field.x - 10.8f;
    for (int column = 0; column <= columns; ++column)
        margins.mesh->AddQuad({float(column) * field.x - margin / 2, 0, margin, sheet.y}, {});
    world.Step(0);
    const auto folder = std::filesystem::path(CONTENT_FOLDER).parent_path() / "pictures";
    std::filesystem::create_directories(folder);
    EXPECT_TRUE(screen.SavePicture(folder / "map_locations.png"));
}

} // namespace
} // namespace sudoku::level_map
