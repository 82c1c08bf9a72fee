/*
 * Draws each board template of the game's configuration in a mixed state of play and saves it as a
 * picture for a person to look at. The fixture opens the packaged bundles and sets up the camera
 * services, and the test then copies, fills, draws and destroys one board after another in the
 * same world. The environment variables SIZE, COLORED and CLIP change the result without a new
 * build. Nothing compares the pictures: the only explicit check is that the window opens.
 */
#include "engine/assets/assets.h"
#include "engine/base/container.h"
#include "engine/graphics/screen.h"
#include "game/app/types.h"
#include "game/render/api/location_camera.h"
#include "game/render/api/render_manager.h"
#include "game/render/services.h"
#include "game/sudoku/board/board.h"
#include "game/sudoku/level_data/module_config.h"

namespace {

using namespace sudoku::board;
using namespace sudoku::level_data;

struct Pictures : testing::Test {
    static void SetUpTestSuite() { app::RegisterTypes(); }

    Pictures() {
        // The templates are found by their ids among the opened bundles, so all of them are opened
        // first. The JSON files beside them are no bundles.
        for (const auto& file : std::filesystem::directory_iterator(assets.PackagedFiles() / "BundleResources/bundles"))
            if (file.path().extension() != ".json") bundles.push_back(assets.Open(file.path()));
        config = assets.Resource<SudokuGameModuleDataProvider>("Configs/Game/SudokuGameModuleConfig");
        services.AddExisting(world);
        render::RegisterServices(services, assets);
        services.Get<render::IRenderManager>().Initialize();
    }

    // Declared first and so destroyed last, after the bundles, the world and the services that
    // were made with it.
    engine::assets::Assets assets{CONTENT_FOLDER};
    std::vector<std::shared_ptr<engine::assets::Bundle>> bundles;
    std::shared_ptr<SudokuGameModuleDataProvider> config;
    SudokuPrefilledLevelsDataProvider puzzles;
    engine::scene::World world;
    engine::Container services;
};

TEST_F(Pictures, Draft) {
    // Only the presence of the variable counts, so even COLORED=0 turns the colours on.
    const bool is_colored = getenv("COLORED");
    auto& screen = world.Part<engine::graphics::Screen>();
    int W = 1080, H = 1920;
    // Expects a form like 1440x3088. With only "1440" the width changes and the height keeps its
    // default.
    if (const char* size = getenv("SIZE")) sscanf(size, "%dx%d", &W, &H);
    screen.SetPhone(W, H);
    ASSERT_TRUE(screen.OpenWindow("x", W, H));
    int number = 0;
    for (const auto& entry : config->level_templates) {
        const auto pattern =
            std::dynamic_pointer_cast<engine::scene::Template>(assets.FindAsset(entry.grid_template_reference.Guid()));
        auto& board = *world.Copy(*pattern)->Get<SudokuGameLevelView>();
        const auto level = std::make_shared<SudokuGameLevelDataModel>();
        level->prefilled_cells_count = int(board.Cells().size()) / 2;
        board.Initialize(level, puzzles, *config);
        auto& camera = services.Get<render::IGameRenderManager>().LocationCamera();
        board.ShowOn(camera);
        std::set<int> cols;
        // Counts the columns: positions are cut to tenths, so cells of one column fall together
        // despite small differences.
        for (auto* cell : board.Cells()) cols.insert(int(cell->GetObject().Position().x * 10));
        // Small boards get 18 percent of the width for each column, up to a limit. At 1080 pixels,
        // 4 columns give about 778, while 6 would pass the limit and get about 990.
        const float w = std::min(0.9167f, 0.18f * float(cols.size())) * W;
        camera.GetObject().Get<render::LocationCameraView>()->UpdateSize({w, H * .6f});
        board.GenerateCells();
        for (auto* cell : board.Cells()) {
            cell->SetHighlightedState(false);
            if (cell->IsFilled()) continue;
            // The remainder by 3 spreads the states: 0 gets its right number, 1 gets notes, 2
            // stays empty. Among the numbers, odd cells such as 3 look hinted and even ones such
            // as 6 do not.
            if (cell->Index() % 3 == 0)
                cell->SetNumber(cell->TargetNumber(), cell->Index() % 2 ? Hinted::Yes : Hinted::No);
            if (cell->Index() % 3 == 1) {
                cell->SetDraftState(true);
                // In draft state each call adds a note. With a group size of 9, cell 13 gets the
                // notes 1 to 3 and cell 10 none.
                for (int n = 1; n <= cell->Index() % (board.GroupSize() + 1); ++n) cell->SetNumber(n);
            }
        }
        // The remainder keeps the index inside small boards: with 16 cells, 20 becomes 4.
        board.Cells()[20 % board.Cells().size()]->SetSelected(true);
        board.Cells()[21 % board.Cells().size()]->SetWrongNumberState(true);
        board.Cells()[22 % board.Cells().size()]->SetQuickPickState(true);
        const int same = board.Cells()[12]->TargetNumber();
        // Marks the cells that show the same number as cell 12 should have. Notes are left out.
        for (auto* cell : board.Cells()) cell->SetHighlightedState(!cell->IsDraft() && cell->Number() == same);
        for (auto* cell : board.Cells()) cell->SetColoredState(is_colored);
        world.Step(0.01f);
        // The first letter picks the animation and the rest is the time in seconds at which to
        // stop it: "w0.3" shows the wrong one after 0.3 seconds. Letters other than w and s mean
        // the hinted one.
        if (const char* clip = getenv("CLIP")) {
            for (auto* cell : board.Cells()) (*clip == 'w' ? cell->PlayWrongAnimation() : *clip == 's' ? cell->PlaySuccessAnimation() : cell->PlayHintedAnimation()).Detach();
            world.Step(atof(clip + 1));
        }
        // The number follows the order of the templates in the configuration, starting at 0.
        screen.SavePicture("/tmp/bl/board" + std::to_string(number++) + ".png");
        // All boards share one world, so a board left here would get into the next picture.
        board.GetObject().Destroy();
    }
}

} // namespace
