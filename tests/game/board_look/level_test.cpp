// Levels as their player sees them. Their pictures are in the folder "pictures" beside this program.
#include "engine/application/playtest.h"
#include "engine/graphics/renderer.h"
#include "engine/graphics/screen.h"
#include "game/app/types.h"
#include "game/composition/open_level.h"
#include "game/sudoku/level_data/levels.h"
#include "tests/game/sudoku_level/game.h"

namespace sudoku::level {
namespace {

using engine::Vector2;
using engine::Vector3;

// Opens a level in a program of its own, so a test can play it and take pictures. Call Open before
// the other helpers, which use the program without a check.
struct Player : testing::Test {
    static void SetUpTestSuite() { app::RegisterTypes(); }

    void Open(const std::string& level_id, int width = 1080, int height = 1920) {
        // The level is opened during the setup of the program, and the arguments are copied into
        // the function.
        play.emplace([=, this](engine::application::Application& application) {
            application.world.Part<engine::graphics::Screen>().SetPhone(width, height);
            level = composition::OpenLevel(application, level_id);
        });
        play->Run(5); // the intro
    }
    // Members are destroyed in reverse order, the program first. The level is therefore released
    // here, while its program still exists.
    ~Player() override { level = nullptr; }

    engine::graphics::Screen& Screen() { return play->Program().world.Part<engine::graphics::Screen>(); }
    engine::graphics::Camera& Camera() { return *play->Program().world.Part<engine::graphics::Stage>().MainCamera(); }
    Vector2 OnScreen(const engine::scene::SceneObject& object) {
        return Camera().WorldToScreen(object.Position()).XY();
    }
    void TakePicture(const std::string& name) {
        const std::filesystem::path file = std::filesystem::current_path() / "pictures" / (name + ".png");
        std::filesystem::create_directories(file.parent_path());
        ASSERT_TRUE(play->TakePicture(file));
    }

    std::shared_ptr<ISudokuGameLevelController> level;
    // Optional, because each Open replaces the program with a new one.
    std::optional<engine::application::Playtest> play;
};

// The first level of each board.
std::map<std::string, std::string> LevelsByBoard() {
    std::map<std::string, std::string> levels;
    // This program serves only to read the level data. It is gone when the function returns, so
    // the result holds plain texts.
    engine::application::Playtest play([&](engine::application::Application& application) {
        composition::OpenLevel(application, "level_001");
        auto& data = application.services.Get<level_data::SudokuGameLevelDataProvider>();
        for (const auto& entry : application.services.Get<level_data::GameLevelsDataProvider>().game_levels_data) {
            const auto record = data.GetLevelData(entry.level_id).Result();
            std::string board = engine::ToText(int(record->grid_type));
            // Adds the grid type once more for each further grid: type 9 with overlap type 3 gives
            // "9+9+9", with overlap type 1 just "9".
            for (int grid = 1; grid < int(record->overlap_type); ++grid)
                board += "+" + engine::ToText(int(record->grid_type));
            // Does nothing if the board is already known, which keeps the first level of each.
            levels.emplace(board, entry.level_id);
        }
    });
    return levels;
}

TEST_F(Player, SeesEveryBoardOnEveryScreen) {
    const auto levels = LevelsByBoard();
    // A shape without any level would otherwise go untested in silence.
    EXPECT_EQ(levels.size(), shapes::AllShapes().size());
    for (const Vector2 screen : {Vector2{1080, 1920}, Vector2{1440, 3088}, Vector2{1600, 2560}})
        for (const auto& [board, level_id] : levels) {
            Open(level_id, int(screen.x), int(screen.y));
            const auto size = engine::ToText(int(screen.x)) + "x" + engine::ToText(int(screen.y));
            // Fills half of the empty cells, rounded down: 25 of 51. The others stay free for
            // notes.
            Solve(*level, int(EmptyCells(*level).size()) / 2);
            // From here on, entered numbers are notes. The solving above has to come first.
            level->ChangeDraftMode();
            // The number of notes varies from 0 to 4 with the cell: cell 7 gets the notes 1 and 2,
            // cell 10 gets none.
            for (const int cell : EmptyCells(*level))
                for (int note = 1; note <= cell % 5; ++note) Enter(*level, cell, note);
            play->Run(2);
            TakePicture(size + "/" + board);

            // Viewport coordinates run from 0 to 1 across the screen. Each side begins at the
            // opposite edge, so that the sprites can only widen the range.
            float left = 1, right = 0;
            for (const auto* picture :
                 level->SudokuGameLevelView().GetObject().FindAll<engine::graphics::SpriteRenderer>()) {
                const auto [low, high] = picture->Bounds();
                left = std::min(left, Camera().WorldToViewport(low).x);
                right = std::max(right, Camera().WorldToViewport(high).x);
            }
            EXPECT_GE(left, 0) << board << " " << size;
            const auto& shape = shapes::ShapeOf(level->SudokuGameLevelView().GridType(),
                                                level->SudokuGameLevelView().GridOverlapType());
            // Boards with a side above 9 may reach past the right edge on the narrower screens. On
            // the widest one they must fit, too. The left edge is checked for all.
            if (shape.side <= 9 || screen.x == 1600) EXPECT_LE(right, 1) << board << " " << size;
        }
}

} // namespace
} // namespace sudoku::level
