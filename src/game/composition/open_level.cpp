#include "game/composition/open_level.h"

#include "engine/graphics/screen.h"
#include "game/app/services.h"
#include "game/bundles/api/controller.h"
#include "game/bundles/api/installer.h"
#include "game/game_foundation/api/touches.h"
#include "game/game_foundation/services.h"
#include "game/not_yet/server.h"
#include "game/not_yet/services.h"
#include "game/render/api/location_camera.h"
#include "game/render/api/render_manager.h"
#include "game/render/services.h"
#include "game/sudoku/api/module.h"
#include "game/sudoku/services.h"
#include "library/ui_framework/pool/pool_manager.h"

namespace composition {

using engine::Vector2;
using engine::application::Application;
using engine::assets::Assets;
using engine::input::Key;
using Level = std::shared_ptr<sudoku::level::ISudokuGameLevelController>;

namespace {

struct Keyboard final : engine::scene::Component {
    Level level;
    void Update(float) override {
        const auto& input = GetWorld().Part<engine::input::Input>();
        for (int number = 1; number <= 10; ++number)
            if (input.WentDown(Key('0' + number % 10))) level->HandleNumberClicked(number);
        if (input.WentDown(Key('n'))) level->ChangeDraftMode();
        if (input.WentDown(Key('u'))) level->UndoPreviousAction().Detach();
        if (input.WentDown(Key('c'))) level->ChangeColoredCellsState();
    }
};

// Leaves the panel's edge beside the cells, and makes those of small boards no larger than they have to be.
void Place(const sudoku::board::SudokuGameLevelView& board, engine::graphics::Camera& camera) {
    const Vector2 screen = board.GetWorld().Part<engine::graphics::Screen>().Size();
    const float cells = board.GridView().LastCell().Position().x * 2 / sudoku::board::cell_size + 1;
    const float width = std::min(0.92f, cells * 0.18f) * screen.x;
    camera.GetObject().Get<render::LocationCameraView>()->UpdateSize({width, 0.6f * screen.y});
    board.GridView().SetWithScreenOffset((screen.x - width) / 2, (screen.x + width) / 2);
    board.GridView().UpdateScrollRectForBanner(false);
    board.GridView().SetStartPosition();
}

engine::Task<> Begin(Level level, engine::graphics::Camera& camera) {
    const engine::Ref board(level->SudokuGameLevelView());
    board->GetObject().SetActive(false);
    level->StartGame(0);
    level->BlockGameLevel("intro");
    Place(*board, camera);
    co_await engine::NextFrame();
    board->GetObject().SetActive(true);
    co_await board->GetObject().Get<sudoku::board::SudokuGameLevelTransformStartAnimationView>()->StartAnimation();
    if (board) level->UnblockGameLevel("intro");
}

} // namespace

Level OpenLevel(Application& application, const std::string& level_id) {
    auto& services = application.services;
    services.Add<Assets>([](auto&) {
        return std::make_unique<Assets>(std::filesystem::canonical("/proc/self/exe").parent_path() / "content");
    });
    auto& assets = services.Get<Assets>();
    services.Add<not_yet::BundleServer>().As<bundles::delivery::IServer>();
    bundles::BundlesModuleInstaller(services);
    services.Get<bundles::loading::BundleResourcesController>().Initialize();
    services.AddShared(std::make_shared<ui_framework::pool::PoolManager>());
    app::RegisterServices(services);
    game_foundation::RegisterServices(services, application.world);
    not_yet::RegisterServices(services);
    render::RegisterServices(services, assets);
    sudoku::RegisterServices(services, assets);

    services.Get<render::IRenderManager>().Initialize();
    auto& camera = services.Get<render::IGameRenderManager>().LocationCamera();
    application.world.Part<game_foundation::touches::TouchController>().SetStrategy(
        std::make_unique<game_foundation::touches::Touch2DStrategy>(camera));

    const auto flow = services.Get<sudoku::campaign::IGameFlowModuleFacade>().CreateGameFlowController(
        sudoku::campaign::GameModeType::Campaign, level_id, 0);
    auto& sudoku_game = services.Get<sudoku::ISudokuModuleFacade>();
    const Level level = sudoku_game.CreateSudokuGameLevelController(*flow).Result();
    application.world.New("Keyboard").Add<Keyboard>().level = level;
    Begin(level, camera).Detach();
    sudoku_game.CreateSudokuGameBoostersController(level)->Clear();
    return level;
}

} // namespace composition
